// Where friendships begin and end: four tabs, each with a list of its own.

#include "app/on_message.h"
#include "app/shared_values.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/player_row.h"
#include "common/cells/tab_bar.h"
#include "common/hub/red_dot.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/message_box.h"
#include "engine/button.h"
#include "engine/edit_box.h"
#include "social/friends/friends_model.h"
#include "social/friends/windows.h"
#include "tables/social/ids.h"

namespace {

/// Has the buttons of all four tabs, and shows those of one.
struct ManagedRow {
    static constexpr auto kTemplate = "Panel_item";
    PlayerRow player;
    Button *apply, *ignore, *agree, *unfriend, *pardon;
    void bind(Binder& b) {
        player.bind(b);
        b("Button_send", apply)("Button_ignore", ignore)("Button_agree", agree);
        b("Button_deleteFriend", unfriend)("Button_remove", pardon);
    }

    void show(M_TYPE tab, int64_t id) {
        player.show(id);
        apply->set_visible(tab == M_TYPE::ADD);
        ignore->set_visible(tab == M_TYPE::APPLY);
        agree->set_visible(tab == M_TYPE::APPLY);
        unfriend->set_visible(tab == M_TYPE::DELETE);
        pardon->set_visible(tab == M_TYPE::BLACKLIST);
    }
};

struct ManagerLayout {
    static constexpr auto kLayout = "social/FriendsManager";
    TabBar* tabs;
    Widget *list, *empty, *adding, *answering;
    Label *count, *empty_text;
    TextEntry name;
    Button *search, *change, *all, *clear, *ignore_all, *agree_all;
    void bind(Binder& b) {
        b("tabs", tabs)("ListView_64", list)("emptyNode", empty)("txt_empty", empty_text)("Label_num", count);
        b("Panel_add", adding)("TextField_58", name)("Button_search", search)("Button_change", change);
        b("Button_all", all)("Button_clear", clear);
        b("Panel_apply", answering)("Button_ignoreAll", ignore_all)("Button_agreeAll", agree_all).row<ManagedRow>();
    }
};

std::string empty_list_text(M_TYPE tab) {
    switch (tab) {
        case M_TYPE::ADD: return get_game_text(62200022, "当前暂无好友数据");
        case M_TYPE::APPLY: return get_game_text(1635, "暂无好友申请");
        case M_TYPE::DELETE: return get_game_text(1636, "暂无好友,请添加好友");
        default: return get_game_text(1637, "这里空荡荡的");
    }
}

bool is_asked_already(int64_t player) {
    const auto& recommended = get_friend_model().getRecomList();
    const auto found = std::ranges::find(recommended, player, &ApplyItemStruct::mUid);
    return found != recommended.end() && found->mFlag > 0;
}

bool has_room_for_a_friend() {
    if (!get_friend_model().is_full()) return true;
    show_tips_pop(62200020, "好友数量已达上限");
    return false;
}

class FriendsManager : public QVBaseUI {
public:
    FriendsManager();

private:
    void add_search();
    void switch_to(M_TYPE tab);
    void updatePanelInfo();
    void fit_list();
    void show_row(ManagedRow& row, int64_t player);

    void look_up(RecommendKind kind) { JexSendMsgToS(JxGetRecommendListMsg{ui_.name.text(), kind}); }
    void apply_to(const std::vector<int64_t>& players);
    void agree(const std::vector<int64_t>& players);
    template <Message M>
    void confirm(const std::string& question, M request);

    ManagerLayout ui_;
    M_TYPE showType = M_TYPE::ADD;
    TableView* table_ = nullptr;
    RequestButton asking_{{ui_.all, ui_.ignore_all, ui_.agree_all}};
};

FriendsManager::FriendsManager() : ui_(load<ManagerLayout>()) {
    table_ = &add_row_table<ManagedRow>(*ui_.list, [this](ManagedRow& row, int index) {
        show_row(row, get_friend_model().players(showType)[static_cast<size_t>(index)]);
    });
    ui_.tabs->set_tabs({{1, "添加好友"}, {2, "好友申请"}, {3, "删除好友"}, {4, "黑名单"}}, 1,
                       [this](int tab) { switch_to(static_cast<M_TYPE>(tab)); });
    update_red_func2(*ui_.tabs->tab(static_cast<int>(M_TYPE::APPLY)), RID_FRIEND_103003);
    ui_.ignore_all->on_click([this] { asking_.send(JxIgnoreApplyOpMsg{get_friend_model().getApplyList()}); });
    ui_.agree_all->on_click([this] { agree(get_friend_model().getApplyList()); });
    add_search();
    listen(FRIENDS_UPDATE, [this] { updatePanelInfo(); });
    switch_to(M_TYPE::ADD);
    onActionScale();
    add_mask_touch();
}

void FriendsManager::add_search() {
    EditBox& field = *ui_.name.edit;
    field.set_limit(UNION_NM_MAX);
    field.on_edit([this](EditBox::Event) { ui_.clear->set_visible(!ui_.name.text().empty()); });
    ui_.search->on_click([this] { look_up(RECOMMEND_AGAIN); });
    ui_.clear->on_click([this] {
        ui_.name.edit->set_text({});
        look_up(RECOMMEND_AGAIN);
    });
    ui_.change->on_click([] { JexSendMsgToS(JxGetRecommendListMsg{{}, RECOMMEND_NEW}); });
    ui_.all->on_click([this] { apply_to(get_friend_model().players(M_TYPE::ADD)); });
    on_message(*this, [this](const JxAddFriendsOpMsgAck& reply) {
        if (reply.mRet != 0) return;
        show_tips_pop(62200021, "申请消息发送成功");
        look_up(RECOMMEND_AGAIN);  // the same players, with their new marks
    });
}

void FriendsManager::switch_to(M_TYPE tab) {
    showType = tab;
    if (tab == M_TYPE::ADD) look_up(RECOMMEND_NEW);
    if (tab == M_TYPE::APPLY) JexSendMsgToS(JxGetApplyListMsg{});
    if (tab == M_TYPE::BLACKLIST) JexSendMsgToS(JxGetBlackListMsg{});
    updatePanelInfo();
    table_->scroll_to({}, 0);
}

void FriendsManager::updatePanelInfo() {
    const FriendsModel& model = get_friend_model();
    const size_t listed = model.players(showType).size();
    table_->updateView(static_cast<int>(listed));
    fit_list();
    ui_.empty->set_visible(listed == 0);
    ui_.empty_text->set_text(empty_list_text(showType));
    ui_.count->set_text(showType == M_TYPE::BLACKLIST ? "黑名单数量：" + std::to_string(listed) : model.count_text());
    ui_.adding->set_visible(showType == M_TYPE::ADD);
    ui_.answering->set_visible(showType == M_TYPE::APPLY);

    const bool searching = !ui_.name.text().empty();
    ui_.clear->set_visible(searching);
    ui_.change->set_visible(!searching);
    ui_.all->set_visible(!searching);
}

/// Where no buttons stand below the list, it goes down to the window's end.
void FriendsManager::fit_list() {
    constexpr float kFoot = 130;
    const float more = showType == M_TYPE::ADD || showType == M_TYPE::APPLY ? 0 : kFoot;
    table_->set_position({0, -more});
    table_->set_size({ui_.list->size().w, ui_.list->size().h + more});
}

void FriendsManager::show_row(ManagedRow& row, int64_t player) {
    row.show(showType, player);
    const bool asked = is_asked_already(player);
    row.apply->set_picture(asked ? "A01Btns/button_3_4.png" : "A01Btns/button_3_2.png");
    row.apply->set_title(asked ? "已申请" : "申请");
    row.apply->on_click([this, player] { apply_to({player}); });
    row.ignore->on_click([player] { JexSendMsgToS(JxIgnoreApplyOpMsg{{player}}); });
    row.agree->on_click([this, player] { agree({player}); });
    row.unfriend->on_click([this, player] { confirm("是否从好友列表删除好友", JxDeleteFriendFromList{player}); });
    row.pardon->on_click([this, player] {
        confirm(get_game_text(2212, "是否将玩家从黑名单中删除"), JxRemovePlayerFromListMsg{player});
    });
}

void FriendsManager::apply_to(const std::vector<int64_t>& players) {
    if (std::ranges::all_of(players, is_asked_already)) {
        show_tips_pop(62200024, "已发出过申请");
    } else if (has_room_for_a_friend()) {
        JexSendMsgToS(JxAddFriendsOpMsg{players});
    }
}

void FriendsManager::agree(const std::vector<int64_t>& players) {
    if (has_room_for_a_friend()) JexSendMsgToS(JxAgreeApplyOpMsg{players});
}

template <Message M>
void FriendsManager::confirm(const std::string& question, M request) {
    openFuncBox({.text = question, .buttons = {{.on_click = [request] { JexSendMsgToS(request); }}, {}}}, {});
}

}  // namespace

void showManagerLayer() { open_one<FriendsManager>(); }
