#include "battle/course/battle_signs.h"

#include <algorithm>

#include "app/effects.h"
#include "app/view.h"
#include "base/text.h"
#include "common/hub/game_world.h"
#include "engine/action.h"
#include "engine/label.h"

namespace {

constexpr auto kStartLayer = "StartAni", kWarning = "QvWaveMSG";
constexpr int kStartLayerZ = 90000;

struct BatStartLayout {
    static constexpr auto kLayout = "battle/BatStart";
    Node *place, *band;
    Label* title;
    void bind(Binder& b) { b("place", place)("fdIN1", band)("title", title); }
};

class StartSign : public BaseNode {
public:
    StartSign(Owned<Skeleton> swords, std::string_view title, std::function<void()> faded) {
        const auto ui = load<BatStartLayout>();
        set_name(kStartLayer);
        set_touch_enabled(true);
        ui.title->set_text(title);
        ui.band->set_visible(!title.empty());
        set_Opacity_Ex(*ui.band, 0).run(ease_sine_out(fade_to(2, 1)));

        Skeleton& sign = ui.place->add(std::move(swords));
        sign.set_name("AnimND");
        sign.setAnimation(0, "start", false);
        sign.on_complete([this, &sign, faded = std::move(faded)](const std::string&) {
            NtfRunfadeOut(*this, 0.5, 0.3, [this, faded] {
                remove();
                if (faded) faded();
            });
            sign.setAnimation(0, "loop", true);
            sign.on_complete({});
        });
    }
};

struct WaveMsgLayout {
    static constexpr auto kLayout = "battle/WaveMSG1";
    Label* msg;
    void bind(Binder& b) { b("msg", msg); }
};

class QvWaveMSG : public BaseNode {
public:
    explicit QvWaveMSG(std::string_view text) {
        load<WaveMsgLayout>(Fit::Own).msg->set_text(text);
        set_name(kWarning);
        set_anchor({0.5f, 0.5f});
        // One that says what to do takes longer to read.
        const double stays = std::max(0.6, 0.1 * static_cast<double>(count_utf8(text)));
        run(sequence({ease_sine_out(move_by(0.4, {0, 150})), wait(stays), fade_to(0.5, 0), remove_self()}));
    }
};

}  // namespace

Subscription hide_hall() {
    const GameWorld* hall = get_battle_world();
    if (!hall || !hall->visible()) return {};
    SetBaseNodeVisit(false);
    return when_ended([] { SetBaseNodeVisit(true); });
}

bool show_battle_start_anima(Node& scene, std::string_view title, std::function<void()> faded) {
    Owned<Skeleton> swords = NtfCreateAtlasOf("atlres/uiskle/JM_zhandoukaishi");
    if (!swords) return false;
    destroy_start_ani(scene);
    NtfCenterNode(scene.add(make_node<StartSign>(std::move(swords), title, std::move(faded)), kStartLayerZ), scene);
    return true;
}

void destroy_start_ani(Node& scene) {
    if (Node* sign = scene.child(kStartLayer)) sign->remove();
}

void show_wave_warn_msg(Node& scene, std::string_view text) {
    if (text.empty()) return;
    if (Node* before = scene.child(kWarning)) before->remove();
    Node& warning = scene.add(make_node<QvWaveMSG>(text), kStartLayerZ);
    warning.set_position({scene.size().w / 2, scene.size().h / 2 + 300});
}
