// The other kinds of battle: tower defence, players against each other.

#include "app/in_battle.h"
#include "app/screen.h"
#include "app/shared_values.h"
#include "app/view.h"
#include "battle/sim/match.h"
#include "battle/world/land.h"
#include "battle/world/world.h"
#include "engine/label.h"
#include "moments.h"
#include "tables/castle.h"

namespace {

/// A view whose battle ends with it.
struct WorldView : QVBaseUI {
    BattleWorld& make(int32_t kind, int32_t mode) {
        BattleWorld& world = *CreateBattleWorld(kind, "tour", mode);
        world.set_seed(4);
        set_battle_run(true);
        return world;
    }
    void onCleanup() override {
        if (BattleWorld* world = GetBattleWorld("tour")) world->destroy_battle_world();
        set_battle_run(false);
    }
};

struct TowerView : WorldView {
    explicit TowerView(const std::string& map) {
        Node& scene = add(make_node<Node>());
        scene.set_size({1080, 2694});
        scene.set_position({0, (1920 - 2694) / 2.f});
        text_ = &add(make_node<Label>("", TextStyle{.size = 44, .outline = 6, .bold = true}), 100);
        text_->set_anchor({0.5f, 0.5f});
        text_->set_position({540, 1850});

        BattleWorld& world = make(BAT_KND_TOWERD, BMODE_TOWER);
        world.attach_battle_scene(&scene);
        world.attach_event_call([this](const BattleNews& news) {
            if (const auto* tower = std::get_if<TowerNews>(&news)) hear(*tower);
        });
        world.lay_out({.own = {530, 20}, .other = {1660, 2594}});
        world.prepare({.clock = 3600,
                       .waves = {{.mGuaiFile = "tables/cfgPVE/tower/waves/" + map + ".csv"}},
                       .map = "batres/tower/tdscene/" + map + ".tds"});
        player_.emplace(world.sim(), BattleTeam{.heroes = {{10306}, {10103}, {10101}, {10407}, {10204}, {10105}},
                                                .buildings = {{8008}, {8001}},
                                                .leader = {2001},
                                                .strength = 1.2});
        world.start_battle_world();
    }
    void hear(const TowerNews& news) {
        if (!player_) return;
        std::visit(HearNews{[this](const TowerNews::EscapeTd& monster) {
                                player_->lose(monster.lives);
                                player_->earn(monster.reward);
                            },
                            [this](const TowerNews::DropTd& monster) { player_->earn(monster.reward); },
                            [this](const TowerNews::EnableWave& begun) {
                                wave_ =
                                    "第 " + std::to_string(begun.wave) + "/" + std::to_string(begun.waves) + " 波    ";
                            },
                            [](const auto&) {}},
                   news.what);
        text_->set_text(wave_ + "金币 " + std::to_string(player_->gold()) + "    生命 " +
                        std::to_string(player_->lives()));
    }
    Label* text_;
    std::string wave_;
    std::optional<TowerPlayer> player_;
};

struct DuelView : WorldView {
    DuelView() {
        add_battle_land(*this, {.kind = 31, .wall = 300, .seen = screen().whole(), .far_wall = 1620});
        BattleWorld& world = make(BAT_KND_PvP1, BMODE_PvP1);
        world.attach_battle_scene(this);
        world.lay_out({.own = {300, 335}, .other = {1620, 1550}});
        place_in_front(world.sim(), OWN_SIDE,
                       {.heroes = {{10101}, {10105}, {10201}, {10306}, {10103}, {10104}}, .leader = {2001}});
        place_in_front(world.sim(), FOE_SIDE,
                       {.heroes = {{10401}, {10505}, {10601}, {10402}, {10407}, {10204}}, .leader = {2002}});
        world.prepare({.players = true});
        world.start_battle_world();
    }
};

/// Before a duel: heroes with their badges, one of them lifted, soldiers at their smaller size, archers in every dress.
struct PlacingView : WorldView {
    PlacingView() {
        add_battle_land(*this, {.wall = 300, .seen = screen().whole(), .far_wall = 1620});
        BattleWorld& world = make(BAT_KND_PvP1, BMODE_PvP1);
        world.attach_battle_scene(this);
        const auto put = [&](int32_t unit, Vec2 place, const std::string& dress = {}) -> BattleObj& {
            BattleObj& object = *world.create_battle_obj(true, unit, dress);
            object.initPosition(place);
            object.apply_obj_init(OBJ_ST_IDLE);
            return object;
        };
        const char* frames[] = {"lv", "lan", "zi", "cheng", "hong"};
        for (int32_t i = 0; i < 5; ++i) {
            BattleObj& hero = put(10101 + 100 * i, {180 + 180.f * static_cast<float>(i), 1000});
            Node& badge = *hero.add_color_help("icons/icnrace/race" + std::to_string(i + 1) + ".png",
                                               "batres/bian_" + std::string(frames[i]) + ".png", 0);
            Label& level = badge.add(make_node<Label>(std::to_string(5 + 40 * i), TextStyle{.size = 24, .outline = 2}));
            level.set_anchor({0.5f, 0.5f});
            level.set_position({badge.size().w / 2 + 10, badge.size().h / 2 + 2});
            if (i == 2) hero.set_card_up(50);
            if (i == 4) hero.show_join_effect();
        }
        for (int32_t i = 0; i < 8; ++i) {
            const float x = 120 + 120.f * static_cast<float>(i);
            put(8001 + i, {x, 420});
            BattleObj& soldier = put(4001 + i, {x, 720});
            soldier.updateScale(0.7f);
            soldier.update_shadow_scale(0.7f);
        }
        for (int32_t i = 0; i < 15; ++i)
            put(UNIT_ARCHER, {50 + 70.f * static_cast<float>(i), 150}, "archer_" + std::to_string(1001 + i))
                .setLocalZOrder(HERO_Z_ORDER);
    }
};

const bool visits[] = {
    visit_moments("battle_placing", [] { return make_node<PlacingView>(); }, {0.2}),
    visit_moments("battle_tower1", [] { return make_node<TowerView>("td01"); }, {40, 66, 105}),
    visit_moments("battle_tower3", [] { return make_node<TowerView>("td03"); }, {104}),
    visit_moments("battle_duel", [] { return make_node<DuelView>(); }, {1, 6, 12, 18}),
};

}  // namespace
