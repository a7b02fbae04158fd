// Which bounties the player's castles bring him, and which the next level would.

#include "app/colours.h"
#include "app/view.h"
#include "base/game_text.h"
#include "engine/image.h"
#include "engine/label.h"
#include "tables/hero_grade.h"
#include "territory/cities/bounty_rules.h"
#include "territory/registry.h"
#include "territory/windows.h"

namespace {

struct QualityFlag {
    static constexpr auto kTemplate = "Image_flag";
    Image* tag;
    Label* name;
    std::array<Image*, 6> stars;  // as many as such a bounty has on the board
    void bind(Binder& b) { b("tag", tag)("Label_name", name)("star_{n}", stars); }
};

struct BountyLevelLayout {
    static constexpr auto kLayout = "territory/LandRewardLevel";
    Label* level;
    Node *now, *next, *highest, *castles;
    std::array<Image*, 7> steps;
    void bind(Binder& b) {
        b("Label_title", level)("Panel_cur", now)("Panel_next", next)("Label_max", highest);
        b("Panel_image", castles)("Image_num{n}", steps).row<QualityFlag>();
    }
};

void add_quality_flags(Node& panel, const JXRwdLvCsv* level) {
    for (const int32_t quality : level ? level->mRwdTaskTable : std::vector<int32_t>{}) {
        const HeroGrade* grade = get_grade_of(quality);
        if (!grade) continue;
        const QualityFlag& flag = panel.add(make_row<QualityFlag>(panel)).row;
        flag.tag->set_picture(grade->get_opacity_tag());
        flag.name->set_text(grade->mGradeName);
        flag.name->set_color(c3b_parse(get_grade_name_color(grade->mGradeColor)));
        for (size_t i = 0; i < flag.stars.size(); ++i) flag.stars[i]->set_visible(std::cmp_less(i, quality));
    }
}

class LandRewardLevel : public QVBaseUI {
public:
    explicit LandRewardLevel(int32_t level) {
        const auto ui = load<BountyLevelLayout>();
        const JXRwdLvCsv* next = get_rwd_lv_cfg(level + 1);
        ui.level->set_text(format_game_text(46000093, "%d级", {level}));
        add_quality_flags(*ui.now, get_rwd_lv_cfg(level));
        add_quality_flags(*ui.next, next);
        ui.highest->set_visible(!next);
        ui.castles->set_visible(next != nullptr);
        int32_t castle = 0;
        for (Image* step : ui.steps) {
            step->set_visible(next && ++castle <= next->mCityNum);
            step->set_grey(castle > count_castles());
        }
        add_mask_touch();
        onActionScale();
    }
};

}  // namespace

void show_bounty_level(int32_t level) { add_to_main_center(make_node<LandRewardLevel>(level)); }
