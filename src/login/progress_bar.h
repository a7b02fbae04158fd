#pragma once

#include <string_view>

#include "app/view.h"
#include "engine/label.h"
#include "engine/progress.h"

struct ProgressLayout {
    static constexpr auto kLayout = "logins/QvLgnProg";
    Progress* prog;
    Label *tips1, *tips2, *tips3;
    void bind(Binder& b) { b("prog", prog)("tips1", tips1)("tips2", tips2)("tips3", tips3); }
};

/// The bar at the foot of the login screens: how far, what is going on, and a line with a detail or a hint.
class QvProgBar : public BaseNode {
public:
    QvProgBar() : ui_(load<ProgressLayout>(Fit::Own)) {}

    void set_tip1_text(std::string_view text);  // what is going on
    void set_tip2_text(std::string_view text);
    void set_prog_percent(double percent);

    /// At the lower edge of a view that fills the screen.
    static QvProgBar& add_to(Node& view);

private:
    ProgressLayout ui_;
};
