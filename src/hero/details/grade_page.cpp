#include "hero/details/grade_page.h"

#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "hero/altar/material_row.h"
#include "hero/preview.h"
#include "player/bag_hero.h"
#include "tables/attribute_show.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"

namespace {

/// A grade's name with its stars behind it.
struct GradeLine {
    Label* name;
    std::array<Node*, 5> stars;
    void bind(Binder& b) { b("name", name)("star_{n}", stars); }
    void show(const HeroGrade* grade) const {
        if (!grade) return;
        name->set_text(grade->mGradeName);
        name->set_color(theme_color(get_grade_name_color(grade->mGradeColor)));
        for (size_t i = 0; i < stars.size(); ++i) stars[i]->set_visible(std::cmp_less(i, grade->mHeroStar));
    }
};

struct GradeGain {
    Label *name, *gain;
    void bind(Binder& b) { b("name", name)("gain", gain); }
};

struct GradePageLayout {
    static constexpr auto kLayout = "hero/RoleGrade";
    HeroNode* hero;
    GradeLine now, next;
    std::array<GradeGain, 3> gains;
    Label *cap_name, *cap;
    Node* materials;
    Button *promote, *rules;
    void bind(Binder& b) {
        b("heroNd", hero)("gardeN1", now)("gardeN2", next)("valChange/gain_{n}", gains)("lvTip", cap_name);
        b("Label_lv", cap)("materials", materials)("Button_58", promote)("Button_69", rules);
    }
};

class RoleGrade : public GradePage {
public:
    RoleGrade()
        : ui_(load<GradePageLayout>(Fit::Own)), materials_(ui_.materials->add(make_material_row(*ui_.promote))) {
        materials_.set_anchor({});
        ui_.cap_name->set_text(get_game_text(46000113));
        ui_.rules->on_click([] { openRuleDescView(SID_ALTAR_MOD1); });
    }

    void show(const QvBagHERO& hero) override {
        const HeroGrade* next = get_grade_of(hero.mColor + 1);
        ui_.hero->UpdateByBagHero(hero);
        ui_.now.show(get_grade_of(hero.mColor));
        ui_.next.show(next);
        ui_.cap->set_text(next ? std::to_string(next->mMaxLv) : "");
        const AttributeChanges changes = getBaseAttrChange(hero, UP_GRADE, false);
        for (size_t i = 0; i < changes.size(); ++i) {
            const auto gain = static_cast<double>(changes[i].curVal - changes[i].lastVal);
            ui_.gains[i].name->set_text(get_attr_name(changes[i].propId) + ":");
            ui_.gains[i].gain->set_text("+" + get_num_show_by_type(gain, NUM_SHOW_TYPE4));
        }
        materials_.show(hero.mDbID);
    }

private:
    GradePageLayout ui_;
    MaterialRow& materials_;
};

}  // namespace

Owned<GradePage> make_grade_page() { return make_node<RoleGrade>(); }
