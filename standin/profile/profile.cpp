// Who the player is: his name, his face, and the levels that his experience brings.

#include <algorithm>

#include "protocol/bag.h"
#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/commands.h"
#include "standin/deeds.h"
#include "standin/guild/guild.h"
#include "standin/neighbours.h"
#include "standin/profile/guide_book.h"
#include "standin/red_dots/red_dots.h"
#include "standin/server.h"
#include "tables/battle_config.h"
#include "tables/constant.h"
#include "tables/guide.h"
#include "tables/item_kinds.h"
#include "tables/player_tables.h"
#include "tables/profile/ids.h"
#include "tables/unit.h"

void answer_settings(StandIn& servers);

namespace {

constexpr int32_t kFrameSystem = 50500;

struct Names {
    int32_t chosen = 0;  // the first two are free
};

struct HeadFrames {
    std::set<int32_t> owned = {10001, 10002};
};

std::string all_guides() {
    std::string marks;
    for (const SystemGuideCsv& guide : get_system_guide_table()) marks += std::to_string(guide.mSID) + ",";
    for (const GuideCsv& step : table_of<GuideCsv>().rows()) {
        if (step.mbFreeGuide) marks += std::to_string(step.mGuideID) + ",";
    }
    return marks;
}

JexMsgPlayerInfoACK own_values(const Account& account) {
    const GuideBook& guide = account.of<GuideBook>();
    return {{.mUid = account.role_id,
             .mUserLv = account.level,
             .mUnionId = account.of<Guilds>().own,
             .mPower = account.power,
             .mIcon = account.icon,
             .mNameSetNum = account.of<Names>().chosen,
             .mMainStage = account.main_stage,
             .mStepGuide = guide.step,
             .mSystemStr = guide.guided ? guide.marks : all_guides()}};
}

JexMsgHeadFrameRet owned_frames(const Account& account) {
    JexMsgHeadFrameRet all;
    for (const int32_t frame : account.of<HeadFrames>().owned) all.mFrames.push_back({.mDbID = frame, .mCfgID = frame});
    return all;
}

Refusal rename(StandIn& servers, const std::string& name) {
    Account& account = servers.account;
    if (name.empty()) return NAME_IS_UNFIT;
    if (std::ranges::count(neighbours(account), name, &FriendsInfoStruct::mStrNick) > 0) return NAME_IS_TAKEN;
    int32_t& chosen = account.of<Names>().chosen;
    ItemCount price = get_const_price(USER_NAME_SET_COST);
    if (chosen < 2) price.mCount = 0;
    if (const Refusal why = take_price(servers, {price})) return why;
    ++chosen;
    account.nick = name;
    did(servers, Deed::Renamed);
    return GRANTED;
}

/// The bag holds the experience towards the next level only. Several levels at once are told as one.
void gain_levels(StandIn& servers) {
    Account& account = servers.account;
    const int32_t before = account.level;
    while (get_userLV_cfg(account.level) && get_userLV_cfg(account.level + 1)) {
        const int32_t needed = get_userLV_cfg(account.level)->mPlayerEXP;
        if (count_held(account, ITM_MY_EXP) < needed) break;
        change_item(servers, ITM_MY_EXP, -needed);
        did(servers, Deed::LevelGained, 1, ++account.level);
    }
    const int64_t gained = account.level - before;
    if (gained == 0) return;
    servers.push(JexMsgPlayerInfoOPACK{account.role_id, PLAYER_OP_TYPE_EX::USERLV, account.level});
    give(servers, {{ITM_MY_GEMS, 20 * gained}, {ITM_MY_GOLD, 500 * account.level * gained}}, USERLEVELUPREWARD);
}

}  // namespace

void answer_profile(StandIn& servers) {
    Account& account = servers.account;
    const auto give_first_face = [&account] {
        account.frame = 10001;
        if (!account.heroes.empty()) account.icon = account.heroes.front().mHeroId;
    };
    servers.for_newcomer(give_first_face);
    servers.for_veteran([&, give_first_face] {
        account.of<Names>().chosen = 1;
        give_first_face();
        if (const UserCsvLV* level = get_userLV_cfg(account.level)) account.items[ITM_MY_EXP] = level->mPlayerEXP / 3;
    });
    on_deed(servers, [&](const Done& done) {
        if (done.deed == Deed::ItemGained && done.what == ITM_MY_EXP) gain_levels(servers);
    });

    servers.on([&](const JexMsgPlayerInfo&) { return own_values(account); });
    servers.on([&](const JxMsgOpPlayerInfo& ask) {
        const Refusal why = rename(servers, ask.mPInfoStr);
        return JxMsgOpPlayerInfoACK{static_cast<int8_t>(why ? why : 1), ask.mOpType, account.nick};
    });
    servers.on([&](const JexMsgPlayerInfoOP& ask) {
        const auto value = static_cast<int32_t>(ask.mPara);
        JexMsgPlayerInfoOPACK now{ask.mUid, ask.mOpType, ask.mPara};  // what doesn't exist leaves the old one
        if (ask.mOpType == PLAYER_OP_TYPE_EX::HEROICON)
            now.mPara = get_unit_data(value) ? account.icon = value : account.icon;
        if (ask.mOpType == PLAYER_OP_TYPE_EX::GUIDESTEP) {
            auto& guide = account.of<GuideBook>();
            guide.step = value, guide.marks = ask.mSystemStr;
        }
        if (ask.mOpType == PLAYER_OP_TYPE_EX::FRAMEID) {
            now.mPara = get_frame_of(value).mHeadFrameId > 0 ? account.frame = value : account.frame;
        }
        return now;
    });
    servers.on([&](const JexMsgHeadFrameReq&) { return owned_frames(account); });

    on_command(servers, GM_HEAD_FRAME, [&](const CommandArguments& with) {
        const bool is_new = account.of<HeadFrames>().owned.insert(with[0]).second;
        servers.push(owned_frames(account));
        if (is_new) light_red_dot(servers, kFrameSystem);
    });
    on_command(servers, GM_OPTYPE_MAIN, [&](const CommandArguments& with) {  // the stage has been set by now
        if (with[2] == BAT_KND_MAIN) servers.push(own_values(account));
    });
    answer_settings(servers);
}
