#include "player/profile.h"

#include <map>

#include "base/text.h"
#include "device/channel_sdk.h"
#include "device/web_service.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/after_replies.h"
#include "player/change_bag.h"
#include "player/guild_chests.h"
#include "player/hand_downs.h"
#include "player/messages.h"
#include "protocol/battle.h"
#include "protocol/guild.h"
#include "protocol/login.h"
#include "protocol/mall.h"
#include "protocol/player_info.h"
#include "protocol/territory_tax.h"

namespace {

constexpr int32_t kFirstAvatar = 1101;

constexpr int32_t kUsualFrame = 10001;  // of the player's picture

using Ranks = std::map<int32_t, BattleRank>;

/// What the server knows of the novice guide holds when the player comes in; from then on the guide itself knows
/// better.
struct GuideBegun {
    bool yes = false;
};

void take_player_info(const SelfInfoStruct& info) {
    if (info.mUid != get_role_id()) return;  // another player's
    BatOBJBag& bag = change_battle_bag();
    bag.mIconUrl = info.mIcon == 0 ? kFirstAvatar : info.mIcon;
    bag.mPlyLvl = info.mUserLv;
    take_guild(info.mUnionId);
    bag.mNameSetNum = info.mNameSetNum;
    bag.mToldPower = static_cast<double>(info.mPower);
    bag.set_main_cur_wave(info.mMainStage, info.mCountBat);
    after_replies([guild = info.mUnionId] { JexSendMsgToS(MsgCSKaoSHInit{guild}); });
    if (!std::exchange(session().get<GuideBegun>().yes, true)) UPDATE_GUIDE_STEP.ask(info.mStepGuide, info.mSystemStr);
    events().raise(INFO_INIT);
    events().raise(LEVEL_CHANGE);
}

void take_new_name(const std::string& name) {
    BatOBJBag& bag = change_battle_bag();
    bag.mNick = name;
    if (++bag.mNameSetNum < 2) post_report_data("RoleLogin", std::to_string(bag.mRoleTM), "NewRole");
    if (std::exchange(bag.mbNewRole, false)) update_sdk_role("createRole");
    events().raise(NAME_UPDATE);
}

void take_value(PLAYER_OP_TYPE_EX type, int64_t value) {
    BatOBJBag& bag = change_battle_bag();
    const auto number = static_cast<int32_t>(value);
    switch (type) {
        case PLAYER_OP_TYPE_EX::POWER: bag.mToldPower = static_cast<double>(value); break;
        case PLAYER_OP_TYPE_EX::HEROICON: bag.mIconUrl = number; break;
        case PLAYER_OP_TYPE_EX::GUIDESTEP: UPDATE_GUIDE_STEP.ask(number, {}); break;
        case PLAYER_OP_TYPE_EX::USERLV:
            bag.mPlyLvl = number;
            PLAY_LEVEL_UP.ask();
            update_sdk_role("levelUp");
            events().raise(LEVEL_CHANGE);  // its gifts may have come before it
            break;
        default: bag.mFrameUrl = number; break;
    }
    events().raise(INFO_INIT);
}

}  // namespace

void take_guild(int64_t guild) {
    int64_t& held = change_battle_bag().mUnionId;
    if (held != guild) guild_chests() = {};
    held = guild;
}

void begin_new_role() { change_battle_bag().mbNewRole = true; }

void set_nick(const std::string& name) { change_battle_bag().mNick = name; }

void set_all_pay(double yuan) { change_battle_bag().set_all_pay(yuan); }

void set_star_tip(int64_t hero, bool lit) {
    if (QvBagHERO* own = change_battle_bag().get_bag_hero(hero)) own->setStarTip(lit);
}

void hear_profile_messages(QvMsgNode& world) {
    world.on([](const JexMsgPlayerInfoACK& reply) { take_player_info(reply.mPlayerInfo); });
    world.on([](const JxMsgOpPlayerInfoACK& reply) {
        if (reply.mRet != 1) return log_line("on_msg_204", {{"Ret", reply.mRet}});
        if (reply.mOpType == UPDATENICK) take_new_name(reply.mPInfoStr);
    });
    world.on([](const JexMsgPlayerInfoOPACK& reply) { take_value(reply.mOpType, reply.mPara); });
    world.on([](const JexMsgUnionUpdate& guild) { take_guild(guild.mUnionId); });
    world.on([](const JexMsgMallBuyMsgAck& bought) { change_battle_bag().set_all_pay(bought.mTotalNum * 0.01); });
    world.on([](const JxGetTitleInfoMsgAck& title) { change_battle_bag().mTitleId = title.mTitleId; });
    world.on([](const JexMsgHeadFrameRet& frames) {
        auto& held = change_battle_bag().mFrames;  // a later answer tells only what has changed
        for (const NetHeadFrame& frame : frames.mFrames) {
            held[frame.mDbID] = {frame.mDbID, frame.mCfgID, frame.mUseNum, frame.mGotTime, frame.mExpTime};
        }
    });
    world.on([](const BatMsgSCJump& done) {
        if (done.mResult == 0) goto_main_wave(done.mJump.mStage);
    });
    world.on([](const BatMsgSCRank& reply) {
        auto& ranks = session().get<Ranks>();
        const auto rank = ranks.find(reply.mRnkType);
        if (reply.mResult == 0 && rank != ranks.end()) rank->second = {reply.mSelfRank, rank->second.mCurRank};
    });
}

void take_profile(const JxMsgLgnBlockSC& login) {
    BatOBJBag& bag = change_battle_bag();
    bag.mNick = login.mNickName;
    bag.mFrameUrl = login.mPIcom.empty() ? kUsualFrame : static_cast<int32_t>(to_integer(login.mPIcom).value_or(0));
    bag.mRegist = login.mRegist;
    bag.mRoleTM = login.mRoleTM;
}

void req_player_inf() { JexSendMsgToS(JexMsgPlayerInfo{get_role_id()}); }

void update_sdk_role(std::string_view type) {
    const BatOBJBag& bag = get_battle_bag();
    const QvLoginInf& login = get_qvlogin_inf();
    Json role;
    role.set("UpdateType", type);
    role.set("Channel", web_identity().channel);
    role.set("RoleId", std::to_string(login.role_id));
    role.set("RoleName", bag.mNick);
    role.set("RoleLevel", std::to_string(bag.mPlyLvl));
    role.set("ZoneId", std::to_string(login.mLastSvrID));
    role.set("ZoneName", login.mLastSvrNm);
    role.set("Balance", std::to_string(bag.get_my_gems()));
    role.set("RoleVIP", std::to_string(VIP_LEVEL.ask()));
    role.set("PartyName", bag.mUnionId);
    role.set("RolecTme", std::to_string(bag.mRoleTM));
    update_qv_role(role);
}

void send_get_bat_rank(int32_t type) {
    JexSendMsgToS(BatMsgCSRank{type});
    session().get<Ranks>().try_emplace(type);
}

const BattleRank* get_bat_rank(int32_t type) {
    const auto& ranks = session().get<Ranks>();
    const auto found = ranks.find(type);
    return found == ranks.end() ? nullptr : &found->second;
}
