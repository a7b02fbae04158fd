#include "relic_run/screen/main_screen.h"

#include "app/buttons.h"
#include "app/countdown.h"
#include "app/debug.h"
#include "app/layers.h"
#include "app/on_message.h"
#include "base/game_text.h"
#include "base/times.h"
#include "battle/course/result.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/kit/locks.h"
#include "common/kit/names.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "common/popups/in_turn.h"
#include "debug/gm.h"
#include "device/web_service.h"
#include "double_reward/double_reward.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "player/bag_update.h"
#include "player/events.h"
#include "player/popups.h"
#include "protocol/battle.h"
#include "relic_run/cards/bags.h"
#include "relic_run/cards/card_view.h"
#include "relic_run/cards/prize_choice.h"
#include "relic_run/map/floor_map.h"
#include "relic_run/model/run.h"
#include "relic_run/reds.h"
#include "relic_run/rooms/handlers.h"
#include "relic_run/rooms/run_boxes.h"
#include "relic_run/screen/prize_preview.h"
#include "relic_run/screen/room_battle.h"
#include "tables/relic_run/ids.h"
#include "tables/shop/ids.h"
#include "tables/special_items.h"

namespace {

constexpr double kSecondsToOpen = 9;                     // slow servers answer within eight
constexpr float kDoubleTipBelowTop = 302, kMedal = 120;  // beside the help

struct HeldCount {
    Image* icon;
    Label* count;
    void bind(Binder& b) { b("icon_count", icon)("txt_count", count); }
    void show(int32_t item, int64_t held) const {
        const Size size = icon->size();
        icon->set_picture(getItemIconByCfgID(item));
        icon->set_size(size);
        count->set_text(std::to_string(held));
    }
};

struct RunLayout {
    static constexpr auto kLayout = "relic_run/YJiMain";
    Widget *frame, *entry, *map, *preview_box, *preview, *doubled;
    Label *clock, *floor, *castle_life;
    HeldCount tickets, stamps;
    Progress *climbed, *castle;
    Button *back, *help, *revive, *shop, *heroes, *properties;
    void bind(Binder& b) {
        b("frame", frame)("YYJiEntry", entry)("YjMapICN", map)("times", clock)("floor", floor);
        b("view", preview_box)("view/item", preview)("doubled", doubled);
        b("ticket", tickets)("sign", stamps)("prog2", climbed)("castle/bar", castle)("castle/txt_bar", castle_life);
        b("btnBack", back)("help", help)("btnTicket", revive)("btnShop", shop)("btnCard", heroes)("btnBag", properties);
    }
};

void wait_for_run() {
    RunWaitLock({.seconds = kSecondsToOpen, .text = get_game_text(1005, "正在获取，请稍后..."), .dimmed = false});
}

class QvYJMain : public RunScreen {
public:
    QvYJMain();

    void open(Owned<Node> dialog, int z, std::function<void()> again) override;
    void show_click_effect(RoomAt at, std::function<void()> then) override {
        if (map_) map_->show_click_effect(at, std::move(then));
    }
    void set_active_field(RoomAt at, RoomWait wait) override { pending_ = {at, wait}; }
    void create_battle_scn(RoomAt at) override;
    void fly_to_bag(Node& card, bool unit) override;
    void onClose() override;

private:
    void init_yj_main();
    void show_if_doubled();
    void add_debug_buttons();
    void update_yij_data(const QvYJSvrInf& record, int32_t reset_flag);
    void catch_up();
    void look_again() { outdated_ = true, catch_up(); }
    void reset_yj_entry();
    void show_run();
    void update_yij_ticket();
    void create_yj_active_over();
    void open_life_back();
    void quick_challenge(RoomAt at);
    bool apply_active_field(RoomWait come, std::vector<QvShopGoods> goods = {});

    void hear_run();
    void on_sc_msg_754(const QvYJSCBuyTicket& reply);
    void on_goods(ShopId shop, const std::vector<QvShopGoods>& goods);

    struct Pending {
        RoomAt at;
        RoomWait wait;
    };

    RunLayout ui_;
    Node& dialogs_;
    Weak<QvYJMap> map_;
    Weak<> room_dialog_, over_box_;
    struct Dialog {
        Weak<> node;
        std::function<void()> again;
    };
    std::vector<Dialog> opened_;                  // which come back after a break, the lowest first
    std::vector<std::function<void()>> reopens_;  // what is to come back once the cards have come anew
    std::optional<Pending> pending_;
    std::unique_ptr<RoomBattle> battle_;
    bool outdated_ = false;  // the line has been broken since the run was told
    bool mSvrInit = true;    // it still waits for the run
};

QvYJMain::QvYJMain() : ui_(load<RunLayout>()), dialogs_(add(make_node<Node>(), 400)) {
    set_name("MainYJ");
    set_touch_enabled(true);
    const auto too_late = [this] { show_tips_pop(3007, "异界遗迹进入失败"), remove(); };
    after(kSecondsToOpen, too_late, "opening");
    wait_for_run();
    on_message(*this, [this](const QvYJSCInit& told) {
        if (mSvrInit || (outdated_ && visible())) update_yij_data(told.mYJiInf, told.mYJiRst);
    });
    on_message(*this, [this](const QvYJSCReset& told) { update_yij_data(told.mYJiInf, 0); });
}

// The run comes, at first or anew -------------------------------------------------------------------------------------

void QvYJMain::update_yij_data(const QvYJSvrInf& record, int32_t reset_flag) {
    stop_timer("opening");
    if (!std::exchange(outdated_, false)) opened_.clear(), reopens_.clear();  // another run
    for (Dialog& dialog : std::exchange(opened_, {})) {
        if (dialog.node) reopens_.push_back(std::move(dialog.again));
    }
    dialogs_.remove_children();
    pending_.reset();
    if (const RunFault fault = relic_run().update_yij_data(record, reset_flag); fault != RunFault::None) {
        EndWaitLock();
        if (fault == RunFault::NoMap) {
            show_tips_pop(3007, "异界遗迹进入失败");
        } else {
            show_tips_pop(3008, "异界遗迹数据异常");
        }
        return onClose();
    }
    if (std::exchange(mSvrInit, false)) init_yj_main();
    if (visible()) wait_for_run();  // until the cards are there; a battle goes on meanwhile
    reset_yj_entry();
    show_run();
    update_yij_ticket();
    count_down(*ui_.clock, {.end = relic_run().resets_at(), .words = to_hh_mm_ss});
    JexSendMsgToS(QvYJCSCrdPol{});
    JexSendMsgToS(QvYJCSHelpCrd{});
    create_yj_active_over();
}

/// A prize, a revive or the cards may have been lost with the line, and what is refused may stand otherwise on the
/// server. A battle is first fought to its end.
void QvYJMain::catch_up() {
    if (outdated_ && visible()) JexSendMsgToS(QvYJCSInit{});
}

void QvYJMain::init_yj_main() {
    ui_.frame->set_visible(true);
    show_if_doubled();
    ui_.preview->add(make_prize_preview(ui_.preview->size()));
    ui_.back->on_click([this] { onClose(); });
    ui_.help->on_click([] { openRuleDescView(SID_CSD); });
    ui_.revive->on_click([this] { open_life_back(); });
    ui_.heroes->on_click([this] { create_yij_hero_bag(*this); });
    ui_.properties->on_click([this] { create_yij_card_bag(*this); });
    ui_.shop->on_click([this] {
        pending_.reset();
        post_report_data("ChangeConvy", ui_.shop->name());
        get_main_ctrl().onGoToMoudle(SID_SHOP_10203);
    });
    if (is_debug()) add_debug_buttons();

    listen(RELIC_RUN_UPDATE, [this] { show_run(); });
    listen(EVN_CNY_REFNUM, [this] { update_yij_ticket(); });
    listen(BAG_UPDATE, [this] { update_yij_ticket(); });
    listen(EVN_CNY_ENTRY, [this](bool shown) { ui_.entry->set_visible(shown); });
    for (const auto* doubt : {&EVN_RECONNECTED, &EVN_GETS_EVN, &VERDICT_MISSED})
        listen(*doubt, [this] { look_again(); });
    hear_run();
}

/// The preview makes room for the medal: below the bar it would lie on a room.
void QvYJMain::show_if_doubled() {
    if (getActDoubleSysID() != SID_CSD) return;
    const Size box = ui_.preview_box->size();
    ui_.doubled->set_visible(true);
    ui_.preview_box->set_size({box.w - kMedal, box.h});
    show_double_tip(*this, SID_CSD, 299, size().h - kDoubleTipBelowTop);
}

void QvYJMain::add_debug_buttons() {
    const auto add_button = [this](const std::string& title, float height, std::function<void()> pressed) {
        Button& button = ui_.entry->add(cerate_btn_debug(title), 300);
        button.set_position({ui_.entry->size().w - 45, height});
        button.on_click(std::move(pressed));
    };
    add_button(get_game_text(1015, "重置"), 40, [] { lock_world_touch(), send_gm_msg(GM_RESETCONVEY); });
    add_button("山洞", 90, [] { create_GMView(GM_CONVEY_SET); });
}

void QvYJMain::reset_yj_entry() {
    ui_.map->remove_children();
    RoomTouches touches{.enter =
                            [this](RoomAt at) {
                                pending_.reset();  // what he waited for there opens nothing here
                                touch_room(*this, at);
                            },
                        .quick_challenge = [this](RoomAt at) { quick_challenge(at); },
                        .open_chest = [this] { create_yj_choice_card(*this); }};
    map_ = &ui_.map->add(make_node<QvYJMap>(ui_.map->size(), std::move(touches)));
}

void QvYJMain::show_run() {
    const RunProgress& progress = relic_run().progress();
    ui_.climbed->set_percent(static_cast<float>(progress.percent()));
    ui_.floor->set_text(
        format_text("第%d/%d层", {std::min(progress.get_cur_floor(), progress.floors()), progress.floors()}));
    const auto life = static_cast<int>(std::ceil(relic_run().castle().share() * 100 - 1e-6));
    ui_.castle->set_percent(static_cast<float>(life));
    ui_.castle_life->set_text(std::to_string(life) + "%");
}

void QvYJMain::update_yij_ticket() {
    ui_.tickets.show(yj_ticket_item(), get_yj_tick_count());
    ui_.stamps.show(ITEM_BATCOIN, get_yj_signed_count());
}

void QvYJMain::create_yj_active_over() {
    if (!relic_run().try_close_yji()) {
        if (over_box_) over_box_->remove();
        return;
    }
    pending_.reset();
    if (!over_box_) over_box_ = &dialogs_.add(make_yj_over_box(), kBag);
}

void QvYJMain::onClose() {
    events().raise(EVN_SHOW_LORD, g_lord_show());
    dispatcher_yj_red_evn();
    remove();
}

// For map, dialogs and cards ------------------------------------------------------------------------------------------

void QvYJMain::open(Owned<Node> dialog, int z, std::function<void()> again) {
    if (z == kRoomDialog && room_dialog_) room_dialog_->remove();
    Node& opened = dialogs_.add(std::move(dialog), z);
    if (z == kRoomDialog) room_dialog_ = &opened;
    std::erase_if(opened_, [](const Dialog& before) { return !before.node; });
    if (again) opened_.push_back({&opened, std::move(again)});
}

void QvYJMain::open_life_back() {
    create_yj_life_back(*this, [this] { open_life_back(); });
}

void QvYJMain::fly_to_bag(Node& card, bool unit) {
    const auto middle_of = [this](const Node& node) {
        return from_world(node.to_world({node.size().w / 2, node.size().h / 2}));
    };
    const Vec2 from = middle_of(card), to = middle_of(unit ? *ui_.heroes : *ui_.properties);
    Node& flying = add(card.detach(), 300);
    if (auto* touchable = dynamic_cast<Widget*>(&flying)) touchable->set_touch_enabled(false);
    flying.set_position(from);
    flying.run(sequence({parallel({move_to(0.6, to), scale_to(0.6, 0.01f)}), remove_self()}));
}

void QvYJMain::quick_challenge(RoomAt at) {
    if (create_yj_choice_card(*this)) return;
    lock_world_touch();
    JexSendMsgToS(QvYJCSJump{relic_run().get_yj_map_id(), at.floor, at.room});
}

void QvYJMain::create_battle_scn(RoomAt at) {
    const auto show_map = [this](bool shown) {
        set_visible(shown);
        events().raise(EVN_SHOW_LORD, shown && g_lord_show());
        events().raise(EVN_CNY_ENTRY, shown);
    };
    pending_ = {at, RoomWait::Revive};  // where it costs the castle, a revive leads back here
    battle_ = std::make_unique<RoomBattle>(at);
    const auto back = [this, show_map] {
        show_map(true);
        after(0, [this] { catch_up(); });  // behind the battle's own reports
    };
    if (battle_->start(back)) show_map(false);
}

/// True where a room waited for this, and can still be entered.
bool QvYJMain::apply_active_field(RoomWait come, std::vector<QvShopGoods> goods) {
    if (!pending_ || pending_->wait != come) return false;
    const RoomAt at = std::exchange(pending_, {})->at;
    if (!relic_run().progress().can_enter(at)) return false;
    delay_run_field_handler(*this, at, come, std::move(goods));
    return true;
}

// The server's replies ------------------------------------------------------------------------------------------------

void QvYJMain::hear_run() {
    on_message(*this, [this](const QvYJSCCrdPol& part) {
        relic_run().take(part);
        if (!part.isLast()) return;
        EndWaitLock();
        for (const auto& again : std::exchange(reopens_, {})) again();
    });
    on_message(*this, [this](const QvYJSCHelpCrd& squad) {
        relic_run().take(squad);
        apply_active_field(RoomWait::Squad);
    });
    on_message(*this, [](const QvYJSCCrdSub&) {});  // the wounds hold, whatever it says
    on_message(*this, [this](const QvYJSCJump& reply) {
        if (reply.mResult != 0) {
            show_tips_pop(1209, "操作失败");
            look_again();
        } else if (reply.mMapID == relic_run().get_yj_map_id()) {
            relic_run().ntf_server_field_pass({reply.mMapLv, reply.mLvIndex});
        }
    });
    on_message(*this, [this](const QvYJSCCrdSelPol& offer) {
        relic_run().take(offer);
        open_in_turn(Unasked::Gift, "relic_prize", [view = Weak(this)] {  // behind the battle's result
            if (QvYJMain* run = view.get()) create_yj_choice_card(*run);
        });
    });
    on_message(*this, [this](const QvYJSCCardSel& choice) {
        if (relic_run().take(choice)) return events().raise(EVN_CNY_CLOSE_SEL, choice.mSelCard);
        show_tips_pop(3023, "操作失败, 请重新选择(" + std::to_string(choice.mSubResult) + ")");
        look_again();  // is it still due?
    });
    on_message(*this, [this](const BatMsgSCStart& reply) { outdated_ |= reply.mCode == BATTLE_RET_SYSDATA; });
    listen(EVN_MSG_748, [this](const RoomNews& news) {
        if (news.mState == CNY_ROOM_INIT) {
            look_again();
        } else {
            create_yj_active_over();
        }
        if (news.mState == CNY_ROOM_SELECT) run_field_msg_748(*this, news.at);
    });
    listen(EVN_MSG_758, [this](const RoomResultNews& news) {
        for (const QvYJCardCFG& card : news.cards) show_gained_card(*this, card);
    });
    on_message(*this, [this](const QvYJSCBuyTicket& reply) { on_sc_msg_754(reply); });
    on_message(*this, [this](const JexMsgShopGet& shop) { on_goods(shop.mShopId, shop.mGoodsList); });
    on_message(*this, [this](const YJMsgSCShopGet& shop) { on_goods(shop.mShopId, shop.mGoodsList); });
}

void QvYJMain::on_sc_msg_754(const QvYJSCBuyTicket& reply) {
    if (!relic_run().take(reply)) {
        show_tips_pop(3010, "异界遗迹票购买失败(" + std::to_string(reply.mSubResult) + ")");
        look_again();
    } else if (!apply_active_field(RoomWait::Revive)) {
        show_tips_pop(3009, "异界遗迹门票购买成功, 可以继续战斗了");
    }
}

void QvYJMain::on_goods(ShopId shop, const std::vector<QvShopGoods>& goods) {
    if (shop == SHOP_RELIC_RUN && apply_active_field(RoomWait::Goods, goods)) EndWaitLock();
}

}  // namespace

void show_room_items(const std::vector<CfgCountPair>& items) {
    std::vector<Reward> rewards;
    for (const auto& [item, count] : items) rewards.push_back({ItemDT{item, count}});
    if (!rewards.empty()) show_reward_window(std::move(rewards));
}

void create_yiji_main() {
    load_all_yiji_csv();
    session().get<ViewSlot<QvYJMain>>().open(Layer::Main, [&] { return make_node<QvYJMain>(); }, {.hide_before = true});
    JexSendMsgToS(QvYJCSInit{});
}
