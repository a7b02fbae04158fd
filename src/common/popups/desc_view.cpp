#include "common/popups/desc_view.h"

#include <algorithm>

#include "app/view.h"
#include "base/files.h"
#include "base/json.h"
#include "base/log.h"
#include "base/text.h"
#include "common/kit/game_words.h"
#include "common/kit/view_slot.h"
#include "engine/list.h"
#include "engine/theme.h"
#include "tables/game_text.h"
#include "tables/system.h"

namespace {

struct DescBigViewLayout {
    static constexpr auto kLayout = "common/DescBigView";
    Node* frame;
    Label* title;
    List* text;
    void bind(Binder& b) { b("frame", frame)("txt_title", title)("ListView", text); }
};

constexpr float kHighest = 1400;  // longer texts scroll

class DescBigView : public BaseTip {
public:
    DescBigView(std::string_view title, std::string_view text)
        : BaseTip(Lock::No, false), ui_(load<DescBigViewLayout>()) {
        ui_.title->set_text(title);
        TextStyle style = theme_text("body");
        style.size = 32;
        auto words = make_node<RichText>();
        words->set_wrap(ui_.text->size().w, true);
        words->set(read_game_words(text, style));
        const float around = ui_.frame->size().h - ui_.text->size().h;
        ui_.frame->set_size({ui_.frame->size().w, std::clamp(words->size().h + around, 380.f, kHighest)});
        ui_.text->push(std::move(words));
    }

private:
    DescBigViewLayout ui_;
};

struct OpenTexts {
    ViewSlot<DescBigView> desc, rules;
};
OpenTexts& open_texts() { return session().get<OpenTexts>(); }

}  // namespace

void show_desc_view(std::string_view title, std::string_view text) {
    open_texts().desc.open(Layer::Tip, [&] { return make_node<DescBigView>(title, text); });
}

void create_json_desc_view(int32_t text) {
    const Json file = read_json_file("Z20Text/units/" + std::to_string(text) + ".json");
    show_desc_view(file["DescTitle"].text(), file["DescList"][0]["Desc01"].text());
}

void create_txt_desc_view(std::string_view title, std::string_view file) {
    show_desc_view(title, resource_files().read(file));
}

void remove_desc_view() { open_texts().desc.close(); }

void openRuleDescView(int32_t system, int32_t text) {
    const SystemCsv* row = get_system_cfg(system);
    const auto rules = row ? to_integer(row->mRuleDesc) : std::nullopt;
    if (!rules) return log_line("openRuleDescView", {{"systemId", system}}, "noRules");
    const int32_t id = text > 0 ? text : static_cast<int32_t>(*rules);
    open_texts().rules.open(Layer::Main, [&] { return make_node<DescBigView>(row->mSystemNa, get_text_info(id)); });
}

void closeRuleDescView() { open_texts().rules.close(); }
