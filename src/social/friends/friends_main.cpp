// The friends, each with a point to give and perhaps one to take.

#include "app/on_message.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/player_row.h"
#include "common/hub/red_dot.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "social/friends/one_key.h"
#include "social/friends/windows.h"
#include "tables/constant.h"
#include "tables/social/ids.h"

namespace {

struct FriendRow {
    static constexpr auto kTemplate = "Panel_item";
    PlayerRow player;
    Button *give, *take;
    void bind(Binder& b) {
        player.bind(b);
        b("Button_send", give)("Button_get", take);
    }

    void show(const FriendItemStruct& one) {
        player.power_style = NUM_SHOW_TYPE1;
        player.head->showLvInfo(true);
        player.show(one.mUid);
        offer(*give, one.mPointSendStatus == kPointsNotGiven);
        offer(*take, one.mPointRecvStatus == POINTS_WAIT);
        take->set_visible(one.mPointRecvStatus < POINTS_NONE);
    }

    static void offer(Button& button, bool open) {
        button.set_touch_enabled(open);
        button.set_grey(!open);
    }
};

struct FriendsLayout {
    static constexpr auto kLayout = "social/FriendsMain";
    Widget *list, *empty;
    Label *points, *count, *sends;
    Button *one_key, *manager;
    void bind(Binder& b) {
        b("ListView_39", list)("emptyNode", empty)("Image_shipBg/txt_count", points)("Image_countBg/txt_count", count);
        b("Label_tips", sends)("Button_oneKey", one_key)("Button_manager", manager).row<FriendRow>();
    }
};

class FriendsMain : public QVBaseUI {
public:
    FriendsMain();

private:
    void hear_replies();
    void updateListData();
    void show_row(FriendRow& row, const FriendItemStruct& one);
    void press_one_key();

    FriendsLayout ui_;
    TableView* table_ = nullptr;
    std::vector<int64_t> listed_;
    RequestButton asking_{{ui_.one_key}};
};

FriendsMain::FriendsMain() : ui_(load<FriendsLayout>()) {
    table_ = &add_row_table<FriendRow>(*ui_.list, [this](FriendRow& row, int index) {
        show_row(row, get_friend_model().getFriendList()[static_cast<size_t>(index)]);
    });
    ui_.one_key->on_click([this] { press_one_key(); });
    ui_.manager->on_click([] { showManagerLayer(); });
    update_red_func2(*ui_.one_key, RID_FRIEND_103004);
    update_red_func2(*ui_.manager, RID_FRIEND_103003);
    listen(FRIENDS_UPDATE, [this](M_TYPE list) {
        if (list == M_TYPE::DELETE) updateListData();
    });
    hear_replies();
    updateListData();
    JexSendMsgToS(JxGetFriendsListMsg{});
    JexSendMsgToS(JxGetApplyListMsg{});
    onActionScale();
    add_mask_touch();
}

void FriendsMain::hear_replies() {
    const auto tell = [](int32_t result, bool given, bool taken) {
        if (result == 0 && (given || taken)) show_pop_tips(points_news(given, taken));
    };
    on_message(*this, [tell](const JxSendFriendsShipMsgAck& reply) { tell(reply.mRet, true, false); });
    on_message(*this, [tell](const JxGetFriendsShipMsgAck& reply) { tell(reply.mRet, false, true); });
    on_message(*this, [tell](const JxOneKeyFriendsShipMsgAck& reply) {
        tell(reply.mRet, !reply.mSendSuccUid.empty(), !reply.mRecvSuccUid.empty());
    });
    on_message(*this, [](const JxUpdateShipPointMsgAck& gift) {
        if (gift.mUid > 0) JexSendMsgToS(JxGetFriendsListMsg{});
    });
}

void FriendsMain::updateListData() {
    const FriendsModel& model = get_friend_model();
    const FriendPoints& today = model.getExtInfo();
    std::vector<int64_t> friends;
    for (const FriendItemStruct& one : model.getFriendList()) friends.push_back(one.mUid);
    if (friends == listed_) {
        table_->refill();
    } else {
        table_->updateView(static_cast<int>(friends.size()));
    }
    listed_ = std::move(friends);
    ui_.empty->set_visible(listed_.empty());
    ui_.one_key->set_visible(!listed_.empty());
    ui_.one_key->set_grey(std::holds_alternative<std::string>(plan_one_key(model.getFriendList(), today)));
    ui_.points->set_text(std::to_string(today.pointNum));
    ui_.count->set_text(model.count_text());
    const auto most = get_const_whole(FRIEND_SHIP_SEND_NUM);
    ui_.sends->set_text(format_game_text(1633, "每日赠送上限：%d/%d", {today.sendTime, most}));
}

void FriendsMain::show_row(FriendRow& row, const FriendItemStruct& one) {
    row.give->on_click([id = one.mUid] {
        if (get_friend_model().getExtInfo().sends_left() > 0) {
            JexSendMsgToS(JxSendFriendsShipMsg{id});
        } else {
            show_tips_pop(1630, "今日赠送次数已达上限");
        }
    });
    row.take->on_click([id = one.mUid] {
        if (get_friend_model().getExtInfo().can_take()) {
            JexSendMsgToS(JxGetFriendsShipMsg{id});
        } else {
            show_tips_pop(1631, "今日领取次数已达上限");
        }
    });
    row.show(one);
}

void FriendsMain::press_one_key() {
    const auto plan = plan_one_key(get_friend_model().getFriendList(), get_friend_model().getExtInfo());
    if (const auto* refusal = std::get_if<std::string>(&plan)) return show_pop_tips(*refusal);
    asking_.send(std::get<JxOneKeyFriendsShipMsg>(plan));
}

}  // namespace

void show_friends_main() { open_one<FriendsMain>(); }
