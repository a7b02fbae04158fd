#include "login/progress_bar.h"

#include <algorithm>

#include "base/format.h"

void QvProgBar::set_tip1_text(std::string_view text) { ui_.tips1->set_text(text); }
void QvProgBar::set_tip2_text(std::string_view text) { ui_.tips2->set_text(text); }

void QvProgBar::set_prog_percent(double percent) {
    percent = std::clamp(percent, 0.0, 100.0);
    ui_.prog->set_percent(static_cast<float>(percent));
    ui_.tips3->set_text(format_text("%d%%", {static_cast<int64_t>(percent)}));
}

QvProgBar& QvProgBar::add_to(Node& view) {
    auto& bar = view.add(make_node<QvProgBar>(), 1000);
    bar.set_anchor({0.5f, 0});
    bar.set_position({view.size().w / 2, 0});
    return bar;
}
