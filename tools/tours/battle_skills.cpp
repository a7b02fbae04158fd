// Each kind of skill at the moment when it has landed, side by side: they must be told apart at a glance.

#include "app/screen.h"
#include "battle/world/card.h"
#include "battle/world/land.h"
#include "battle/world/skill_show.h"
#include "engine/label.h"
#include "moments.h"

namespace {

struct SkillsView : QVBaseUI {
    explicit SkillsView(std::vector<std::pair<std::string, float>> kinds) {
        add_battle_land(*this, {.wall = -100, .seen = screen().whole()});
        BattleEffects &ground = add(make_node<BattleEffects>(), 100), &air = add(make_node<BattleEffects>(), 300);
        SkillShow show{ground, air};
        const size_t rows = (kinds.size() + 2) / 3;
        const float apart = 1850 / static_cast<float>(rows);
        for (size_t i = 0; i < kinds.size(); ++i) {
            const auto& [kind, radius] = kinds[i];
            const Vec2 feet{190 + 350.f * static_cast<float>(i % 3),
                            150 + apart * static_cast<float>(rows - 1 - i / 3)};
            JexNdCard& card = add(make_card(30001 + static_cast<int32_t>(i)), 200);
            card.set_scale(0.6f);
            card.set_position(feet);
            Label& name = add(make_node<Label>(kind, TextStyle{.size = 30, .outline = 4}), 400);
            name.set_position(feet - Vec2{0, 70});

            const SkillLook& look = look_of(kind);
            const SkillShow::Body on{feet}, caster{feet - Vec2{130, 160}};
            if (look.way == SkillLook::Way::lightning) air.add_ray({caster.feet, on.middle(), 17, look.colour, true});
            if (look.way == SkillLook::Way::beam) {
                show.beam(look, caster.feet, feet + Vec2{110, 220}, 45);
            } else {
                show.land(look, on, radius, caster, true);
            }
        }
        every(0, [&ground, &air](double dt) {
            for (BattleEffects* layer : {&ground, &air}) layer->go_on(static_cast<float>(dt), {});
        });
    }
};

Owned<SkillsView> harmful() {
    return make_node<SkillsView>(std::vector<std::pair<std::string, float>>{{"strike", 0},
                                                                            {"pierce", 0},
                                                                            {"blast", 130},
                                                                            {"rain", 150},
                                                                            {"chain", 0},
                                                                            {"execute", 0},
                                                                            {"drain", 0},
                                                                            {"burn", 130},
                                                                            {"poison", 150},
                                                                            {"knock", 150},
                                                                            {"stun", 0},
                                                                            {"freeze", 150},
                                                                            {"slow", 150},
                                                                            {"silence", 150},
                                                                            {"fear", 150}});
}

Owned<SkillsView> others() {
    return make_node<SkillsView>(std::vector<std::pair<std::string, float>>{{"weaken", 150},
                                                                            {"taunt", 150},
                                                                            {"heal", 0},
                                                                            {"mend", 0},
                                                                            {"cleanse", 0},
                                                                            {"shield", 0},
                                                                            {"ward", 0},
                                                                            {"rally", 0},
                                                                            {"haste", 0},
                                                                            {"spark", 0},
                                                                            {"call", 0},
                                                                            {"guards", 0}});
}

const bool skill_visits[] = {visit_moments("battle_skills", harmful, {0.15, 0.4}),
                             visit_moments("battle_skills_more", others, {0.25, 0.4})};

}  // namespace
