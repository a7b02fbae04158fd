// One line to write in: the player's new name, that of his guild, or a gift code.

#include "app/layers.h"
#include "app/shared_values.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/edit_box.h"
#include "engine/image.h"
#include "net/message_node.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "profile/profile.h"
#include "profile/windows.h"
#include "protocol/player_info.h"
#include "purchase/road.h"
#include "tables/constant.h"
#include "tables/error_text.h"
#include "tables/profile/ids.h"

namespace {

constexpr size_t kLongestGiftCode = 20;
constexpr int32_t kFreeNames = 2;  // the first is the one that the player began with

/// Whose name changes, and on what terms.
struct Renaming {
    std::string current, hint;
    TextRule rule;
    int32_t price_constant = 0;
    bool free = false;
    bool checks_gems = false;  // else the server alone does
    std::function<void(const std::string&)> send;

    int32_t price_item() const { return get_const_whole(price_constant); }
    double price() const { return get_const_value2(price_constant); }
};

void rename_to(const std::string& name, const Renaming& terms) {
    if (name == terms.current && !name.empty()) return show_tips_pop(46000105, "名称相同，请重新输入");
    if (!meets_rule(name, terms.rule)) return;
    if (terms.checks_gems && !terms.free && static_cast<double>(get_battle_bag().get_my_gems()) < terms.price()) {
        return show_tips_pop(46000003, "钻石不足");
    }
    global_event_node()->hold(accept_text(name, terms.rule, terms.send));  // the pop-up is gone by then
}

struct EntryLayout {
    static constexpr auto kLayout = "profile/UserFunShow01";
    Label *title, *price, *action, *owned;
    TextEntry entry;
    Widget *naming, *cost;
    Image *price_icon, *owned_icon;
    Button *ok, *cancel, *redeem;
    void bind(Binder& b) {
        b("txt_title", title)("inputBg", entry)("naming", naming)("owned/icon", owned_icon)("owned/num", owned);
        b("btn_ok", ok)("costIcon", cost)("costIcon/icon", price_icon)("costIcon/num", price)("txt_action", action);
        b("btn_cancel", cancel)("btn_get", redeem);
    }
};

class UserFunView : public BaseTip {
public:
    UserFunView();  // for a gift code
    explicit UserFunView(const Renaming& terms);

private:
    void begin(std::string_view title, size_t limit, bool for_name);

    EntryLayout ui_ = load<EntryLayout>();
};

void UserFunView::begin(std::string_view title, size_t limit, bool for_name) {
    ui_.title->set_text(title);
    ui_.entry.edit->set_limit(limit);
    ui_.entry.trim_while_typing();
    ui_.naming->set_visible(for_name);
    ui_.redeem->set_visible(!for_name);
}

UserFunView::UserFunView() {
    const std::string request = get_game_text(2166, "请输入兑换码");
    begin(request, kLongestGiftCode, false);
    ui_.redeem->on_click([this, request] {
        if (meets_rule(ui_.entry.text(), {.empty = request})) use_gift_code(ui_.entry.text());
    });
}

UserFunView::UserFunView(const Renaming& terms) {
    begin(get_game_text(2167, "名称设置"), UNION_NM_MAX, true);
    ui_.entry.edit->set_placeholder(terms.hint);
    for (Image* icon : {ui_.price_icon, ui_.owned_icon}) icon->set_picture(getItemIconByCfgID(terms.price_item()));
    const auto show_gems = [this] {
        ui_.owned->set_text(get_num_show_by_type(static_cast<double>(get_battle_bag().get_my_gems()), NUM_SHOW_TYPE1));
    };
    listen(BAG_UPDATE, show_gems);
    show_gems();
    ui_.cost->set_visible(!terms.free);
    ui_.price->set_text(get_num_show_by_type(terms.price(), NUM_SHOW_TYPE1));
    ui_.action->set_text(terms.free ? get_game_text(1323, "免费") : get_game_text(1013, "确定"));
    ui_.cancel->on_click([this] { onClose(); });
    ui_.ok->on_click([this, terms] {
        rename_to(ui_.entry.text(), terms);
        onClose();
    });
}

void open_entry(Owned<UserFunView> view) {
    session().get<ViewSlot<UserFunView>>().open(Layer::Main, [&] { return std::move(view); });
}

std::string unfit_name() { return get_game_text(3200, "昵称异常，请重新输入"); }

/// This reply says 1 for success, so nobody else tells its refusals.
void send_name(const std::string& name) {
    const auto tell_refusal = [](const JxMsgOpPlayerInfoACK& reply) {
        if (reply.mRet != 1) show_pop_tips(error_text(reply.kId, reply.mRet).value_or(unfit_name()));
    };
    global_event_node()->hold(wait_for_message(tell_refusal), JxMsgOpPlayerInfoACK::kId);
    if (begin_for_all(JxMsgOpPlayerInfo::kId)) JexSendMsgToS(JxMsgOpPlayerInfo{UPDATENICK, name});
}

}  // namespace

void open_gift_code() { open_entry(make_node<UserFunView>()); }

void open_rename() {
    // Whether the next name is free, only the last one's answer tells; where it is lost, his data do. He reads that he
    // has to wait, and they are asked for.
    constexpr int kRenaming = JxMsgOpPlayerInfo::kId;
    const JexPacketMgr& packets = get_packet_mgr();
    if (packets.is_under_way(kRenaming) || packets.is_in_doubt(kRenaming)) return void(begin_for_all(kRenaming));
    const BatOBJBag& bag = get_battle_bag();
    open_entry(make_node<UserFunView>(Renaming{
        .current = bag.mNick,
        .hint = get_game_text(2169, "请输入1-6个字的新名称"),
        .rule = {18, get_game_text(3067, "名称为空，请重新输入"), get_game_text(1089, "名称过长，请重新输入"),
                 unfit_name()},
        .price_constant = USER_NAME_SET_COST,
        .free = bag.mNameSetNum < kFreeNames,
        .checks_gems = true,
        .send = send_name,
    }));
}

void open_guild_rename(const std::string& current, std::function<void(const std::string&)> send) {
    open_entry(make_node<UserFunView>(Renaming{
        .current = current,
        .hint = get_game_text(2175, "请输入2-6字节的新名称"),
        .rule = {21, get_game_text(3066, "公会名称为空，请重新输入"), get_game_text(3063, "公会名称过长，请重新输入"),
                 unfit_name()},
        .price_constant = UID_NAME_SET,
        .send = std::move(send),
    }));
}
