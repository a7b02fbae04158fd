#include "app/on_message.h"
#include "app/root_node.h"
#include "app/skeleton_node.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "base/level_text.h"
#include "base/log.h"
#include "common/cells/upgrade_panel.h"
#include "common/hub/red_dot.h"
#include "common/kit/locks.h"
#include "common/kit/names.h"
#include "engine/button.h"
#include "engine/image.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "tables/temple/ids.h"
#include "temple/pages.h"
#include "temple/pages/rises.h"
#include "temple/rules.h"

namespace {

constexpr int32_t kSourceSound = 2041002;

/// A source of which the server has said nothing stands at level 0.
int32_t level_of(int32_t source) { return entry_or_empty(get_battle_bag().mMagicInfo, source); }

/// A spring with its gem, in the colour of its race.
struct Spring {
    Skeleton* orb;
    Image* gem;
    void bind(Binder& b) { b("orb", orb)("Image_magic", gem); }
    void show(int32_t source) const {
        orb->setAnimation(0, std::to_string(source), true);
        gem->set_picture(format_text("temple/MFZY_X%0.2d.png", {source}));
    }
};

struct SourceLayout {
    static constexpr auto kLayout = "temple/BuildMagicInfo";
    Spring spring;
    Widget *stage, *step;
    Label *name, *level, *next, *words, *whom;
    RiseLines rises;
    void bind(Binder& b) {
        b("spring", spring)("spring", stage)("step", step)("Label_18", name)("Label_level", level)("Label_levelNext",
                                                                                                   next);
        b("Label_desc", words)("Label_attr", whom)("rises", rises);
    }
};

/// One source from near by, behind clouds that part. The store hears of its new levels when it has closed.
class BuildMagicInfo : public QVBaseUI {
public:
    BuildMagicInfo(int32_t source, int32_t level);
    void onClose() override;
    void onExit() override;

private:
    void fill();
    void hear(const JexMagicUpMsgAck& reply);
    void pass_clouds(const std::string& animation, std::function<void()> behind_them,
                     std::function<void()> at_end = {});

    SourceLayout ui_;
    UpgradePanel& step_ = add_upgrade_panel(*ui_.step);
    int32_t source_, level_;
    bool closing_ = false;
};

BuildMagicInfo::BuildMagicInfo(int32_t source, int32_t level)
    : ui_(load<SourceLayout>()), source_(source), level_(level) {
    add_touch_layout(false);
    ui_.name->set_text(get_magic_name(source));
    ui_.spring.show(source);
    fill();
    on_message(*this, [this](const JexMagicUpMsgAck& reply) { hear(reply); });
    on_message(*this, [this](const JexMagicDetailMsgAck& all) {  // late, or after a break that has cost a reply
        if (all.mRet != 0) return;
        level_ = level_of(source_);
        fill();
    });
    layout().set_visible(false);
    pass_clouds("animation", [this] { layout().set_visible(true); });
}

void BuildMagicInfo::fill() {
    const BuildCsvMagic* now = get_build_magic_data(source_, level_);
    const BuildCsvMagic* next = now ? get_build_magic_data(source_, level_ + 1) : nullptr;
    ui_.level->set_text(level_text(level_));
    ui_.next->set_text(next ? level_text(level_ + 1) : "MAX");
    step_.show({.step = magic_step(source_, level_),
                .action = "升级",
                .send = [source = source_](RequestButton& button) { button.send(JexMagicUpMsg{source}); },
                .top_words = get_game_text(1447, "等级已达到上限"),
                .limit_words = "英灵神殿达到%s可继续升级",
                .on_leave = [this] { onClose(); }});
    if (!now) return ui_.rises.show({});
    ui_.words->set_text(now->mBuilMagicWri);
    ui_.whom->set_text(format_text(get_game_text(1103, "%s英雄属性加成"), {get_race_name_with_id(now->mPartType)}));
    ui_.rises.show(attr_rises((next ? next : now)->mRelicAttr, &now->mRelicAttr, next ? &next->mRelicAttr : nullptr,
                              RiseMatch::ByPosition));
}

void BuildMagicInfo::hear(const JexMagicUpMsgAck& reply) {
    if (reply.mRet != 0) return log_line("msg error", {{"Ret", reply.mRet}});
    if (reply.mMagicID != source_ || closing_) return;
    level_ = reply.mNewLevel;
    fill();
    play_sfx_audio(kSourceSound);
    lock_world_touch(5);
    const auto unlock = [](QvAtlND&, const std::string&) { EndWaitLock(); };
    QvAtlND& light = ui_.stage->add(create_skeleton_node(true, "atlres/uiskle/M_beijing", unlock), 10);
    light.set_position(ui_.spring.gem->position());
    light.setAnimation(0, "shengji", false);
}

void BuildMagicInfo::onClose() {
    if (std::exchange(closing_, true)) return;
    const auto hide = [this] {
        layout().set_visible(false);
        JexSendMsgToS(JexMagicDetailMsg{});
    };
    pass_clouds("animation2", hide, [this] { remove(); });
}

/// A way to something else may have led out, without any clouds.
void BuildMagicInfo::onExit() {
    if (!closing_ && find_battle_bag()) JexSendMsgToS(JexMagicDetailMsg{});
}

/// The clouds take every touch until they have closed over the view.
void BuildMagicInfo::pass_clouds(const std::string& animation, std::function<void()> behind_them,
                                 std::function<void()> at_end) {
    Widget& cover = add(make_node<Widget>(), 200);
    cover.set_size(size());
    cover.set_touch_enabled(true);
    QvAtlND& clouds =
        cover.add(create_skeleton_node(false, "atlres/uiskle/M_yun", [&cover, at_end](QvAtlND&, const std::string&) {
            cover.remove();
            if (at_end) at_end();
        }));
    clouds.set_position({size().w / 2, size().h / 2});
    clouds.get_atl_node().set_speed(2);
    clouds.add_skeleton_event_handler([&cover, behind_them](QvAtlND&, const std::string& cue) {
        if (cue != "next") return;
        cover.set_touch_enabled(false);
        behind_them();
    });
    clouds.setAnimation(0, animation, false);
}

struct MagicLayout {
    struct Panel {
        Widget* all;
        Spring spring;
        Label* words;
        void bind(Binder& b) { b("", all)("", spring)("Label_desc", words); }
    };
    static constexpr auto kLayout = "temple/MagicMain";
    std::array<Panel, 6> panels;
    void bind(Binder& b) {
        for (size_t i = 0; i < panels.size(); ++i) b("Panel_btn" + std::to_string(i + 1), panels[i]);
    }
};

/// Six springs, each of which strengthens the heroes of one race.
class MagicMain : public BaseNode {
public:
    MagicMain() : ui_(load<MagicLayout>()) {
        for (size_t i = 0; i < ui_.panels.size(); ++i) {
            const int32_t source = get_magic_show_idxs()[i];
            ui_.panels[i].spring.show(source);
            ui_.panels[i].all->on_click([source] { open(source); });
            update_red_func2(*ui_.panels[i].all, RID_YLSD_304006, source);
        }
        listen(EVN_REF_MAGIC, [this] { update(); });
        update();
    }

private:
    static void open(int32_t source) { show_view(Layer::Main, make_node<BuildMagicInfo>(source, level_of(source))); }

    void update() {
        for (size_t i = 0; i < ui_.panels.size(); ++i) {
            const int32_t source = get_magic_show_idxs()[i];
            ui_.panels[i].words->set_text(get_magic_name(source) + "Lv:" + std::to_string(level_of(source)));
        }
    }

    MagicLayout ui_;
};

}  // namespace

Owned<Node> make_magic_page() { return make_node<MagicMain>(); }
