#include "battle/placement/sides.h"

#include "app/shared_values.h"
#include "base/log.h"
#include "battle/course/opponent.h"
#include "battle/course/posts.h"
#include "battle/world/borns.h"
#include "battle/world/world.h"
#include "device/settings.h"
#include "engine/label.h"
#include "tables/bare_power.h"
#include "tables/castle_stage.h"
#include "tables/formation.h"
#include "tables/growth.h"
#include "tables/hero_grade.h"
#include "tables/race_job.h"

const TeamKind kPlacedKinds[4] = {{TEAM_TYPE_HERO, OBJT_HERO},
                                  {TEAM_TYPE_LEAD, OBJT_LEAD},
                                  {TEAM_TYPE_EXFORCE, OBJT_YJUN},
                                  {TEAM_TYPE_BUILD, OBJT_BUILD}};

namespace {

constexpr int32_t kFirstBuildingPost = 10, kFirstArcherPost = 20;  // their numbers on the wall

/// Where the soldiers of an army stand, from its middle.
std::vector<Vec2> load_default_army_born(int32_t army) {
    const QvformCsv* form = get_qvform_of(MY_DEF_FORM);
    const auto born = create_born_data("yzj/" + (form && !form->mformatA.empty() ? form->mformatA.front() : "my11"));
    std::vector<Vec2> places;
    for (int32_t i = 1; born && i <= std::min(born->get_born_count(), get_army_counts(army)); ++i)
        places.push_back(born->get_born_point(i) - born->get_born_center());
    return places;
}

const char* word_for_lost(int32_t kind, bool own) {
    switch (kind) {
        case OBJT_LEAD: return "lostPvPLead = ";
        case OBJT_YJUN: return own ? "lostPvArmY = " : "lostPkArmY = ";
        case OBJT_BUILD: return "lostPvPBuild = ";
        default: return "lostPvPHero = ";
    }
}

float behind_wall(const PlacementGround& ground, bool own, float way) {
    return ground.castle_y(own) + (own ? -way : way);
}

void post_archer(BattleObj& archer, const PlacementGround& ground, bool own, int32_t number) {
    const Vec2 place = ground.archer_place(own, number);
    archer.change_flag(true, BOF_RELIFE);
    archer.change_flag(true, BOF_NO_FND);
    archer.lock_face_dir(own ? FACE_TO_FF : FACE_TO_BB);
    archer.show_bars(false);
    archer.setLocalZOrder((own ? HERO_Z_ORDER : cal_scn_z_by(place.y)) + number + 1);  // the near wall lies high
    stand_on_wall(archer, place, behind_wall(ground, own, number < 10 ? 60 : 120), kFirstArcherPost + number);
}

bool archers_are_on() { return LCGetUserCfgBool("ArchOn", true); }

void load_top_archer(const QvPlayerTeam& opponent, BattleWorld& world, const PlacementGround& ground) {
    const int32_t level = opponent.mArchLv;
    if (level < 1 || !archers_are_on()) return;
    QvBagHERO unit(UNIT_ARCHER, UNIT_ARCHER, false);
    unit.init_other_from_net(level);
    const std::string dress = get_archer_res(std::min<int32_t>((level - 1) / MAX_ARCHER + 1, MAX_DRESS));
    for (int32_t i = 0; i < std::min<int32_t>(level, MAX_ARCHER); ++i) {
        BattleObj* archer = make_battle_unit(world, unit, {.own = false, .source = &opponent, .dress = dress});
        if (!archer) return;
        archer->add_temp_prop(PROP_MaxHP, static_cast<double>(get_archer_hp_value(level)));
        archer->add_temp_prop(PROP_Attack, static_cast<double>(get_archer_att_value(level)));
        post_archer(*archer, ground, false, i);
    }
}

void load_top_castle(int32_t level, BattleWorld& world, const PlacementGround& ground) {
    BattleObj* castle = level > 0 ? world.create_battle_obj(false, UNIT_CASTLE) : nullptr;
    if (!castle) return;
    castle->set_face_dir({0, 1});
    castle->initPosition({kDesignSize.w / 2, ground.castle_y(false)});
    apply_castle_props(*castle, level, bare_unit_power(level, OBJT_TOWER, UNIT_CASTLE));
    castle->apply_obj_init(OBJ_ST_IDLE);
}

/// The first of its objects; none where the member stays out.
BattleObj* add_pk_logic_obj(int32_t kind, const QvTeamMbr& member, const QvPlayerTeam& opponent, BattleWorld& world,
                            const PlacementGround& ground) {
    const QvBagHERO* unit = opponent.get_player_hero(member.mDbID);
    const bool has_room = kind == OBJT_BUILD ? member.mSlot >= 1 && member.mSlot <= MAX_BUILD
                                             : ground.holds(*member.mPosX, *member.mPosY);
    if (!unit || !unit->is_unit_kind(kind) || !has_room) return nullptr;
    const UnitFigures figures = make_unit_figures(world, *unit, {.own = false, .source = &opponent});
    if (figures.objects.empty()) return nullptr;
    BattleObj& first = *figures.objects.front().get();
    if (kind == OBJT_BUILD) {
        first.setCallOffset({0, -130});
        stand_on_slot(first, ground, false, member.mSlot);
        return &first;
    }

    const Vec2 place = ground.xy_trans_to_top({static_cast<float>(*member.mPosX), static_cast<float>(*member.mPosY)});
    if (kind == OBJT_HERO) first.add_temp_prop(PROP_CrrLvl, unit->get_base_level());
    for (size_t i = 0; i < figures.objects.size(); ++i) {
        const Vec2 offset = figures.offsets[i];
        figures.objects[i]->initPosition(place +
                                         (kind == OBJT_YJUN ? offset + Vec2{0, 30} : Vec2{offset.x, -offset.y}));
        figures.objects[i]->apply_obj_init(OBJ_ST_IDLE);
    }
    if (kind == OBJT_HERO) add_race_color(*unit, first);
    return &first;
}

}  // namespace

int32_t get_pvp_member_max(int32_t kind) {
    switch (kind) {
        case OBJT_HERO: return MAX_GUARD;
        case OBJT_LEAD: return 1;
        case OBJT_YJUN: return MAX_ARMY;
        case OBJT_BUILD: return MAX_BUILD;
        default: return 0;
    }
}

UnitFigures make_unit_figures(BattleWorld& world, const QvBagHERO& unit, Recipe recipe) {
    const int32_t kind = unit.get_unit_kind();
    recipe.lost = word_for_lost(kind, recipe.own);
    UnitFigures figures;
    figures.offsets = kind == OBJT_YJUN ? load_default_army_born(unit.get_cfg_id())
                                        : std::vector{kind == OBJT_BUILD ? Vec2{} : PlacementGround::kFeet};
    while (figures.objects.size() < figures.offsets.size()) {
        BattleObj* object = make_battle_unit(world, unit, recipe);
        if (!object) {
            dismiss(figures.objects, &world);
            return {};
        }
        if (kind != OBJT_BUILD) object->change_flag(true, BOF_RELIFE);
        figures.objects.emplace_back(object);
    }
    return figures;
}

void stand_on_slot(BattleObj& building, const PlacementGround& ground, bool own, int32_t slot) {
    building.setLocalZOrder(MAX_Z_ORDER + 300);
    building.show_bars(false);
    stand_on_wall(building, ground.build_place(own, slot), behind_wall(ground, own, 20), kFirstBuildingPost + slot);
}

void add_race_color(const QvBagHERO& hero, BattleObj& object, float raise) {
    constexpr const char* kFrames[] = {"lv", "lv", "lv", "lan", "zi", "cheng", "hong", "cai"};  // by GCO_*
    const JXUnitDT* row = hero.get_hero_cfg();
    const HeroGrade* grade = hero.get_hero_grade_cfg();
    const auto colour = static_cast<size_t>(grade ? grade->mGradeColor : 0);
    const std::string frame = std::string("batres/bian_") + kFrames[colour < std::size(kFrames) ? colour : 0] + ".png";
    constexpr float kOverFeet = 26;  // his own: lower, it would cover the head of who stands before him
    Node* badge =
        object.add_color_help(row ? row->get_race_res() : "icons/icnrace/race0.png", frame, raise + kOverFeet);
    if (!badge) return;
    const TextStyle style{.size = 24, .outline = 2, .bold = true};
    Label& level = badge->add(make_node<Label>(std::to_string(hero.get_pvp_level()), style), 950);
    level.set_anchor({0.5f, 0.5f});
    level.set_position({badge->size().w / 2 + 15, badge->size().h / 2 + 2});
}

std::vector<Weak<BattleObj>> load_my_archer(BattleWorld& world, const PlacementGround& ground) {
    std::vector<Weak<BattleObj>> objects;
    if (!archers_are_on()) return objects;
    for (BattleObj* archer : make_own_archers(world)) {
        post_archer(*archer, ground, true, static_cast<int32_t>(objects.size()));
        objects.emplace_back(archer);
    }
    return objects;
}

LoadedOpponent load_target_pvp_team(const QvPlayerTeam& opponent, int32_t battle_kind, BattleWorld& world,
                                    const PlacementGround& ground) {
    LoadedOpponent loaded;
    load_top_archer(opponent, world, ground);
    load_top_castle(opponent.mCastleLv, world, ground);
    world.set_team_atrs(false, {});
    const QvBatTeam* team = opponent.get_player_team(TEAM_FOR_DEFEN, battle_kind);
    if (!team) return loaded;
    for (const auto& [group, kind] : kPlacedKinds) {
        int32_t room = get_pvp_member_max(kind);
        for (const auto& [slot, member] : *team->get_team_members(group)) {
            if (!member.mPosX || !member.mPosY) return loaded;
            BattleObj* object = room > 0 ? add_pk_logic_obj(kind, member, opponent, world, ground) : nullptr;
            if (!object) log_line("Placement", {{"Uid", opponent.mPlyID}, {"Unit", member.mCfgID}}, "left out");
            room -= object != nullptr;
            if (object && kind == OBJT_HERO) loaded.heroes.emplace_back(object);
        }
    }
    const auto his = [&](int64_t unit) { return opponent.get_player_hero(unit); };
    loaded.bonus = push_team_expend_atrs(false, team->mHero, world, his);
    return loaded;
}
