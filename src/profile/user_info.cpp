// The player's own card, behind his picture in the top bar, and the way to all that he can change about himself.

#include "app/base_config.h"
#include "app/buttons.h"
#include "app/debug.h"
#include "app/on_message.h"
#include "app/sounds.h"
#include "app/view.h"
#include "app/voucher.h"
#include "base/game_text.h"
#include "common/cells/player_row.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/text_entry.h"
#include "common/kit/view_slot.h"
#include "debug/network_panel.h"
#include "device/app_life.h"
#include "device/settings.h"
#include "engine/button.h"
#include "engine/image.h"
#include "net/login_inf.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/handbook.h"
#include "profile/windows.h"
#include "protocol/guild.h"
#include "purchase/vip.h"
#include "social/card/hero_synopsis.h"
#include "tables/profile/ids.h"
#include "tables/purchase/ids.h"

namespace {

struct ProfileLayout {
    static constexpr auto kLayout = "profile/UserInfo";
    Label *title, *nick, *vip_level, *power, *level, *server, *role, *guild, *version, *vouchers;
    Widget *head_place, *new_avatar, *voucher_line;
    PlayerIconNode* head;
    Image* vip;
    HeroShelf team;
    Button *avatars, *rename, *gift_code, *settings, *debug;
    void bind(Binder& b) {
        b("txt_title", title)("headBg", head_place)("head", head)("NdRed", new_avatar)("btn_gear", avatars);
        b("name/txt", nick)("name/icon", vip)("Label_7", vip_level)("change", rename)("bat/txt", power);
        b("Lv/txtVal", level)("Service/txtVal", server)("Id/txtVal", role)("Union/txtVal", guild);
        b("VoucherNd", voucher_line)("VoucherNd/txtVal", vouchers)("ResVer", version)("heroes", team);
        b("btn2", gift_code)("btn3", settings)("btnDebug", debug);
    }
};

std::vector<QvBagHERO> main_team_heroes() {
    const BatOBJBag& bag = get_battle_bag();
    std::vector<QvBagHERO> heroes;
    const QvBatTeam* team = bag.get_main_bat_team();
    if (!team) return heroes;
    for (const auto& [slot, member] : team->mHero) {
        if (const QvBagHERO* hero = bag.get_bag_hero(member.mDbID)) heroes.emplace_back(*hero).rebuild_props();
    }
    return heroes;
}

class UserInfo : public BaseTip {
public:
    UserInfo();

private:
    void add_ways_on();
    void add_debug_entries();
    void ask_for_the_rest();
    void updateView();
    void show_vouchers();

    ProfileLayout ui_;
};

UserInfo::UserInfo() : ui_(load<ProfileLayout>()) {
    add_ways_on();
    add_debug_entries();
    update_red_func2(*ui_.head_place, RID_USER_201020);
    ui_.new_avatar->set_visible(check_new_head_red());
    listen(ROLE_REF_RED, [this](bool waits) { ui_.new_avatar->set_visible(waits); });
    for (const auto* change : {&NAME_UPDATE, &INFO_INIT, &LEVEL_CHANGE, &POWER_UPDATE, &EVN_VIP_DATA}) {
        listen(*change, [this] { updateView(); });
    }
    listen(BAG_UPDATE, [this] { show_vouchers(); });
    updateView();
    show_vouchers();
    ask_for_the_rest();
}

void UserInfo::add_ways_on() {
    const auto leads = [](Widget* widget, void (*open)()) {
        widget->on_click([open] {
            play_public_click_sound();
            open();
        });
    };
    leads(ui_.head_place, [] { showPersonalSet(); });
    leads(ui_.avatars, [] { showPersonalSet(); });
    leads(ui_.rename, open_rename);
    leads(ui_.gift_code, open_gift_code);
    leads(ui_.settings, openUserSetShow);
    leads(ui_.vip, [] { get_main_ctrl().onGoToMoudle(SID_MIN_WANG); });
}

void UserInfo::add_debug_entries() {
    const auto show_switch = [this] {
        change_btn_normal(*ui_.debug, is_debug(), "common/KAI02.png", "common/KAI01.png");
    };
    ui_.debug->set_visible(debug_on());
    ui_.debug->on_click([show_switch] {
        const bool on = !is_debug();
        LCSetUserCfgBool("DebugOn", on);
        show_switch();
        events().raise(EVN_DEBUG_OP, on);
    });
    show_switch();
    open_debug_view_by_touches(*ui_.title, [this] { onClose(); });
}

void UserInfo::ask_for_the_rest() {
    hold(req_my_voucher());
    ui_.guild->set_text(get_battle_bag().mUnionId == 0 ? get_game_text(2077, "暂无") : "");
    on_message(*this, [this](const JxUnionReifRs& guild) {
        if (guild.mUnionId == get_battle_bag().mUnionId) ui_.guild->set_text(plain_line(guild.mUName));
    });
    if (const int64_t guild = get_battle_bag().mUnionId; guild > 0) JexSendMsgToS(JxUnionReifRq{guild});
}

void UserInfo::updateView() {
    const BatOBJBag& bag = get_battle_bag();
    ui_.head->updateView(own_head());
    ui_.nick->set_text(plain_line(bag.mNick));
    ui_.vip->set_picture(getVipIconRes());
    ui_.vip_level->set_text(std::to_string(getVipLevel()));
    ui_.server->set_text(get_qvlogin_inf().mLastSvrNm);
    ui_.level->set_text(std::to_string(bag.mPlyLvl));
    ui_.role->set_text(std::to_string(get_role_id()));
    ui_.power->set_text(get_num_show1(static_cast<double>(bag.get_main_power())));
    ui_.version->set_text(format_game_text(1019, "V%s.%s", {LCGetBuildVer(), get_cur_res_ver()}));
    ui_.team.show(main_team_heroes());
}

void UserInfo::show_vouchers() {
    const auto count = static_cast<int64_t>(my_voucher().value_or(0));
    ui_.vouchers->set_text(std::to_string(count));
    ui_.voucher_line->set_visible(count > 0);
}

}  // namespace

void showUserInfo() { open_one<UserInfo>(); }
