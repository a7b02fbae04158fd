#include "login/entry.h"

#include "app/base_config.h"
#include "app/effects.h"
#include "app/my_servers.h"
#include "app/sdk_events.h"
#include "base/game_text.h"
#include "base/server_name.h"
#include "common/hub/game_world.h"
#include "common/kit/locks.h"
#include "common/popups/desc_view.h"
#include "common/popups/notice_view.h"
#include "device/app_life.h"
#include "device/browser.h"
#include "device/channel_sdk.h"
#include "device/package_list.h"
#include "device/settings.h"
#include "device/web_service.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/touch_catcher.h"
#include "login/account.h"
#include "login/agreement.h"
#include "login/habits.h"
#include "login/loading.h"
#include "login/sdk_account.h"
#include "login/server_list.h"
#include "login/server_panel.h"
#include "login/splash.h"
#include "login/update.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "protocol/catalogue.h"

namespace {

constexpr double kCalm = 30;         // seconds in the game until the rest of the client is downloaded
constexpr double kSdkPatience = 30;  // until the shop's SDK must have said that it is ready

/// A part of the entry that has a layout of its own and fills the screen like it.
template <class Layout>
struct Part : BaseNode {
    Part() : ui(load<Layout>()) {}
    Layout ui;
};

void cover_screen(Node& picture) {
    const Size whole = screen().whole();
    picture.set_anchor({0.5f, 0.5f});
    picture.set_position({whole.w / 2, whole.h / 2});
    NtfScaleNodeMax(picture, whole);
}

}  // namespace

/// The fortress keeps its size, so that the game's name stays above it: a broad screen sees more of the land around.
void LoginPictureLayout::fit_to_screen() const {
    cover_screen(*picture);
    picture->set_scale(std::max(picture->scale().x, 1.f));
    for (Node* part : {far_sky, far_tide, far_land}) part->set_visible(screen().dw > 0);
}

QvLoginEntry::QvLoginEntry() : picture_(load<LoginPictureLayout>()) {
    set_name("entryLogin");
    picture_.fit_to_screen();
    set_visible(false);
    auto& part = add(make_node<Part<LoginOptionsLayout>>(), 310);
    options_ = part.ui;
    wire_options();
    listen(EVN_LGN_EVN, [this] { run_login_cmd(); });
    listen(EVN_WORLD_READY, [this] { enable_fader_out(); });
    if (must_agree_first()) {
        add(make_node<QvNoteLgn>([this] { after_click_agree(); }), 51000);
    } else {
        after_click_agree();
    }
}

void QvLoginEntry::wire_options() {
    updateVerInfor();
    options_.options->set_visible(false);
    options_.notice->on_click([this] {
        if (login_habits().shows_news) {
            show_login_notice(this);
        } else {
            browser_open_url(get_notice_url());
        }
    });
    options_.badge->on_click([] { create_json_desc_view(1000); });
    options_.badge->set_touch_enabled(false);  // nobody reads while the client still loads
}

void QvLoginEntry::updateVerInfor() {
    options_.version->set_text(format_game_text(1019, "V%s.%s", {LCGetBuildVer(), get_cur_res_ver()}));
}

void QvLoginEntry::show_ver_inf(bool show) { options_.version->set_visible(show); }

// Before the login ----------------------------------------------------------------------------------------------------

void QvLoginEntry::after_click_agree() {
    post_start_app_logs();
    requestPackCfg();
    if (mbDwnEnd && login_habits().asks_for_agreement) try_start_dwn_pack();  // such phones don't wait for the splash
}

/// Which parts of the client are missing. Builds that hold everything have no such list.
void QvLoginEntry::requestPackCfg() {
    const std::string url = get_pack_url();
    mbDwnEnd = url.empty();
    if (mbDwnEnd) return;
    add(make_node<TouchCatcher>(), 1000).set_name("PckLock");
    package_list_ = &add(make_node<NeededFile>(NeededFile::Wish{
        .url = url,
        .url_of_build = get_build_cfg_value("PackUrl"),
        .failure = get_game_text("Oth135", "获取资源配置失败"),
        .take = [this](const std::string& content) { return DownloadPackCfgEnd(content); },
    }));
    if (mbSplash) package_list_->hold_failure();
    package_list_->fetch();
}

bool QvLoginEntry::DownloadPackCfgEnd(const std::string& list) {
    if (!get_pack_dwn_mgr().parse_base_pack_inf(list)) return false;
    mbDwnEnd = true;
    if (!mbSplash) try_start_dwn_pack();
    return true;
}

void QvLoginEntry::prepaire_login() {
    set_visible(true);
    mbSplash = false;
    if (package_list_) package_list_->release_failure();
    if (mbDwnEnd) try_start_dwn_pack();
}

void QvLoginEntry::try_start_dwn_pack() {
    mbDwnEnd = false;
    add(make_node<QvGmUpdate>(QvGmUpdate::Then{
            .end_update = [this](double percent) { end_update(percent); },
            .updateVerInfor = [this] { updateVerInfor(); },
        }),
        1000);
}

void QvLoginEntry::end_update(double percent) {
    if (Node* lock = child("PckLock")) lock->remove();
    add(make_node<QvGmLoad>(data_load_steps(), percent, [this] { end_load(); }), 1000);
}

void QvLoginEntry::end_load() {
    options_.options->set_visible(true);
    if (!get_login_img().empty()) show_login_picture();
    if (!login_habits().shows_news) return run_login_cmd();
    show_login_notice(this, [this] { run_login_cmd(); });
}

/// The one that the build's configuration names, in place of the usual one.
void QvLoginEntry::show_login_picture() {
    Image& picture = add(make_node<Image>(get_login_img()), 8);
    picture.set_name("Bkg2Img");
    cover_screen(picture);
    NtfRunfadeOut(*picture_.picture, 0.5, 0.5, [usual = picture_.picture] { usual->remove(); });
}

// The login -----------------------------------------------------------------------------------------------------------

void QvLoginEntry::run_login_cmd() {
    if (channel_sdk().is_skd_on()) return start_sdk();
    const OwnParty party = own_party();
    const auto log_in = [self = Weak<QvLoginEntry>(this), id = party.id] {
        if (self) self->get_ui_login().start_qv_login(id);
    };
    if (!party.is_new || save_settings()) return log_in();
    popups().openTipBox({.text = "这台设备现在无法保存数据，新账号下次可能找不回来",
                         .buttons = {{.name = "仍然登录", .on_click = log_in}},
                         .locked = true,
                         .stays = true});
}

/// Once the SDK is ready it shows its own login, where the player may take as long as he likes.
void QvLoginEntry::start_sdk() {
    listen(EVN_SDK, [this](const SdkEvent& event) {
        if (event.news == SdkNews::Init || event.news == SdkNews::Login) stop_timer("sdk");
        if (event.news == SdkNews::Login) on_custom_evn_sdklogin(event);
    });
    lock_global_touch(TouchLock::Channel);
    after(kSdkPatience, show_sdk_failure, "sdk");
    if (init_qv_channel_sdk()) return;
    stop_timer("sdk");
    show_sdk_failure();
}

void QvLoginEntry::on_custom_evn_sdklogin(const SdkEvent& event) {
    free_global_touch(TouchLock::Channel);
    if (!event.ok()) return connect_try_end("登陆失败或取消, 请稍候再试(0x003)");
    get_ui_login().start_sdk_login(event.data);
}

QvLgnLogin& QvLoginEntry::get_ui_login() {
    if (Node* login = child("LgnUI")) return static_cast<QvLgnLogin&>(*login);
    return add(make_node<QvLgnLogin>(QvLgnLogin::Then{
                   .show_service_panel = [this] { show_service_panel(); },
                   .show_ver_inf = [this](bool show) { show_ver_inf(show); },
               }),
               300);
}

void QvLoginEntry::show_service_panel() {
    if (Node* old = child("SvrsAll")) old->remove();
    show_ver_inf(true);
    options_.badge->set_touch_enabled(true);
    add(make_node<QvLgnServer>([this](QvLgnLogin::Progress progress) {
            show_ver_inf(false);
            get_ui_login().enter_server(std::move(progress));
        }),
        300);
}

void QvLoginEntry::enable_fader_out() {
    get_pack_dwn_mgr().start_dwn_thread(kCalm);
    NtfRunfadeOut(*this, 0.2, 0.5, [this] {
        EndWaitLock();
        remove();
    });
}

// Where every session begins ------------------------------------------------------------------------------------------

namespace {

/// Nobody is logged in, no line is open, and every message is known.
void init_base_environment() {
    get_qvlogin_inf() = {};
    web_identity().user_id = web_identity().role_id = 0;
    set_cur_svrid(0);
    jex_net().ShutdownAll();
    add_all_messages(get_packet_mgr().catalogue);
    create_battle_bag();
}

}  // namespace

void add_login() { GetMyGMSvr().change_server = open_server_switch; }

void open_login() {
    web_identity().must_agree = must_agree_first;
    QvLoginEntry* entry = show_view(Layer::Main, make_node<QvLoginEntry>(), {.numbered = false, .z = 500});
    init_base_environment();
    show_view(Layer::Main, make_node<QvSplash>([entry = Weak<QvLoginEntry>(entry)] {
                  if (entry) entry->prepaire_login();
              }),
              {.numbered = false, .z = 510});
}
