#include "castle/next_steps.h"
#include "castle/pages.h"
#include "common/hub/game_world.h"
#include "common/hub/red_rule.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/castle/ids.h"
#include "tables/castle/rune_limits.h"
#include "tables/rune_rules.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

int32_t unit_of(int64_t key) { return static_cast<int32_t>(key); }

RedKeys units_of_kind(int32_t kind) {
    RedKeys keys;
    for (const JXUnitDT* unit : get_unit_kind_data(kind)) keys.push_back(unit->mUnitID);
    return keys;
}

/// A point can be spent on one of the building's talents.
bool can_raise_talent(int64_t key) {
    const QvBagHERO* building = get_battle_bag().get_bag_hero(unit_of(key));
    if (!building || get_battle_bag().mAchievePoint <= 0) return false;
    JXTchTree tree(unit_of(key));
    for (const auto& [talent, points] : building->mTechInfoList) tree.set_tech_points(talent, points);
    bool any = false;
    tree.draw_tech_tree([&](int32_t, int32_t, const JXTchOBJ* talent) {
        any |= talent && !tree.is_points_full(*talent) && tree.add_point_enable(*talent);
    });
    return any;
}

RedKeys all_buildings() {
    RedKeys keys;
    for (const JXBuildCsv& building : get_all_building_cfg()) keys.push_back(building.mBuildID);
    return keys;
}

bool is_owned(int64_t key) { return own_level_of(unit_of(key)) > 0; }
bool can_unlock_or_raise(int64_t key) { return next_step_of(unit_of(key)).ready(); }
bool can_raise(int64_t key) { return is_owned(key) && can_unlock_or_raise(key); }

/// More command can be bought at any level, but is only pointed out once the leader has reached his cap.
bool update_lead_cmd_red_state(int64_t key) {
    const int32_t leader = unit_of(key), command = own_command_of(leader);
    const TrainingCsvLeadCmd* row = get_lead_cmd_data(command);
    return is_owned(key) && row && own_level_of(leader) >= row->mMaxLv && command_step(leader, command).ready();
}

bool can_raise_castle() {
    const int32_t level = get_battle_bag().get_castle_level();
    return level > 0 && castle_stage_step(level).ready();
}

bool can_raise_archers() {
    const QvBagHERO* archers = get_battle_bag().get_unit_by_kind(OBJT_ARCHER);
    return archers && archer_step(archers->mHeroLv).ready();
}

bool can_forge_first_grade() {
    for (int32_t kind = 1; kind <= kRuneSlots; ++kind) {
        const RuneCsvMake* recipe = get_rune_make_data(kind, 1);
        if (recipe && get_battle_bag().get_main_cur_wave() > recipe->mBuildCondition && forgeable_runes(*recipe) > 0) {
            return true;
        }
    }
    return false;
}

void add_training_reds() {
    add_red_rule({.id = RID_TRAIN_306005, .lit = can_raise_archers});
    add_red_rule({.id = RID_TRAIN_306006, .keys = [] { return units_of_kind(OBJT_YJUN); }, .lit = can_raise});
    add_red_rule({.id = RID_TRAIN_306007, .keys = [] { return units_of_kind(OBJT_LEAD); }, .lit = can_raise});
    add_red_rule({.id = RID_TRAIN_306009, .keys_of = RID_TRAIN_306007, .lit = can_unlock_or_raise});
    add_red_rule({.id = RID_TRAIN_306010, .keys_of = RID_TRAIN_306007, .lit = update_lead_cmd_red_state});
}

void add_institute_reds() {
    add_red_rule({.id = RID_BUILD_309005, .lit = can_raise_castle});
    add_red_rule({.id = RID_BUILD_309006, .keys = all_buildings, .lit = can_raise});
    add_red_rule({.id = RID_BUILD_309007, .keys_of = RID_BUILD_309006, .lit = can_raise});
    add_red_rule({.id = RID_BUILD_309008, .keys_of = RID_BUILD_309006, .lit = can_raise});
    add_red_rule({.id = RID_BUILD_309009, .keys_of = RID_BUILD_309006, .lit = can_raise_talent});
    add_red_rule({.id = RID_BUILD_309010, .keys_of = RID_BUILD_309006});
    add_red_rule({.id = RID_BUILD_309011, .lit = can_forge_first_grade});
}

/// Those above them are asked when these change.
const std::vector<int32_t> kLowestReds = {RID_TRAIN_306005, RID_TRAIN_306006, RID_TRAIN_306009, RID_TRAIN_306010,
                                          RID_BUILD_309005, RID_BUILD_309008, RID_BUILD_309009, RID_BUILD_309011};

template <class... Replies>
void refresh_after(Node& node) {
    (on_message(node, [](const Replies&) { std::ranges::for_each(kLowestReds, add_dirty_red); }), ...);
}

}  // namespace

void add_castle_reds() {
    add_training_reds();
    add_institute_reds();
    // Each level is a limit of some other, and all are paid from the same bag.
    refresh_reds_on(BAG_UPDATE, kLowestReds);
    refresh_reds_on(MAIN_STATE_UPDATE, {RID_BUILD_309011});
    refresh_reds_on(HERO_DATA_EVENT, {RID_BUILD_309005});  // the temple's level follows the heroes
    refresh_reds_on(EVN_REF_CAST, {RID_BUILD_309005});
    on_game_world([](BaseNode& castle) {
        refresh_after<JexGetCastleMsgAck, JexCastleUpMsgAck, JexBuildUpMsgAck, JexGetTrainingEntityMsgAck,
                      JexTrainingOpMsgAck, JexGetHeroTempleMsgAck, JexHeroInfoChangeAck>(castle);
    });
}
