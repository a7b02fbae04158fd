#include <algorithm>

#include "app/root_node.h"
#include "app/skeleton_node.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "common/cells/upgrade_panel.h"
#include "player/battle_bag.h"
#include "temple/pages.h"
#include "temple/pages/rises.h"
#include "temple/rules.h"

namespace {

constexpr int32_t kStarSound = 2090002;

const TStarUpItem* level_row(const StarProgress& star) { return get_star_up_cfg(star.mStarID, star.mPhase, star.mLv); }

struct SummaryLayout {
    static constexpr auto kLayout = "temple/StarSummary";
    Label *name, *words;
    Widget* empty;
    RiseLines rises;
    void bind(Binder& b) { b("txt_title", name)("Label_type", words)("emptyNode", empty)("rises", rises); }
};

/// What a constellation gives. Each row of the table holds its totals.
class StarSummary : public BaseTip {
public:
    explicit StarSummary(int32_t kind) {
        const auto ui = load<SummaryLayout>();
        const StarProgress current = get_temple_star(kind);
        ui.name->set_text(get_star_title_name(kind));
        if (const TempleCsvStar* star = get_star_data(kind, current.mStarID)) ui.words->set_text(star->mProtossDesc);

        const TStarUpItem* row = level_row(current);
        AttrOperations given = row ? row->mKeyAttrs : AttrOperations{};
        std::ranges::stable_sort(given.list, {}, &JXAttrExe::mPropID);
        ui.rises.show(attr_values(given));
        ui.empty->set_visible(!row);
    }
};

struct StarLayout {
    static constexpr auto kLayout = "temple/StarTipsBox";
    Label *name, *words, *level, *next, *why_not;
    Widget *levels, *step, *star;
    Skeleton* look;
    RiseLines rises;
    void bind(Binder& b) {
        b("txt_title", name)("Label_type", words)("Image_di", levels)("Label_curLv", level)("Label_nextLv", next);
        b("Label_tips", why_not)("step", step)("star", star)("look", look)("rises", rises);
    }
};

/// One star: its activation, its next level, or why it has to wait.
class StarTipsBox : public BaseTip {
public:
    explicit StarTipsBox(const TempleCsvStar& star) : ui_(load<StarLayout>()), star_(star) {
        ui_.name->set_text(star.mProtossName);
        ui_.words->set_text(star.mProtossDesc);
        listen(EVN_REF_STAR_TEMPLE, [this](const int32_t& kind) {
            if (kind == star_.mProtossType) celebrate();
            showPanelWithData();
        });
        showPanelWithData();
    }

private:
    void showPanelWithData() {
        const STAR_ST state = star_state(star_.mProtossId);
        const StarProgress at = star_progress(star_.mProtossId, get_temple_star(star_.mProtossType)),
                           target = star_target(at);
        const bool active = state == STAR_ST::ST3 || state == STAR_ST::ST4;
        show_values(level_row(at), level_row(target), active);
        ui_.look->setAnimation(0, look_of_star(star_.mProtossId), true);

        ui_.why_not->set_visible(state == STAR_ST::ST1);
        ui_.why_not->set_text(why_not());
        ui_.step->set_visible(state == STAR_ST::ST2 || state == STAR_ST::ST3);
        const JexLightStarMsg request{star_.mProtossType, target.mStarID, target.mPhase, target.mLv};
        step_.show({.step = star_step(at),
                    .action = !active           ? "激活"
                              : target.mLv == 1 ? "突破"
                                                : "升级",
                    .send = [request](RequestButton& button) { button.send(request); }});
    }

    void show_values(const TStarUpItem* now, const TStarUpItem* next, bool active) const {
        ui_.levels->set_visible(active && now);
        if (!now && !next) return ui_.rises.show({});
        if (!active || !now) return ui_.rises.show(attr_values((now ? now : next)->mKeyAttrs));
        ui_.level->set_text(now->get_star_lv_name());
        ui_.next->set_text(next ? next->get_star_lv_name() : "MAX");
        ui_.rises.show(
            attr_rises(now->mKeyAttrs, &now->mKeyAttrs, next ? &next->mKeyAttrs : nullptr, RiseMatch::ByPosition));
    }

    std::string why_not() const {
        const bool waits = get_star_data(star_.mProtossType, star_.mFrontProtossId) &&
                           star_state(star_.mFrontProtossId) != STAR_ST::ST4;
        return waits ? "前置未满级" : format_text("英灵殿等级需%d级", {star_.mActivationCond});
    }

    void celebrate() const {
        play_sfx_audio(kStarSound);
        ui_.star->add(create_skeleton_node(true, "atlres/uiskle/tupo_tubiao")).setAnimation(0, "222", false);
    }

    StarLayout ui_;
    const TempleCsvStar& star_;
    UpgradePanel& step_ = add_upgrade_panel(*ui_.step);
};

}  // namespace

void open_star_summary(int32_t kind) { show_view(Layer::Main, make_node<StarSummary>(kind)); }

void open_star(int32_t star) {
    if (const TempleCsvStar* row = get_star_data(star / STAR_BEGIN_INDEX, star))
        show_view(Layer::Main, make_node<StarTipsBox>(*row));
}
