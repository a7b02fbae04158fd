// A hero has risen, or has found or left his partner: light, the word for it, and the numbers that have changed.
#include "app/effects.h"
#include "app/sounds.h"
#include "common/kit/view_slot.h"
#include "engine/skeleton.h"
#include "hero/altar/parts.h"
#include "hero/altar/popups.h"
#include "hero/change_rows.h"
#include "player/battle_bag.h"

namespace {

constexpr int32_t kRisenSound = 2020001;

struct ResultLayout {
    static constexpr auto kLayout = "altar/HeroUpTip";
    Node *stage, *word, *changes;
    GradedCell before, after;
    void bind(Binder& b) {
        b("Image_29", stage)("word", word)("item_1", before)("item_2", after)("panel_info", changes);
    }
};

struct AltarResult {
    HeroDT on_stage;  // one who was linked comes as he was, and the light changes him
    HeroDT before, after;
    HeroLevelKind level;
    HeroChanges changes;
    std::string word;  // the ending of its animations
};

class HeroUpTip : public BaseTip {
public:
    explicit HeroUpTip(const AltarResult& result)
        : ui_(load<ResultLayout>()),
          stage_(put_into(*ui_.stage, make_node<AltarStage>())),
          rows_(ui_.changes->add(make_node<ChangeRows>(result.changes))) {
        stage_.show(result.on_stage);
        ui_.before.show(result.before, result.level);
        ui_.after.show(result.after, result.level);
        rows_.hide_rows();
        after(0.1, [this, result] { shine(result); });
    }

private:
    void shine(const AltarResult& result) {
        play_sfx_audio(kRisenSound);
        Skeleton& light = stage_.feet().add(CreateSkeletonAnimation("atlres/uiskle/yingxiong_shengji", "play"), 1);
        light.remove_at_end();
        light.on_cue([this, now = result.after, word = result.word](const std::string& cue) {
            if (cue != "next") return;
            stage_.show(now);
            Skeleton& text =
                ui_.word->add(CreateSkeletonAnimation("atlres/uiskle/shengpin_wenzi", "shengpinstar" + word));
            text.addAnimation(0, "shengpinxunhuan" + word, true);
            rows_.fly_in(0.2);
        });
    }

    ResultLayout ui_;
    AltarStage& stage_;
    ChangeRows& rows_;
};

void show_altar_result(const AltarResult& result) { open_one<HeroUpTip>(result); }

}  // namespace

void createHeroUpTip(const QvBagHERO& risen) {
    HeroDT before = risen.shown();
    --before.mColor;
    const HeroDT now = risen.shown();
    show_altar_result({now, before, now, LV_TYPE_HERO, getUpTipAttrShow(risen, UP_GRADE, true), ""});
}

void createHeroUpTip(const HeroDT& before, const QvBagHERO& now) {
    const HeroChanges changes = getConnTipAttrShow(now, {now.mHeroUseLv, now.mColor, now.mHeroUseLv},
                                                   HeroStanding{before.mHeroLv, before.mColor, before.mHeroUseLv});
    show_altar_result({before, before, now.shown(), LV_TYPE_VHA, changes, now.mSoulConnID > 0 ? "2" : "3"});
}
