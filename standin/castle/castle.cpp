// The castle and its buildings.

#include "protocol/building.h"
#include "standin/server.h"
#include "tables/building_tech.h"

void answer_castle(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexGetCastleMsg& ask) { return JexGetCastleMsgAck{0, ask.mUid, account.castle_level}; });
    servers.on([&](const JexCastleUpMsg&) { return JexCastleUpMsgAck{0, ++account.castle_level}; });
    servers.on([&](const JexGetBuildMsg&) {
        JexGetBuildMsgAck all{.mAchievePointAll = 100, .mAchievePointLeave = account.talent_points};
        for (const auto& [id, level] : account.buildings) all.mBuildList.push_back(id);
        return all;
    });
    servers.on([&](const JexBuildDetailMsg& ask) {
        std::string talents;  // all of the building's, also those without a point
        for (const JXBldTchCsv& row : table_of<JXBldTchCsv>().rows()) {
            if (row.mBldID != ask.mBuildingID || row.mTchLv != 1) continue;
            const int32_t level = account.talents[ask.mBuildingID][row.mTechID];
            talents += std::to_string(row.mTechID) + "-" + std::to_string(level) + "|";
        }
        return JexBuildDetailMsgAck{.mBuildingID = ask.mBuildingID,
                                    .mState = 1,
                                    .mLevel = account.buildings[ask.mBuildingID],
                                    .mStrTechInfo = talents,
                                    .mTechPointLeave = account.talent_points,
                                    .mUid = ask.mUid};
    });
    servers.on([&](const JexBuildUpMsg& ask) {
        return JexBuildUpMsgAck{0, ask.mBuildingID, ++account.buildings[ask.mBuildingID], account.talent_points};
    });
    servers.on([&](const JexTalentUpMsg& ask) {
        if (account.talent_points < 1) return JexTalentUpMsgAck{1, ask.mBuildingID, ask.mTechID};
        const int32_t level = ++account.talents[ask.mBuildingID][ask.mTechID];
        return JexTalentUpMsgAck{0, ask.mBuildingID, ask.mTechID, level, --account.talent_points};
    });
    servers.on([&](const JexTalentResetMsg& ask) {
        int32_t spent = 0;
        for (auto& [talent, level] : account.talents[ask.mBuildingID]) spent += std::exchange(level, 0);
        account.talent_points += spent;
        return JexTalentResetMsgAck{0, ask.mBuildingID, spent};
    });
}
