#include "battle/world/show.h"

#include <algorithm>
#include <cmath>

#include "app/screen.h"
#include "app/shared_values.h"
#include "base/numbers.h"
#include "base/text.h"
#include "battle/world/land.h"
#include "engine/action.h"
#include "engine/canvas.h"
#include "tables/battle_copy.h"
#include "tables/enemy_team.h"
#include "tables/growth.h"

namespace {

constexpr float kWall = 590;   // where the castle is attacked
constexpr float kFloor = 160;  // the height of the buttons' strip

}  // namespace

BattleShow::BattleShow(std::string world, int32_t stage, const BattleTeam& team, double player_power, std::string boss)
    : world_(std::move(world)), boss_(std::move(boss)), stage_(stage), entries_(entries_of(team)) {
    const Size seen = screen().whole();
    const float height = seen.h;
    set_size({kDesignSize.w, height});
    set_position({0, -get_more_height() / 2});
    const MainBatCsv* row = stage > 0 ? get_bat_main_data(stage) : get_bat_view_data();
    const CopyBatCsv* copy = row ? row->get_main_copy(stage) : nullptr;
    const ScnBatCsv* scene = copy ? copy->get_data_scene() : nullptr;
    add_battle_land(*this, {.scene = scene, .kind = stage, .wall = kWall, .seen = seen});

    BattleWorld& battle = *CreateBattleWorld(stage > 0 ? BAT_KND_MAIN : BAT_KND_AUTO, world_);
    battle.attach_battle_scene(this);
    battle.set_castleY(true, kWall);
    battle.set_moveY(true, kWall);
    battle.set_castleY(false, height - 260);
    battle.set_moveY(false, height - 160);
    battle.update_atk_y(1500 + get_more_height() / 2);
    place_team(team);
    prepare(player_power);

    title_ = stage > 0 ? "第 " + std::to_string(stage) + " 关" : "放置战斗";
    progress_ = &add_bar({540, height - 70}, {560, 52}, "kit/bar_orange.png", progress_text_);
    life_ = &add_bar({540, kFloor + 34}, {760, 46}, "kit/bar_green.png", life_text_);
    boss_life_ = &add_bar({540, height - 142}, {640, 44}, "kit/bar_red.png", boss_text_);
    boss_life_->set_visible(false);
    add_controls();
    hear(BEID_WAVE_TIME, 0, 1, {});
    hear(BEID_CASTLE1, 1, 100, {});
}

void BattleShow::add_controls() {
    struct Floor : Node {
        void draw(Canvas& canvas) override {
            canvas.fill({-screen().dw / 2, 0, screen().whole().w, kFloor}, Color::hex(0x1d1636));
            canvas.fill({-screen().dw / 2, kFloor - 4, screen().whole().w, 4}, Color::hex(0xe0a93e));
        }
    };
    add(make_node<Floor>(), 5700);
    const auto button = [this](float x, const char* picture, const char* title, auto act) {
        Button& made = add(make_node<Button>(picture, title), 9000);
        made.set_anchor({0.5f, 0.5f});
        made.set_position({x, kFloor / 2});
        made.on_click([this, &made, act] {
            if (BattleWorld* battle = world()) act(*battle, made);
        });
    };
    button(160, "kit/button_blue.png", "自动", [](BattleWorld& battle, Button& made) {
        battle.set_auto_mode(!battle.is_auto_mode());
        made.set_title(battle.is_auto_mode() ? "自动" : "手动");
    });
    button(420, "kit/button_blue.png", "×1", [this](BattleWorld& battle, Button& made) {
        fast_ = !fast_;
        battle.set_fast_mode(fast_ ? 2 : 1);
        made.set_title(fast_ ? "×2" : "×1");
    });
    button(910, "kit/button_orange.png", "暂停", [this](BattleWorld& battle, Button& made) {
        paused_ = !paused_;
        battle.pause_battle_world(paused_);
        made.set_title(paused_ ? "继续" : "暂停");
    });
}

BattleShow::Bar& BattleShow::add_bar(Vec2 place, Size size, const char* fill, Label*& text) {
    Bar& bar = add(make_node<Bar>(), 9000);
    bar.ground = find_picture("kit/bar.png");
    bar.fill = find_picture(fill);
    bar.set_anchor({0.5f, 0.5f});
    bar.set_size(size);
    bar.set_position(place);
    text = &bar.add(make_node<Label>("", TextStyle{.size = size.h * 0.56f, .outline = 4, .bold = true}));
    text->set_anchor({0.5f, 0.5f});
    text->set_position({size.w / 2, size.h / 2});
    return bar;
}

void BattleShow::Bar::draw(Canvas& canvas) {
    canvas.picture(ground, {0, 0, size().w, size().h});
    const float width = (size().w - 16) * std::clamp(share, 0.f, 1.f);
    if (width > 24) canvas.picture(fill, {8, 8, width, size().h - 16});
}

BattleObj* BattleShow::put(const BattleTeam::Member& member, Vec2 place, int z) {
    BattleObj* object = world()->create_battle_obj(true, member.unit);
    if (!object) return nullptr;
    object->add_temp_prop(PROP_CrrLvl, member.level);
    object->add_temp_prop(PROP_Color, member.grade);
    object->change_flag(member.unit != UNIT_CASTLE, BOF_GOD);
    object->enable_guaj_attack(true);
    object->set_face_dir({0, 1});
    object->initPosition(place);
    object->setLocalZOrder(z);
    return object;
}

void BattleShow::place_heroes(const BattleTeam& team) {
    for (size_t i = 0; i < team.heroes.size() && i < MAX_GUARD; ++i) {
        const Vec2 place{110 + 172.f * static_cast<float>(i), kWall - 116};
        BattleObj* hero = put(team.heroes[i], place, HERO_Z_ORDER);
        if (!hero) continue;
        hero->set_place_slot(static_cast<int32_t>(i) + 1);
        hero->setMoveOffset({0, 76});  // it fights from the battlements
        hero->apply_obj_init(OBJ_ST_IDLE);
        Widget& slot = add(make_node<Widget>());
        slot.set_size({160, 200});
        slot.set_position(place - Vec2{80, 30});
        slot.on_click([this, id = hero->get_obj_id()] {
            if (BattleWorld* battle = world()) battle->release_active_skill(id);
        });
    }
}

void BattleShow::place_team(const BattleTeam& team) {
    world()->enable_dynamic_atr(true);
    place_heroes(team);
    std::vector<BattleObj*> others{put({UNIT_CASTLE, team.castle_level}, {540, kWall}, 0)};
    for (int32_t i = 0; i < team.archers; ++i) {
        const auto column = static_cast<float>(i % 10), row = static_cast<float>(i / 10);
        const Vec2 place{62 + 101 * column + 50 * row, kWall - 250 - 76 * row};
        others.push_back(put({UNIT_ARCHER, team.archer_level}, place, HERO_Z_ORDER + 1 + i));
        if (others.back()) others.back()->setMoveOffset({0, 130});
    }
    for (size_t i = 0; i < team.buildings.size() && i < MAX_BUILD; ++i) {
        const Vec2 place{196 + 688.f * static_cast<float>(i % 2) + (i < 2 ? 0 : i % 2 ? -172.f : 172.f), kWall + 50};
        others.push_back(put(team.buildings[i], place, cal_z_by(place.y)));
    }
    for (BattleObj* object : others) {
        if (object) object->apply_obj_init(OBJ_ST_IDLE);
    }
}

void BattleShow::prepare(double player_power) {
    const MainBatCsv* row = stage_ > 0 ? get_bat_main_data(stage_) : get_bat_view_data();
    const CopyBatCsv* copy = row ? row->get_main_copy(stage_) : nullptr;
    if (!copy) return;
    BattleWorld& battle = *world();
    battle.attach_event_call([this](int32_t event, double first, double second, const std::string& text) {
        hear(event, first, second, text);
    });
    battle.prepaire_battle_world("battle/");
    battle.set_atr_rule(ART_MAIN);
    battle.set_cur_guanka(stage_);
    battle.add_world_prop(PRW_PLY_PWR, player_power);
    if (boss_.empty()) {
        battle.push_wave_ctrl(copy->mCpyDiff, copy->mMonsterNum, copy->get_monster_wave("main/"));
    } else {
        battle.set_challenge_mode(true);
        battle.load_boss_config("tables/" + boss_ + ".csv", 1, 0);
        battle.load_behv_config("tables/" + boss_ + "_acts.csv");
    }
    battle.prepaire_battle_end();
    battle.set_bat_delay(1);
}

void BattleShow::start() {
    BattleWorld* battle = world();
    if (!battle) return;
    battle->start_battle_world();
    for (const TimedEntry& late : entries_) {
        after(late.seconds, [this, entry = late.entry] {
            if (BattleWorld* fought = world()) fought->enter_army(entry);
        });
    }
}

void BattleShow::hear(int32_t event, double first, double second, const std::string& text) {
    BattleWorld& battle = *world();
    if (event == BEID_WAVE_TIME) {
        show_progress(first / std::max(second, 1.0));
    } else if (event == BEID_START_TIME) {
        hear(BEID_CASTLE1, 1, 100, {});  // its heroes have strengthened the wall
    } else if (event == BEID_CASTLE1) {
        life_->share = static_cast<float>(second / 100);
        show_damage(second);
        const BattleObj* castle = battle.get_castle_obj();
        const double most = castle ? castle->get_obj_prop(PROP_MaxHP) : 0;
        const auto number = [](double value) { return get_num_show(std::round(value), {.comma = true}); };
        life_text_->set_text("城墙 " + number(most * second / 100) + " / " + number(most));
    } else if (event == BEID_BOSS_INF) {
        show_boss(second);
    } else if (event == BEID_WAVE_TIPS) {
        const auto pieces = string_split(text, '|');
        if (pieces.size() > 1) say(std::string(pieces[1]), size().h - 250);
    } else if (event == BEID_BAT_FINISH && second < 2) {
        say(second == 1 ? "守住了！" : "城墙倒了……", size().h * 0.6f);
    }
}

void BattleShow::show_progress(double share) {
    const Battle& battle = world()->sim();
    const bool rounds = !boss_.empty();  // against the clock
    progress_->share = static_cast<float>(rounds ? 1 - battle.seconds() / battle.setup.clock : share);
    const std::string waves =
        std::to_string(std::max(battle.waves.wave(), 1)) + "/" + std::to_string(battle.waves.waves());
    progress_text_->set_text(rounds ? "第 " + std::to_string(battle.boss.round()) + " 轮"
                                    : title_ + " · " + waves + " 波");
}

void BattleShow::show_boss(double percent) {
    boss_life_->set_visible(percent > 0);
    boss_life_->share = static_cast<float>(percent / 100);
    const BattleField& field = world()->sim().field;
    const auto boss = std::ranges::find_if(
        field.fighters, [](const Fighter& fighter) { return fighter.fights() && fighter.has(BOF_BOSS); });
    const JXUnitDT* row = boss == field.fighters.end() ? nullptr : get_unit_data(field.plan(*boss).unit);
    if (row) boss_text_->set_text(row->get_unit_name());
}

/// From one stage to the next the same fire only grows, so what burns already doesn't go out.
void BattleShow::show_damage(double percent) {
    const CsvEffCastle* look = get_eff_castle(percent);
    if (!look || look->mAtlNm.empty()) {
        if (damage_) damage_->remove();
        return;
    }
    if (!damage_) damage_ = &add(make_skeleton("atlres/uiskle/" + look->mAtlNm), MAX_Z_ORDER);  // behind the heroes
    damage_->set_position({540, kWall - 40});
    if (damage_->playing() != look->mAnima) damage_->setAnimation(0, look->mAnima, true);
}

void BattleShow::say(const std::string& text, float y) {
    struct Band : Node {
        void draw(Canvas& canvas) override {
            draw_band(canvas, light, {-screen().whole().w / 2, 0}, {screen().whole().w / 2, 0}, 230,
                      Color::hex(0x3a0810));
        }
        Picture light = battle_picture("light");
    };
    if (Node* old = child("words")) old->remove();
    Band& band = add(make_node<Band>(), 9500);
    band.set_name("words");
    band.set_position({540, y});
    const TextStyle style{
        .size = 56, .color = Color::hex(0xffe08a), .outline = 6, .outline_color = Color::hex(0x2a0c08), .bold = true};
    band.add(make_node<Label>(text, style)).set_anchor({0.5f, 0.5f});
    band.set_scale(Vec2{1, 0});
    band.run(sequence({ease_back_out(scale_to(0.25, 1)), wait(1.8), scale_to(0.15, Vec2{1, 0}), remove_self()}));
}

void BattleShow::onCleanup() {
    if (BattleWorld* battle = world()) battle->destroy_battle_world();
}
