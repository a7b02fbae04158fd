#include "social/card/player_card.h"

#include <algorithm>

#include "app/on_message.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/server_name.h"
#include "common/cells/player_row.h"
#include "common/hub/player_cards.h"
#include "common/kit/request_button.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/message_box.h"
#include "engine/button.h"
#include "net/login_inf.h"
#include "player/battle_team.h"
#include "player/bonus_source.h"
#include "protocol/guild.h"
#include "protocol/hero.h"
#include "social/card/hero_synopsis.h"
#include "social/chat/chat.h"
#include "social/friends/friends_model.h"
#include "social/friends/windows.h"

namespace {

constexpr int32_t kPlayerCardTag = 996;

struct RobotTeams {
    std::function<std::optional<RobotTeam>(int32_t)> find = [](int32_t) { return std::nullopt; };
};

struct PlayerCardLayout {
    static constexpr auto kLayout = "social/PlayerInfoUI";
    Label *name, *level, *server, *guild, *power;
    PlayerIconNode* head;
    HeroShelf heroes;
    Widget *frame, *actions;
    Button *black_list, *report, *befriend, *unfriend, *duel, *talk;
    void bind(Binder& b) {
        b("Label_name", name)("Label_level", level)("Label_service_0", server)("Label_sociaty_0", guild);
        b("Label_num", power)("headView", head)("heroes", heroes)("frame", frame)("Image_bot", actions);
        b("Button_lh", black_list)("Button_jb", report)("Button_hy", befriend)("Button_sc", unfriend);
        b("Button_qc", duel)("Button_sl", talk);
    }
};

class PlayerInfoView : public BaseTip {
public:
    explicit PlayerInfoView(int64_t player);

private:
    void add_actions();
    void hide_actions();
    void hear_replies();
    void show_person(const FriendsInfoStruct& card);
    void updateView(const FriendsInfoStruct& card);
    void show_heroes(const FriendsInfoStruct& card);
    void updateUpHeroData(const std::vector<UserHeroRecord>& records);

    PlayerCardLayout ui_;
    int64_t player_;
    std::vector<QvBagHERO> heroes_;
    RequestButton asking_{{ui_.befriend, ui_.unfriend}};
};

PlayerInfoView::PlayerInfoView(int64_t player) : ui_(load<PlayerCardLayout>()), player_(player) {
    ui_.guild->set_text(get_game_text(2077, "暂无"));
    ui_.heroes.show({});
    add_actions();
    hear_replies();
    listen(PLAYER_CARDS, [this](const CardNews& news) {
        if (news.tag == kPlayerCardTag && news.has(player_)) updateView(*player_cards().find(player_));
    });
    if (const FriendsInfoStruct* known = player_cards().find(player)) show_person(*known);
    player_cards().renew({player}, kPlayerCardTag);
}

void PlayerInfoView::add_actions() {
    const FriendsModel& friends = get_friend_model();
    if (player_ == get_role_id() || friends.isBlack(player_)) hide_actions();
    ui_.befriend->set_visible(!friends.isFriend(player_));
    ui_.unfriend->set_visible(friends.isFriend(player_));

    ui_.black_list->on_click([player = player_] {
        const auto join = [player] { JexSendMsgToS(JxJoinBlackListMsg{player}); };
        openFuncBox({.text = get_game_text(1629, "是否将玩家加入黑名单，将解除好友关系不在收到聊天和申请"),
                     .buttons = {{.on_click = join}, {}}},
                    {});
    });
    ui_.report->on_click([this] { show_report(player_); });
    ui_.befriend->on_click([this] { asking_.send(JxAddFriendsOpMsg{{player_}}); });
    ui_.unfriend->on_click([this] {
        if (!get_friend_model().isFriend(player_)) return show_pop_tips("不在好友列表中");
        asking_.send(JxDeleteFriendFromList{player_});
    });
    ui_.duel->on_click([] { show_tips_pop(1302, "敬请期待"); });
    ui_.talk->on_click([this] {
        gotoChatPrivate(player_);
        onClose();
    });
}

/// The card ends above where they were.
void PlayerInfoView::hide_actions() {
    constexpr float kHeight = 200;
    if (!ui_.actions->visible()) return;
    ui_.actions->set_visible(false);
    ui_.frame->set_size({ui_.frame->size().w, ui_.frame->size().h - kHeight});
}

void PlayerInfoView::hear_replies() {
    on_message(*this, [this](const JxJoinBlackListMsgAck& reply) {
        if (reply.mRet != 0 || reply.mUid != player_) return;
        hide_actions();
        show_tips_pop(1625, "拉黑成功");
    });
    on_message(*this, [](const JxAddFriendsOpMsgAck& reply) {
        if (reply.mRet == 0) show_tips_pop(1626, "好友申请已发送");
    });
    on_message(*this, [](const JxDeleteFriendFromListAck& reply) {
        if (reply.mRet == 0) show_pop_tips("好友删除成功");
    });
    on_message(*this, [this](const JexUserHeroGetRst& reply) {
        if (reply.mRet == 0 && reply.mUid == player_) updateUpHeroData(reply.mHeros);
    });
    on_message(*this, [this](const JxUnionReifRs& guild) {
        const FriendsInfoStruct* card = player_cards().find(player_);
        if (card && card->mUnionId == guild.mUnionId) ui_.guild->set_text(plain_line(guild.mUName));
    });
}

void PlayerInfoView::show_person(const FriendsInfoStruct& card) {
    const int64_t server = SvrIdfromRole(card.mUid);
    ui_.name->set_text(name_of(card));
    ui_.level->set_text(format_text("LV.%d", {card.mUserLv}));
    ui_.server->set_text(server == get_cur_svrid() ? get_qvlogin_inf().mLastSvrNm : format_text("S%d", {server}));
    ui_.power->set_text(get_num_show1(static_cast<double>(card.mPower)));
    ui_.head->updateView(head_of(card));
    ui_.guild->set_text(card.mUnionId == 0 ? get_game_text(2077, "暂无") : "");  // its name is told by itself
}

void PlayerInfoView::updateView(const FriendsInfoStruct& card) {
    show_person(card);
    if (card.mUnionId != 0) JexSendMsgToS(JxUnionReifRq{card.mUnionId});
    show_heroes(card);
}

void PlayerInfoView::show_heroes(const FriendsInfoStruct& card) {
    heroes_.clear();
    if (const auto robot = card.mRobotId > 0 ? session().get<RobotTeams>().find(card.mRobotId) : std::nullopt) {
        ui_.power->set_text(get_num_show1(robot->power));
        return ui_.heroes.show(robot->heroes);
    }
    JexUserHeroGetReq details{card.mUid};
    for (const auto& [slot, member] : team_member_parser(card.mHeroExStr)) {
        if (heroes_.size() == ui_.heroes.cells.size()) break;
        QvBagHERO& hero = heroes_.emplace_back(member.mDbID, member.mCfgID, false);
        hero.mHeroLv = hero.mHeroUseLv = member.mLevel;
        hero.mColor = member.mColor;
        details.heroIds.push_back(member.mDbID);
    }
    ui_.heroes.show(heroes_, false);
    if (!heroes_.empty()) JexSendMsgToS(details);
}

void PlayerInfoView::updateUpHeroData(const std::vector<UserHeroRecord>& records) {
    if (heroes_.empty()) return;
    for (const UserHeroRecord& record : records) {
        const auto hero = std::ranges::find(heroes_, record.mDbID, &QvBagHERO::mDbID);
        if (hero == heroes_.end()) continue;
        hero->init_from_msg_446(record);
        hero->set_vaha_levle(record.mValLv);
        const BonusSource nothing;  // what strengthens him in his own castle isn't told
        hero->rebuild_props(false, &nothing);
        if (record.mPower > 0) hero->mPower = static_cast<double>(record.mPower);  // this counts what he wears, too
    }
    ui_.heroes.show(heroes_);
}

}  // namespace

void createPlayerInfoView(int64_t player) { open_one<PlayerInfoView>(player); }

void set_robot_teams(std::function<std::optional<RobotTeam>(int32_t)> find) {
    session().get<RobotTeams>().find = std::move(find);
}
