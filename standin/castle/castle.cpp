// The castle and its buildings.

#include "protocol/building.h"
#include "standin/battle/opponents.h"
#include "standin/castle/steps.h"
#include "standin/deeds.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/castle/ids.h"
#include "tables/constant.h"

void answer_training(StandIn& servers);
void answer_runes(StandIn& servers);

namespace {

/// All of the building's, also those without a point.
std::string talents_text(Account& account, int32_t building) {
    std::string text;
    JXTchTree(building).draw_tech_tree([&](int32_t, int32_t, const JXTchOBJ* tech) {
        if (!tech) return;
        text += std::to_string(tech->mTchID) + "-" + std::to_string(account.talents[building][tech->mTchID]) + "|";
    });
    return text;
}

int32_t points_earned(int32_t building, int32_t level) {
    const JxBuildUpCsv* row = get_building_up_cfg(building, level);
    return row ? row->mTechPoint : 0;
}

JexBuildUpMsgAck raise_building(StandIn& servers, int32_t building) {
    Account& account = servers.account;
    const int32_t before = entry_or_empty(account.buildings, building);
    if (const Refusal why = take_step(servers, building_step(building, before), LAB_BUILDING_UP))
        return {why, building};
    const int32_t level = account.buildings[building] = before + 1;
    account.talent_points += points_earned(building, level) - points_earned(building, before);
    if (before == 0) {
        did(servers, Deed::BuildingBuilt, 1, building);
    } else {
        did(servers, Deed::BuildingRaised, 1, level);
    }
    return {GRANTED, building, level, account.talent_points};
}

bool takes_a_point(Account& account, const JXTchOBJ& tech) {
    JXTchTree tree(tech.mBldID);
    for (const auto& [id, points] : account.talents[tech.mBldID]) tree.set_tech_points(id, points);
    return !tree.is_points_full(tech) && tree.add_point_enable(tech);
}

JexTalentUpMsgAck raise_talent(StandIn& servers, const JexTalentUpMsg& ask) {
    Account& account = servers.account;
    const JXTchOBJ* tech = get_tech_obj(ask.mTechID);
    if (!tech || tech->mBldID != ask.mBuildingID || !account.buildings.contains(ask.mBuildingID)) return {REFUSED};
    if (account.talent_points < 1 || !takes_a_point(account, *tech)) return {NOT_REACHED, ask.mBuildingID, ask.mTechID};
    const int32_t level = ++account.talents[ask.mBuildingID][ask.mTechID];
    --account.talent_points;
    did(servers, Deed::TalentRaised);
    return {GRANTED, ask.mBuildingID, ask.mTechID, level, account.talent_points};
}

JexTalentResetMsgAck reset_talents(StandIn& servers, int32_t building) {
    auto& talents = servers.account.talents[building];
    int32_t spent = 0;
    for (const auto& [talent, points] : talents) spent += points;
    if (spent == 0) return {NOT_REACHED, building};
    const ItemCount price = get_const_price(CBUILD_RESETTECH);
    if (const Refusal why = take_price(servers, {price}, LAB_BUILDTECH_RESET)) return {why, building};
    talents.clear();
    servers.account.talent_points += spent;
    return {GRANTED, building, spent};
}

/// The veteran has yet to build the last three, and has the plan for one of them.
void leave_buildings_to_do(Account& account) {
    constexpr size_t kBuilt = 5;
    account.talent_points = 8;
    const auto& plans = get_all_building_cfg();
    for (size_t i = kBuilt; i < plans.size(); ++i) {
        account.buildings.erase(plans[i].mBuildID);
        account.items.erase(plans[i].mActItmID);
        if (i == kBuilt) account.items[plans[i].mActItmID] = plans[i].mActItemN;
    }
}

}  // namespace

void answer_castle(StandIn& servers) {
    Account& account = servers.account;

    servers.for_veteran([&] { leave_buildings_to_do(account); });
    servers.on([&](const JexGetCastleMsg& ask) { return JexGetCastleMsgAck{0, ask.mUid, account.castle_level}; });
    servers.on([&](const JexCastleUpMsg&) {
        if (const Refusal why = take_step(servers, castle_step(account.castle_level), LAB_CASTLE_OPT)) {
            return JexCastleUpMsgAck{why};
        }
        did(servers, Deed::CastleRaised, 1, ++account.castle_level);
        return JexCastleUpMsgAck{GRANTED, account.castle_level};
    });
    servers.on([&](const JexGetBuildMsg&) {
        JexGetBuildMsgAck all{.mAchievePointAll = account.talent_points, .mAchievePointLeave = account.talent_points};
        for (const auto& [id, level] : account.buildings) {
            all.mBuildList.push_back(id);
            for (const auto& [talent, points] : account.talents[id]) all.mAchievePointAll += points;
        }
        return all;
    });
    servers.on([&](const JexBuildDetailMsg& ask) {
        if (const auto his = building_level_of(account, ask.mUid, ask.mBuildingID))
            return JexBuildDetailMsgAck{.mBuildingID = ask.mBuildingID, .mState = 1, .mLevel = *his, .mUid = ask.mUid};
        const int32_t level = entry_or_empty(account.buildings, ask.mBuildingID);
        return JexBuildDetailMsgAck{.mRet = level == 0 && ask.mUid == account.role_id ? NOT_REACHED : GRANTED,
                                    .mBuildingID = ask.mBuildingID,
                                    .mState = 1,
                                    .mLevel = std::max(level, 1),
                                    .mStrTechInfo = talents_text(account, ask.mBuildingID),
                                    .mTechPointLeave = account.talent_points,
                                    .mUid = ask.mUid};
    });
    servers.on([&](const JexBuildUpMsg& ask) { return raise_building(servers, ask.mBuildingID); });
    servers.on([&](const JexTalentUpMsg& ask) { return raise_talent(servers, ask); });
    servers.on([&](const JexTalentResetMsg& ask) { return reset_talents(servers, ask.mBuildingID); });
    answer_training(servers);
    answer_runes(servers);
}
