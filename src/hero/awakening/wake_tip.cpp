#include "app/effects.h"
#include "app/sounds.h"
#include "common/cells/hero_cell.h"
#include "common/kit/table_nodes.h"
#include "engine/label.h"
#include "hero/awakening/wake_window.h"
#include "hero/change_rows.h"
#include "hero/sounds.h"
#include "player/bag_hero.h"
#include "player/wake_preview.h"
#include "tables/attribute_show.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

namespace {

struct WakeTipLayout {
    static constexpr auto kLayout = "hero/HeroWakeTip";
    HeroNode *before, *after;
    Image* grade_tag;
    Label* grade;
    Node *stage, *words, *changes;
    void bind(Binder& b) {
        b("Befor", before)("After", after)("gradeTag", grade_tag)("opacName", grade);
        b("IcnHero", stage)("words", words)("changes", changes);
    }
};

std::vector<ChangeRows::Line> lines_of_awakening(const QvBagHERO& hero) {
    std::vector<ChangeRows::Line> lines;
    for (const WakeUpChange& change : GetWakeUpAtrChange(hero)) {
        const bool share = change.mPropId == PROP_DefenseAdd;
        lines.push_back({get_attr_name(change.mPropId),
                         share ? percent_txt_out_zero(change.mLastPer) : std::to_string(change.mLastVal),
                         share ? percent_txt_out_zero(change.mCurPer) : std::to_string(change.mCurVal)});
    }
    return lines;
}

class HeroTipWake : public BaseTip {
public:
    explicit HeroTipWake(const QvBagHERO& hero)
        : ui_(load<WakeTipLayout>()), rows_(ui_.changes->add(make_node<ChangeRows>(lines_of_awakening(hero)))) {
        set_name("HeroTipWake");
        if (const HeroGrade* grade = get_grade_of(hero.mColor)) {
            ui_.grade_tag->set_picture(grade->get_opacity_tag());
            ui_.grade->set_text(grade->mGradeName);
        }
        HeroDT shown = hero.shown();
        ui_.after->updateView(shown);
        shown.mLvWake = std::max(shown.mLvWake - 1, 0);
        ui_.before->updateView(shown);

        const JXUnitDT* unit = hero.get_hero_cfg();
        if (const JXRWuCsv* looks = unit ? unit->get_unit_res() : nullptr) {
            if (auto figure = create_view_anima(*looks)) ui_.stage->add(std::move(figure));
        }
        rows_.hide_rows();
        after(0.1, [this] { rise(); });
    }

private:
    void rise() {
        play_sfx_audio(kGreatRiseSound);
        Skeleton& light = ui_.stage->add(CreateSkeletonAnimation("atlres/uiskle/yingxiong_shengji", "play"));
        light.set_position({0, 150});
        light.remove_at_end();
        light.on_cue([this](const std::string& cue) {
            if (cue != "next") return;
            ui_.words->add(CreateSkeletonAnimation("atlres/uiskle/shengpin_wenzi", "shengpinstar4"))
                .addAnimation(0, "shengpinxunhuan4", true);
            rows_.fly_in(0.2);
        });
    }

    WakeTipLayout ui_;
    ChangeRows& rows_;
};

}  // namespace

void show_hero_wake_tip(const QvBagHERO& hero) { show_view(Layer::Main, make_node<HeroTipWake>(hero)); }
