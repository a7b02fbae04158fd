#include "relic_run/screen/room_battle.h"

#include "battle/course/entry.h"
#include "battle/world/object.h"
#include "battle/world/world.h"
#include "tables/property.h"

namespace {

double life_left(const BattleObj* fighter) {
    const double most = fighter ? fighter->get_obj_attr(PROP_MaxHP) : 0;
    return most > 0 ? std::clamp(fighter->get_obj_attr(PROP_CrrHP) / most, 0.0, 1.0) : 0;
}

}  // namespace

RoomBattle::RoomBattle(RoomAt at) : at_(at), run_(relic_run()) {}

bool RoomBattle::start(std::function<void()> back) {
    const JYFieldCsv* field = run_.progress().field_at(at_);
    if (!field) return false;
    QvBatArg battle{.mCopyID = field->get_field_cpy_id(),
                    .mStageID = at_.floor,
                    .mBatSysID = BAT_KND_YJ,
                    .mBatMode = BMODE_CPYP,
                    .mAtrCoef = run_.levels().get_yij_coef() * field->get_field_diff(),
                    .mbVieawT = false,
                    .mLvMoreH = run_.levels().mAddLvH};
    battle.mbColors = true;
    battle.mBatName = battle.mBatDesc = get_game_text(3013, "异界遗迹");
    battle.mStarArg = QvBatYJiStartMsgArg{run_.get_yj_map_id(), at_.floor, at_.room};
    battle.make_over_arg = [this, life = host_life()](const BattleTally&) -> BattleOverArg {
        if (life.expired()) return QvBatYJiOverMsgArg{};
        const RoomAt last = run_.progress().get_last_room().value_or(RoomAt{});
        return QvBatYJiOverMsgArg{run_.get_yj_map_id(), last.floor, last.room,
                                  static_cast<int32_t>(run_.castle().get_castle_server_hp())};
    };
    const auto end = [this, back = std::move(back)](BattleOutcome result, auto&&...) { back(), on_battle_end(result); };
    return run_pvp_copy(std::move(battle), this, end, "cny/");
}

void RoomBattle::apply_castle_props(BattleWorld& world) {
    BattleObj* fighter = world.get_castle_obj(true);
    if (!fighter) return;
    const RunCastle& castle = run_.castle();
    fighter->add_temp_prop(PROP_CrrLvl, castle.level());
    fighter->add_temp_prop(PROP_Color, run_.levels().mGrades);
    fighter->add_temp_prop(PROP_MaxHP, castle.get_castle_max_hp());
    fighter->add_temp_prop(PROP_HpPer, castle.share());
    fighter->add_temp_prop(PROP_Armor, castle.get_castle_defense());
    fighter->add_temp_prop(PROP_Attack, castle.get_castle_attack());
    for (const QvYJCardCFG* card : run_.pool().get_props_used()) fighter->apply_triger_of(card->get_card_para());
}

std::optional<std::vector<const QvBagHERO*>> RoomBattle::on_pvp_editor_units(int32_t kind) {
    std::vector<const QvBagHERO*> units;
    for (const QvYJCardCFG* card : run_.pool().fit_for_battle(kind)) {
        if (const QvBagHERO* unit = on_pvp_get_unit(card->mCardID)) units.push_back(unit);
    }
    return units;
}

const QvBagHERO* RoomBattle::on_pvp_get_unit(int64_t unit) {
    const QvYJCardCFG* card = run_.pool().get_yij_card(unit);
    if (!card || !card->is_real_logic()) return nullptr;
    if (const auto known = units_.find(unit); known != units_.end()) return &known->second;
    std::optional<QvBagHERO> made = card->build_bag_hero(run_.levels().mAddLvH);
    return made ? &units_.emplace(unit, std::move(*made)).first->second : nullptr;
}

/// Whoever has no card, or one that is out of play, counts as fallen: an old formation may still name him.
std::optional<double> RoomBattle::get_per_hp(int64_t unit) {
    const QvYJCardCFG* card = run_.pool().get_yij_card(unit);
    return card && card->can_join_battle() ? card->mPerHP : 0;
}

void RoomBattle::on_pvp_battle_finish(BattleOutcome result, PlacementScene& scene) {
    const BattleWorld* world = scene.get_cpp_world();
    if (!world) return;
    mOutInf.clear();
    for (const BattleMember& hero : scene.get_bat_mbrs(OBJT_HERO)) {
        if (!hero.mCppIDs.empty())
            mOutInf.push_back({hero.mDbID, life_left(world->get_battle_obj(hero.mCppIDs.front()))});
    }
    if (result == BATTLE_RESULT_ERR) return;
    const double share = life_left(world->get_castle_obj(true));
    run_.set_castle_share(share);
    if (is_of_this_run()) relic_run().set_castle_share(share);
}

void RoomBattle::on_battle_end(BattleOutcome result) {
    if (!is_of_this_run() || result == BATTLE_RESULT_ERR) return;
    relic_run().save_out_hero_hp(mOutInf);
    if (result == BATTLE_RESULT_WIN) events().raise(EVN_CNY_WIN, at_);
}
