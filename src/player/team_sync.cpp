// What the server hears of a formation: its changes, its combat power and its points in the score arena.

#include <cmath>

#include "device/web_service.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/hand_downs.h"
#include "protocol/score_arena.h"
#include "tables/power.h"

namespace {

constexpr bool between(int32_t kind, int32_t begin, int32_t end) { return kind > begin && kind < end; }

constexpr TeamMemberType kFighters[] = {TEAM_TYPE_HERO, TEAM_TYPE_EXFORCE, TEAM_TYPE_BUILD, TEAM_TYPE_LEAD};

}  // namespace

JxCSTeamMdy QvBatTeam::head() const {
    return {.mUid = get_role_id(), .mTeamID = mTeamID, .mKindID = mKindID, .mTeamType = static_cast<uint8_t>(mType)};
}

bool QvBatTeam::send_team_to_server() {
    if (mSendLock || mDirtys.empty()) return false;
    JxCSTeamMdy change = head();
    if (take_team_dirty(TEAM_TYPE_NAME)) change.mChanges.push_back({TEAM_TYPE_NAME, mName});
    for (const TeamMemberType type : mDirtys) change.mChanges.push_back({type, team_member_tostr(type)});
    mDirtys.clear();
    edited_ = false;
    JexSendMsgToS(change);
    send_team_power();
    send_team_score();
    return true;
}

void QvBatTeam::update_team_on_battle() {
    JxCSTeamMdy change = head();
    for (const TeamMemberType type : kFighters) {
        update_mbr_props(type);
        change.mChanges.push_back({type, team_member_tostr(type)});
    }
    JexSendMsgToS(change);
    send_team_power();
    send_team_score();
}

bool QvBatTeam::can_report_team_power() const {
    return mKindID == BAT_KND_MAIN || mKindID == BAT_KND_TOWERD || mKindID == BAT_PvP_CHAP ||
           between(mKindID, BAT_PvP_BEGIN, BAT_PvP_END) || between(mKindID, BAT_SPvP_BEGIN, BAT_SPvP_END);
}

void QvBatTeam::send_team_power() {
    if (!can_report_team_power() || are_units_awaited()) return;
    const double power = std::floor(cal_team_real_power());  // the server counts no fractions
    if (power == mPowerT) return;
    mPowerT = power;
    JexSendMsgToS(JxCSTeamPower{mTeamID, mKindID, static_cast<int64_t>(power)});
}

void QvBatTeam::send_team_score() {
    if (!between(mKindID, BAT_SPvP_BEGIN, BAT_SPvP_END)) return;
    int32_t points = 0;
    for (const auto& [slot, member] : mHero) points += HERO_POINT_BY_CFG_ID.ask(member.mCfgID);
    if (points == mPointT) return;
    mPointT = points;
    JexSendMsgToS(JxMacthScoreSendReq{points});
}

double QvBatTeam::cal_my_team_power() const {
    return cal_team_bat_power([&bag = get_battle_bag()](int64_t unit) { return bag.get_bag_hero(unit); });
}

double QvBatTeam::cal_team_real_power() const {
    return cal_my_team_power() + cal_my_castle_battle_power() + cal_my_arch_battle_power();
}

double QvBatTeam::cal_team_bat_power(const std::function<const QvBagHERO*(int64_t)>& find_unit) const {
    double power = 0;
    for (const TeamMemberType type : kFighters) {
        for (const auto& [slot, member] : *get_team_members(type)) {
            if (const QvBagHERO* unit = find_unit(member.mDbID)) power += unit->get_unit_power();
        }
    }
    return power;
}

void QvBatTeam::send_to_report() {
    constexpr std::pair<TeamMemberType, std::string_view> kReports[] = {{TEAM_TYPE_HERO, "GameTeamHero"},
                                                                        {TEAM_TYPE_EXFORCE, "GameTeamArmy"},
                                                                        {TEAM_TYPE_BUILD, "GameTeamBuild"},
                                                                        {TEAM_TYPE_LEAD, "GameTeamLead"},
                                                                        {TEAM_TYPE_RUNE, "GameTeamRune"}};
    for (const auto& [type, key] : kReports) {
        update_mbr_props(type);
        const std::string members = team_member_tostr(type);
        if (!members.empty()) post_report_data(key, std::to_string(mKindID), members);
    }
}
