#include "guild/replies.h"

#include <algorithm>

#include "app/in_battle.h"
#include "common/hub/player_cards.h"
#include "common/hub/questions.h"
#include "common/kit/pages.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/in_turn.h"
#include "common/popups/message_box.h"
#include "guild/events.h"
#include "guild/model.h"
#include "guild/requests.h"
#include "guild/windows.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/profile.h"
#include "tables/guild/ids.h"

namespace {

// Cards are asked for under these tags, with the lower half of the guild's id.
constexpr int32_t kApplicantCards = 4008, kMemberCards = kApplicantCards + UMTYPE_FORMAL;
int32_t lower_half(int64_t guild) { return static_cast<int32_t>(guild); }

struct UnionProxy {
    Pages<Guild> reUnionList;
    int64_t guild = 0;                             // to which the model's data belong
    RequestButton opening{{}, TouchLock::Battle};  // its home, or the list of all, opens as soon as its data come
};
UnionProxy& union_proxy() { return session().get<UnionProxy>(); }

void ask_for_applications_if_allowed() {
    const UnionCsvPosition* rights = union_model().rights();
    if (rights && rights->isCanApprove()) sendReqMyUnionMemberInf(UMTYPE_INTERN);
}

void tell_of_applications() {
    events().raise(GUILD_APPLY_UPDATE);
    update_red_dot(RID_UNION_302003);
}

// Coming and going ----------------------------------------------------------------------------------------------------

void forget_guild() {
    if (is_guild_window_open(GuildWindow::Home)) closeFuncBox();  // "leave the guild?"
    close_guild_windows();
    union_model() = {};
    for (const int32_t red : {RID_UNION_302002, RID_UNION_302003, RID_UNION_302006, RID_UNION_302007})
        update_red_dot(red);
}

void ask_for_guild_list() {
    union_proxy().reUnionList.drop();
    sendApplyListReq();
}

/// The campaign may have gone on into its next battle while the answer was on its way.
void open_after_battle(std::function<void()> open) {
    if (!is_battle_run()) return open();
    open_in_turn(Unasked::News, "guild", std::move(open));
}

void show_home() {
    if (!union_model().getUnionData()) return;  // he has lost it meanwhile
    createNewUnionHall();
    if (const auto page = union_ctrl().pHTag) createUnionBaseView(*page);
}

void open_home(const JexMsgUnionGet& reply) {
    const int64_t guild = reply.mUnion.uId;
    if (guild == 0) return;  // the player has lost it since he asked
    union_model().setUnionData(reply.mUnion);
    open_after_battle(show_home);
    // The rankings need the list, and one from before the founding lacks this guild.
    if (!union_model().getReUnionById(guild)) ask_for_guild_list();
}

/// While a window stands open, its question goes out again, and others have given meanwhile.
void renew_guild(const JexMsgUnionGet& reply) {
    const int64_t guild = reply.mUnion.uId;
    if (!union_model().is_own(guild)) return;
    union_model().setUnionData(reply.mUnion);
    union_model().sort_members(guild);
    events().raise(DUNE_INFO_UPDATE);
    events().raise(BASE_INFO_UPDATE);
}

void ask_for_home() { union_proxy().opening.send(JexMsgUnionSend{get_role_id(), own_guild_id()}, open_home); }

/// The home takes the place of the windows in which the player looks for a guild, also of the list that he still waits
/// for; where he has gone on, it waits in the town, and the house there says what waits inside.
void enter_guild() {
    const bool looks = !is_battle_run() && std::ranges::any_of(union_ctrl().windows, [](const auto& window) {
        return window.get() && window.get()->shown();
    });
    const bool waits = union_proxy().opening.waits();
    union_proxy().opening.end();
    close_guild_windows();
    if (looks || waits) {
        ask_for_home();
    } else {
        sendSelfReq();
    }
}

/// The store has just heard which guild is the player's: at login, or because he has come or gone.
void follow_guild_id() {
    const int64_t now = own_guild_id(), before = std::exchange(union_proxy().guild, now);
    if (before == now) return;
    if (before != 0) forget_guild();
    if (now != 0) enter_guild();
}

/// The answer to his request says so, too, before the news or after them.
void change_guild(int64_t guild) {
    take_guild(guild);
    follow_guild_id();
}

void take_guild_list(const JexMsgReListGet& page) {
    const auto guilds = union_proxy().reUnionList.take(page.mUnion, page.isLast());
    if (!guilds) return;
    union_model().initReUnionList(*guilds);
    if (own_guild_id() == 0) {
        if (!union_proxy().opening.waits()) return;  // the player has gone on
        union_proxy().opening.end();
        return open_after_battle([] {
            if (own_guild_id() == 0) createUnionBaseView(UNION_PAGE_NONE);
        });
    }
    events().raise(GUILD_LIST_UPDATE);
}

void take_founding(const JexMsgUnCreateGet& reply) {
    if (reply.mRet == 0) change_guild(reply.mUnionId);
}

void take_joining(const JexMsgUnJoinGet& reply) {
    if (reply.mRet != 0) return;
    if (reply.mEnterId != 0) return change_guild(reply.mEnterId);
    close_guild_window(GuildWindow::Preview);
    show_tips_pop(21000115, "入会申请已发出，请等待审核");
}

// Members -------------------------------------------------------------------------------------------------------------

void take_members(const JexMsgMeInfoGet& reply) {
    if (reply.mRet != 0) return;
    if (reply.mMemberType == UMTYPE_FORMAL) {
        union_model().set_members(reply.mUnionId, reply.mMember);
    } else {
        union_model().initApplyPlayer(reply.mMember);
        tell_of_applications();
    }
    player_cards().renew(ids_of(reply.mMember), kApplicantCards + reply.mMemberType, lower_half(reply.mUnionId));
}

void take_member_cards(const CardNews& news) {
    if (!news.last) return;
    if (news.tag == kApplicantCards) events().raise(GUILD_APPLY_UPDATE);
    if (news.tag != kMemberCards) return;
    UnionModel& model = union_model();
    if (const auto& own = model.getUnionData(); own && lower_half(own->uId) == news.extra) {
        model.sort_members(own->uId);
        events().raise(BASE_INFO_UPDATE);
    }
    std::optional<int64_t>& wanted = union_ctrl().optUnionId;
    const GuildRecord* guild = wanted && lower_half(*wanted) == news.extra ? model.getReUnionById(*wanted) : nullptr;
    const auto has_card = [](const GuildMember& member) { return player_cards().find(member.mUid) != nullptr; };
    if (!guild || std::ranges::none_of(guild->uPlayers, has_card)) return;
    wanted.reset();
    model.sort_members(guild->uId);
    createPreview(guild->uId);
}

void take_appointments(const JexMsgUnOPTGet& reply, const GuildAppointments& appointed) {
    for (const GuildAppointment& entry : appointed.mMember) {
        if (entry.mPos == UPO_PR) union_model().updatePosInfo({reply.mOptUserId, UPO_MM});
        union_model().updatePosInfo(entry);
        if (entry.mUid == get_role_id()) ask_for_applications_if_allowed();
    }
    update_red_dot(RID_UNION_302003);
}

void take_member_operation(const JexMsgUnOPTGet& reply) {
    if (reply.mRet != 0) return sendReqMyUnionMemberInf(UMTYPE_FORMAL);  // he may have left
    if (const auto* examined = std::get_if<GuildVerdicts>(&reply.mMember)) {
        union_model().removeApplyPlayer(examined->mApplys);
        tell_of_applications();
    } else if (const auto* appointed = std::get_if<GuildAppointments>(&reply.mMember)) {
        take_appointments(reply, *appointed);
    } else if (const auto* expelled = std::get_if<GuildExpelled>(&reply.mMember)) {
        union_model().removeUPlayer(expelled->mMember);
    }
    events().raise(BASE_INFO_UPDATE);
}

void take_application(const JxApplyPush& push) {
    union_model().addApplyPlayer(push.mApplyId);
    sendReqMyUnionMemberInf(UMTYPE_INTERN);
    update_red_dot(RID_UNION_302003);
}

// Life in the guild ---------------------------------------------------------------------------------------------------

void take_setting(const JexMsgUnSetGet& reply) {
    if (reply.mRet != 0) return;
    if (reply.mOptType == USET_ACTIVE) return sendSelfReq();
    if (reply.mOptType == USET_DISMISS || reply.mOptType == USET_EXIT) return change_guild(0);
    UnionModel& model = union_model();
    if (const auto* text = std::get_if<GuildText>(&reply.mSetPara)) {
        if (reply.mOptType == USET_NAME) {
            model.setUnionName(text->mSetPara);
        } else {
            model.setUnionDecl(text->mSetPara);
        }
    }
    if (const auto* rule = std::get_if<GuildJoin>(&reply.mSetPara)) model.set_join_rule(*rule);
    if (const auto* banner = std::get_if<GuildEmblem>(&reply.mSetPara)) model.set_banner(*banner);
    events().raise(BASE_INFO_UPDATE);
    if (reply.mOptType == USET_CHECK) show_tips_pop(21000060, "21000060");
}

void take_details(const JexMsgMeSubInfoGet& details) {
    if (details.mUnionId == 0) return;
    union_model().take_details(details);
    ask_for_applications_if_allowed();
    events().raise(DUNE_INFO_UPDATE);
    events().raise(AWARD_GOT_UPDATE);
    events().raise(BASE_INFO_UPDATE);
    for (const int32_t red : {RID_UNION_302006, RID_UNION_302007, RID_UNION_302002, RID_UNION_302003})
        update_red_dot(red);
}

void take_member_action(const JexMsgUnOPTExGet& reply) {
    if (reply.mRet != 0) return sendSelfReq();  // another device may have been first
    UnionModel& model = union_model();
    if (const auto* donation = std::get_if<GuildContributed>(&reply.mBody)) {
        model.take_donation(*donation);
        model.set_construction(reply.mULv, reply.mUContri);
        events().raise(GUILD_TASK_UPDATE);
        return events().raise(BASE_INFO_UPDATE);
    }
    const auto* tiers = std::get_if<GuildDamageRewarded>(&reply.mBody);
    if (tiers) model.set_tiers_claimed(tiers->mDevilRwd);
    if (reply.mOptType == MOPT_EX_DAILY) model.setUDAState(false);
    events().raise(AWARD_GOT_UPDATE);
    if (tiers) events().raise(DUNE_INFO_UPDATE);
    update_red_dot(tiers ? RID_UNION_302007 : RID_UNION_302002);
}

void take_sweep(const JexMsgDuneGet& reply) {
    if (reply.mRet != 0) return sendSelfReq();
    union_model().set_tries_used(reply.mDuneId, reply.mDuneNum);
    events().raise(DUNE_INFO_UPDATE);
    update_red_dot(RID_UNION_302006);
}

void take_log(const JexMsgLogGet& reply) {
    if (reply.mRet != 0) return;
    union_model().initUnionLogs(reply.mLogs);
    events().raise(LOG_INFO_UPDATE);
}

void take_guild_damage(const JexMsgURankHurtRet& reply) {
    union_model().setUHurtRank(reply.mRankList);
    events().raise(GUILD_DAMAGE_UPDATE);
}

void take_member_damage(const JexMsgPRankHurtRet& reply) {
    union_model().setPHurtRList(reply.mRankList);
    events().raise(MEMBER_DAMAGE_UPDATE);
}

bool is_in_guild() { return own_guild_id() != 0; }
bool knows_members() { return is_in_guild() && union_model().getUnionData(); }

JexMsgMeSubInfoSend ask_for_own_part() { return {.mUnionId = own_guild_id()}; }
JexMsgMeInfoSend ask_for_members() { return {.mUnionId = own_guild_id(), .mMemberType = UMTYPE_FORMAL}; }

}  // namespace

void createUnionUI(int pageTag) {
    union_model().resetData();
    union_ctrl().pHTag = pageTag > 0 ? std::optional(pageTag) : std::nullopt;
    if (own_guild_id() != 0) return ask_for_home();
    if (union_proxy().opening.begin()) ask_for_guild_list();  // in pages, so the last one ends the wait
}

void init_union_proxy(Node& msgNd) {
    on_message(msgNd, [](const JexMsgPlayerInfoACK&) { follow_guild_id(); });
    on_message(msgNd, [](const JexMsgUnionUpdate&) { follow_guild_id(); });
    on_message(msgNd, renew_guild);
    on_message(msgNd, take_guild_list);
    on_message(msgNd, take_founding);
    on_message(msgNd, take_joining);
    on_message(msgNd, take_members);
    on_message(msgNd, take_member_operation);
    on_message(msgNd, take_application);
    on_message(msgNd, take_setting);
    on_message(msgNd, take_details);
    on_message(msgNd, take_member_action);
    on_message(msgNd, take_sweep);
    on_message(msgNd, take_log);
    on_message(msgNd, take_guild_damage);
    on_message(msgNd, take_member_damage);
    msgNd.listen(PLAYER_CARDS, take_member_cards);
    keep_known(ask_for_members, once_known(knows_members));
    keep_known(ask_for_own_part, once_known(is_in_guild));
}
