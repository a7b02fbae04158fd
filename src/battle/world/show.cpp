#include "battle/world/show.h"

#include <cmath>

#include "base/numbers.h"
#include "base/text.h"
#include "engine/action.h"
#include "engine/canvas.h"
#include "tables/battle_copy.h"
#include "tables/enemy_team.h"
#include "tables/growth.h"

namespace {

constexpr float kWall = 530;  // where the castle is attacked

/// One picture that stays where it is.
struct Still : Node {
    explicit Still(const std::string& name) : picture(find_picture(name)) { set_size(picture.size); }
    void draw(Canvas& canvas) override { canvas.picture(picture, {0, 0, size().w, size().h}); }
    Picture picture;
};

Node& add_still(Node& to, const std::string& name, Vec2 place, Vec2 anchor, int z) {
    Node& still = to.add(make_node<Still>(name), z);
    still.set_anchor(anchor);
    still.set_position(place);
    return still;
}

}  // namespace

BattleShow::BattleShow(std::string world, int32_t stage, const BattleTeam& team, double player_power, float height)
    : world_(std::move(world)), stage_(stage) {
    set_size({kDesignSize.w, height});
    const MainBatCsv* row = stage > 0 ? get_bat_main_data(stage) : get_bat_view_data();
    const CopyBatCsv* copy = row ? row->get_main_copy(stage) : nullptr;
    const ScnBatCsv* scene = copy ? copy->get_data_scene() : nullptr;
    add_still(*this, scene ? scene->get_scn_bkg() : ScnBatCsv{}.get_scn_bkg(), {540, 0}, {0.5f, 0}, 10);
    add_still(*this, "battle/wall.png", {540, kWall + 30}, {0.5f, 1}, 5450);

    add_land();

    BattleWorld& battle = *CreateBattleWorld(stage > 0 ? BAT_KND_MAIN : BAT_KND_AUTO, world_);
    battle.attach_battle_scene(this);
    battle.set_castleY(true, kWall);
    battle.set_moveY(true, kWall);
    battle.set_castleY(false, height - 260);
    battle.set_moveY(false, height - 160);
    place_team(team);
    prepare(stage, player_power);

    title_ = stage > 0 ? "第 " + std::to_string(stage) + " 关" : "放置战斗";
    progress_ = &add_bar({540, height - 70}, {560, 52}, "kit/bar_orange.png", progress_text_);
    life_ = &add_bar({540, kWall - 290}, {760, 46}, "kit/bar_green.png", life_text_);
    add_controls();
    hear(BEID_WAVE_TIME, 0, 1, {});
    hear(BEID_CASTLE1, 1, 100, {});
}

/// Trees and stones at the sides, others in each stage.
void BattleShow::add_land() {
    Random random(static_cast<uint64_t>(stage_));
    for (int i = 0; i < 7; ++i) {
        const Vec2 place{(i % 2 ? 990.f : 70.f) + static_cast<float>(random.between(-40, 40)), 760 + 150.f * static_cast<float>(i) + static_cast<float>(random.between(-40, 40))};
        const std::string what = random.between(0, 3) ? "battle/tree" + std::to_string(stage_ / 10 % 6 + 1) : "battle/stone" + std::to_string(random.between(1, 3));
        add_still(*this, what + ".png", place, {0.5f, 0.05f}, static_cast<int>(5500 - place.y));
    }
}

void BattleShow::add_controls() {
    struct Floor : Node {
        void draw(Canvas& canvas) override { canvas.fill({0, 0, size().w, size().h}, Color::hex(0x1d1636)); }
    };
    add(make_node<Floor>(), 5700).set_size({kDesignSize.w, 190});
    const auto button = [this](float x, const char* picture, const char* title, auto act) {
        Button& made = add(make_node<Button>(picture, title), 9000);
        made.set_anchor({0.5f, 0.5f});
        made.set_position({x, 96});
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

void BattleShow::place_team(const BattleTeam& team) {
    BattleWorld& battle = *world();
    const auto put = [&](const BattleTeam::Member& member, Vec2 place, int32_t wall) -> BattleObj* {
        BattleObj* object = battle.create_battle_obj(true, member.unit);
        if (!object) return nullptr;
        object->add_temp_prop(PROP_CrrLvl, member.level);
        object->add_temp_prop(PROP_Color, member.grade);
        if (wall > 0) {
            object->change_flag(true, BOF_GOD);
            object->set_place_slot(wall);
            object->setLocalZOrder(5600 - wall / 20);
        }
        object->set_face_dir({0, 1});
        object->initPosition(place);
        return object;
    };
    if (BattleObj* castle = put({.unit = CASTLE_UNIT}, {540, kWall}, 0)) {
        castle->add_temp_prop(PROP_MaxHP, static_cast<double>(get_castle_life_value(team.castle_level)));
        castle->add_temp_prop(PROP_Armor, static_cast<double>(get_castle_defense_Value(team.castle_level)));
        castle->apply_obj_init(OBJ_ST_IDLE);
    }
    for (size_t i = 0; i < team.heroes.size() && i < MAX_GUARD; ++i) {
        BattleObj* hero = put(team.heroes[i], {110 + 172.f * static_cast<float>(i), kWall - 40}, static_cast<int32_t>(i) + 1);
        if (hero) hero->apply_obj_init(OBJ_ST_IDLE);
    }
    for (int32_t i = 0; i < team.archers; ++i) {
        BattleObj* archer = put({.unit = ARCHER_UNIT}, {84 + 101.f * static_cast<float>(i % 10), kWall - 150 - 90.f * static_cast<float>(i / 10)}, 20 + i);
        if (!archer) break;
        archer->add_temp_prop(PROP_Attack, static_cast<double>(get_archer_att_value(team.archer_level)));
        archer->apply_obj_init(OBJ_ST_IDLE);
    }
}

void BattleShow::prepare(int32_t stage, double player_power) {
    const MainBatCsv* row = stage > 0 ? get_bat_main_data(stage) : get_bat_view_data();
    const CopyBatCsv* copy = row ? row->get_main_copy(stage) : nullptr;
    if (!copy) return;
    BattleWorld& battle = *world();
    battle.attach_event_call([this](int32_t event, double first, double second, const std::string& text) { hear(event, first, second, text); });
    battle.prepaire_battle_world("battle/");
    battle.set_world_prop_coef(row->get_prop_coef(stage, player_power).mRndDif);
    battle.push_wave_ctrl(copy->mCpyDiff, copy->mMonsterNum, copy->get_monster_wave(stage > 0 ? "main/" : ""));
    battle.prepaire_battle_end();
    battle.set_bat_delay(1);
}

void BattleShow::start() {
    if (BattleWorld* battle = world()) battle->start_battle_world();
}

void BattleShow::hear(int32_t event, double first, double second, const std::string& text) {
    BattleWorld& battle = *world();
    if (event == BEID_WAVE_TIME) {
        progress_->share = static_cast<float>(first / std::max(second, 1.0));
        progress_text_->set_text(title_ + " · " + std::to_string(battle.sim().waves.wave()) + "/" + std::to_string(battle.get_max_wave()) + " 波");
    } else if (event == BEID_START_TIME) {
        hear(BEID_CASTLE1, 1, 100, {});  // its heroes have strengthened the wall
    } else if (event == BEID_CASTLE1) {
        life_->share = static_cast<float>(second / 100);
        const BattleObj* castle = battle.get_castle_obj();
        const double most = castle ? castle->get_obj_prop(PROP_MaxHP) : 0;
        const auto number = [](double value) { return get_num_show(std::round(value), {.comma = true}); };
        life_text_->set_text("城墙 " + number(most * second / 100) + " / " + number(most));
    } else if (event == BEID_WAVE_TIPS) {
        const auto pieces = string_split(text, '|');
        if (pieces.size() > 1) say(std::string(pieces[1]));
    } else if (event == BEID_BAT_FINISH && second < 2) {
        say(second == 1 ? "守住了！" : "城墙倒了……");
    }
}

void BattleShow::say(const std::string& text) {
    Label& words = add(make_node<Label>(text, TextStyle{.size = 64, .color = Color::hex(0xffe08a), .outline = 8, .outline_color = Color::hex(0x4a1a08), .bold = true}), 9500);
    words.set_anchor({0.5f, 0.5f});
    words.set_position({540, size().h * 0.62f});
    words.set_scale(0.4f);
    words.run(sequence({ease_back_out(scale_to(0.3, 1)), wait(1.4), fade_to(0.4, 0), remove_self()}));
}

void BattleShow::onCleanup() {
    if (BattleWorld* battle = world()) battle->destroy_battle_world();
}
