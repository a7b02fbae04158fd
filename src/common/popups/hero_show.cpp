#include "common/popups/hero_show.h"

#include <array>

#include "app/events.h"
#include "app/view.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "player/handbook.h"
#include "tables/display_res.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

namespace {

struct HeroShowLayout {
    static constexpr auto kLayout = "common/HeroShow";
    Node *stage, *words;
    Image *ribbon, *race;
    Label *title, *name;
    std::array<Image*, 5> stars;
    void bind(Binder& b) {
        b("stage", stage)("words", words)("new", ribbon)("race", race)("title", title)("name", name)("star_{n}", stars);
    }
};

constexpr double kEarliest = 1;  // second, until a touch closes it

class HeroShow : public BaseTip {
public:
    HeroShow(const HeroDT& hero, const JXUnitDT& unit) : BaseTip(Lock::No, false), ui_(load<HeroShowLayout>()) {
        ui_.title->set_text(unit.get_unit_title());
        ui_.name->set_text(unit.get_unit_name());
        ui_.race->set_picture(unit.get_race_res());
        const HeroGrade* grade = get_grade_of(hero.mColor);
        for (size_t i = 0; i < ui_.stars.size(); ++i) {
            ui_.stars[i]->set_visible(grade && static_cast<int32_t>(i) < grade->mHeroStar);
        }
        show_figure(unit);
        ui_.ribbon->set_visible(getHeroAwardState(hero.mCfgID) == -1);
        appear(*ui_.ribbon, 0.5);
        appear(*ui_.words, 0.35);
        after(kEarliest, [this] { seen_ = true; });
    }

    void onClose() override {
        if (!seen_) return;
        remove();
        events().raise(HERO_DETAIL_CLOSE);
    }

private:
    void show_figure(const JXUnitDT& unit) {
        Skeleton& light = ui_.stage->add(make_skeleton("herald"));
        light.setAnimation(0, "start", false);
        light.addAnimation(0, "shine", true);
        const JXRWuCsv* looks = unit.get_unit_res();
        if (!looks) return;
        const SkeletonName name = looks->get_view_anima();
        Skeleton& figure = ui_.stage->add(make_skeleton(name.path));
        figure.setAnimation(0, name.animation, true);
        appear(figure, 0.15);
    }

    static void appear(Node& node, double delay) {
        const Vec2 rest = node.scale();
        node.set_scale(rest * 0.3f);
        node.set_opacity(0);
        node.run(sequence({wait(delay), parallel({fade_to(0.15, 1), ease_back_out(scale_to(0.35, rest))})}));
    }

    bool seen_ = false;
    HeroShowLayout ui_;
};

}  // namespace

bool show_new_hero(const HeroDT& hero) {
    const JXUnitDT* unit = get_unit_data(hero.mCfgID);
    const bool shown = unit && show_view(Layer::Main, make_node<HeroShow>(hero, *unit));
    if (shown) setHeroGotRecord(hero.mCfgID);
    return shown;
}
