#include "login/server_list.h"

#include "app/base_config.h"
#include "app/decor.h"
#include "app/my_servers.h"
#include "app/restart.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "base/level_text.h"
#include "base/server_name.h"
#include "common/hub/game_world.h"
#include "common/kit/locks.h"
#include "device/settings.h"
#include "engine/label.h"
#include "player/battle_bag.h"
#include "player/popups.h"

namespace {

constexpr double kListPatience = 10;  // seconds for the first page
constexpr int kListRequest = 1;

/// Where the next login goes straight to, if it is a switch (`SetGSwitchOn`).
void remember_choice(const ServerItem& server) {
    LCSetUserCfgInt("SwitchSvrId", server.wholeid, "");
    LCSetUserCfgStr("SwitchSvrName", server.wholename, "");
    LCSetUserCfgInt("SwitchSvrStat", server.wholestat, "");
}

/// The row at this place, made where there is none. Those that are there stay: a finger may be on one.
template <class Row>
Row& row_at(List& list, size_t index) {
    Node* old = list.row(static_cast<int>(index));
    return old ? static_cast<RowNode<Row>*>(old)->row : list.add_row<Row>();
}

std::vector<int32_t> my_server_ids() {
    std::vector<int32_t> ids;
    for (const auto& [id, server] : GetMyGMSvr().getMySvrDT()) ids.push_back(id);
    return ids;
}

}  // namespace

void GroupRow::show(const ServerGroup& group, bool chosen) {
    title->set_text(group.mTitle);
    ground->set_picture(chosen ? "login/xuanzhonganniu.png" : "login/weixuanzhonganniu.png");
}

void ServerRow::show(int32_t id, const ServerItem* server) {
    const auto& roles = GetMyGMSvr().getMySvrDT();
    const auto role = roles.find(id);
    const bool known = role != roles.end(), has_level = known && role->second.mLevel > 0;
    level->set_visible(has_level);
    icon->set_visible(known && !has_level);
    if (known) level->set_text(level_text(role->second.mLevel));
    nick->set_text(known ? role->second.mNick : "");
    name->set_text(server ? server->wholename : "");
    state->set_visible(server);
    state_name->set_visible(server);
    if (server) show_server_state(server->wholestat, *state, *state_name);
}

QvLgnChange::QvLgnChange(For what, std::function<void()> chosen)
    : ui_(load<ServerListLayout>()), what_(what), chosen_(std::move(chosen)) {
    add_huawen_for_bg(*ui_.bkg1, 46, 45, 36);
    ui_.close->on_click([this] { onClose(); });
    add_mask_touch().on_click([this] { onClose(); });  // without a sound
    RunWaitLock({.seconds = kListPatience, .text = get_game_text(1005, "正在获取，请稍后..."), .late = [this] {
                     list_is_late();
                 }});
    on_message(*this, [this](const JxMsgHistorySvrSC&) { refresh(); });
    requre_page_servers(1);
}

void QvLgnChange::onClose() {
    EndWaitLock();
    remove();
}

/// Nobody gets into the game without a server; who is there loses nothing.
void QvLgnChange::list_is_late() {
    if (what_ == For::Login) return connect_try_end("获取服务器列表超时, 请稍候再试(0x004)");
    onClose();
    show_tips_pop("获取服务器列表超时, 请稍候再试");
}

void QvLgnChange::requre_page_servers(int number) {
    hold(ask_for_servers(number, [this, number](const ServerPage& page) { on_php_servers(number, page); }),
         kListRequest);
}

void QvLgnChange::on_php_servers(int number, const ServerPage& page) {
    if (page.result == ServerPage::Refused) return show_response_msg(page.retMsg);
    if (page.result == ServerPage::Empty) return;
    groups_.dispatch_to_group(page.servers);
    if (number == 1) EndWaitLock();
    refresh();
    if (number < page.pages && !page.servers.empty()) requre_page_servers(number + 1);
}

/// After each page, and when the login server has told where the player has roles.
void QvLgnChange::refresh() {
    groups_.set_mine(my_server_ids());
    if (!selected_) selected_ = groups_.first_with_servers();  // later pages move nothing away under a finger
    show_groups();
    update_content_listview();
}

void QvLgnChange::show_response_msg(const std::string& reason) {
    const std::string text = get_game_text(1006, "获取服务器列表失败, 请稍候再试");
    popups().openTipBox({.text = reason.empty() ? text : "(" + text + reason + ")", .buttons = {{}, {}}});
}

// Groups --------------------------------------------------------------------------------------------------------------

void QvLgnChange::show_groups() {
    const auto groups = groups_.all();
    for (size_t i = 0; i < groups.size(); ++i) {
        auto& row = row_at<GroupRow>(*ui_.titleLst, i);
        row.show(*groups[i], groups[i] == selected_);
        row.row->on_click([this, group = groups[i]] { on_click_title_item(*group); });
    }
    ui_.titleLst->set_bounce(ui_.titleLst->most_offset().y > 0);
}

void QvLgnChange::on_click_title_item(const ServerGroup& group) {
    if (&group == selected_) return;
    play_public_click_sound();
    selected_ = &group;
    show_groups();
    ui_.svrList->jump_to_start();
    update_content_listview();
}

void QvLgnChange::update_content_listview() {
    const std::vector<int32_t> ids = selected_ ? selected_->servers : std::vector<int32_t>();
    for (size_t i = 0; i < ids.size(); ++i) {
        const ServerItem* server = groups_.find(ids[i]);
        auto& row = row_at<ServerRow>(*ui_.svrList, i);
        row.show(ids[i], server);
        row.row->on_click(server ? [this, server = *server] { on_click_content_item(server); }
                                 : std::function<void()>());
    }
    while (ui_.svrList->count() > static_cast<int>(ids.size())) ui_.svrList->remove_row(ui_.svrList->count() - 1);
}

// Choosing ------------------------------------------------------------------------------------------------------------

void QvLgnChange::on_click_content_item(const ServerItem& server) {
    if (what_ == For::Login) return apply_select_server_infor(server);
    if (server.wholeid == get_cur_svrid()) return popups().openTipBox({.text = get_game_text(1121, "服务器相同")});
    const auto change = [self = Weak<QvLgnChange>(this), server] {
        SetGSwitchOn(true);
        if (self) self->apply_select_server_infor(server);
        OnClickResartGame("ChangeServer");
    };
    popups().openTipBox({.text = get_game_text(1122, "是否切换服务器"), .buttons = {{.on_click = change}}});
}

void QvLgnChange::apply_select_server_infor(const ServerItem& server) {
    choose_server(server);
    remember_choice(server);
    play_public_back_sound();
    const auto chosen = std::move(chosen_);
    onClose();
    if (chosen) chosen();
}

void open_server_switch() {
    const BatOBJBag& bag = get_battle_bag();  // the role has grown since the login server told of it
    GetMyGMSvr().addMySvrDT({{static_cast<int32_t>(get_cur_svrid()), bag.mPlyLvl, bag.mNick}});
    show_view(Layer::Main, make_node<QvLgnChange>(QvLgnChange::For::Switch));
}
