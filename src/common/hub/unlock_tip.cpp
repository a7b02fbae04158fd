#include "common/hub/unlock_tip.h"

#include "app/view.h"
#include "common/kit/game_words.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "engine/touch_catcher.h"
#include "tables/module_rules.h"
#include "tables/system.h"

namespace {

struct DetailSubTipsLayout {
    static constexpr auto kLayout = "common/DetailSubTips";
    Widget* banner;
    Node *animation, *words;
    RichText* title;
    Label* text;
    void bind(Binder& b) { b("banner", banner)("animation", animation)("words", words)("title", title)("text", text); }
};

constexpr double kReading = 2.5;  // seconds, where no animation tells when it is over

class DetailSubTips : public QVBaseUI {
public:
    DetailSubTips(std::string_view title, std::string_view text) : ui_(load<DetailSubTipsLayout>()) {
        ui_.title->set(read_game_words(title, theme_text("heading")));
        ui_.text->set_text(text);
        ui_.banner->on_click([this] { remove(); });
        add(make_node<TouchCatcher>(TouchCatcher::Then::PassOn), -1).on_click([this] { remove(); });
        Skeleton& animation = ui_.animation->add(make_skeleton("atlres/uiskle/ts_kaiqixinxi"));
        if (!animation.has_animation("chushi")) {
            after(kReading, [this] { remove(); });
            return;
        }
        ui_.words->run(fade_to(0, 0));
        animation.on_cue([this](const std::string& cue) {
            if (cue == "next1") ui_.words->run(fade_to(0.1, 1));
            if (cue == "next2") ui_.words->run(fade_to(0.1, 0));
        });
        animation.on_complete([this](const std::string&) { remove(); });
        animation.setAnimation(0, "chushi", false);
    }

private:
    DetailSubTipsLayout ui_;
};

}  // namespace

void show_detail_tips(std::string_view title, std::string_view text) {
    show_view(Layer::Main, make_node<DetailSubTips>(title, text));
}

void show_module_unopen_tip(int32_t system) {
    const LockedTip tip = module_unopen_tip(system);
    if (tip.form == LockedTip::Panel) {
        show_detail_tips(tip.text, tip.detail);
    } else {
        show_pop_tips(tip.text);
    }
}
