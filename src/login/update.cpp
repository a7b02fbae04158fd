#include "login/update.h"

#include <algorithm>

#include "app/base_config.h"
#include "app/resources.h"
#include "app/update_check.h"
#include "base/game_text.h"
#include "device/app_life.h"
#include "device/browser.h"
#include "device/package_list.h"
#include "login/needed_file.h"
#include "player/popups.h"

namespace {

/// The button stays: the page may not open, or he closes it too early.
void offer_new_app(const std::string& text, const std::string& page) {
    const auto go = [page] {
        offer_new_app(get_game_text(3212, "已转游戏新版本更新页面"), page);
        browser_open_url(page);
    };
    popups().openTipBox({.text = text,
                         .buttons = {{.name = get_game_text(3210, "新版本"), .on_click = go}},
                         .locked = true,
                         .stays = true});
}

constexpr double kReadingTime = 1;  // seconds for the last words before the client begins anew

std::string downloading() { return get_game_text(96000004, "正在为您下载/更新游戏资源..."); }

}  // namespace

QvGmUpdate::QvGmUpdate(Then then) : then_(std::move(then)) {}

void QvGmUpdate::onEnter() {
    if (bar_) return;
    set_size(parent()->size());
    bar_ = &QvProgBar::add_to(*this);
    look_for_versions();
}

void QvGmUpdate::look_for_versions() {
    add(make_node<NeededFile>(NeededFile::Wish{
            .url = get_verinf_url(),
            .url_of_build = get_build_cfg_value("VerInfUrl"),
            .failure = get_game_text("Oth136", "获取更新配置失败"),
            .take = [this](const std::string& content) { return decide(content); },
            .on_try =
                [this] {
                    bar_->set_tip1_text(get_game_text(96000001, "正在获取游戏本地资源信息..."));
                    bar_->set_tip2_text(get_game_text(96000002, "正在检查更新，请稍后..."));
                    bar_->set_prog_percent(0);
                },
            .on_failure = [this] { bar_->set_tip1_text(get_game_text("Oth136", "获取更新配置失败")); },
        }))
        .fetch();
}

bool QvGmUpdate::decide(const std::string& version_file) {
    auto offer = read_version_file(version_file, LCGetBuildVer(), get_cur_res_ver());
    if (!offer) return false;
    offer_ = std::move(*offer);
    if (offer_.app_page.empty()) {
        start_download();
    } else {
        send_to_new_app(offer_.app_page);
    }
    return true;
}

void QvGmUpdate::send_to_new_app(const std::string& page) {
    bar_->set_tip1_text(get_game_text(3212, "已转游戏新版本更新页面"));
    offer_new_app(get_game_text(3211, "游戏新版本已发布, 请下载新版本进行游戏"), page);
}

// Downloading ---------------------------------------------------------------------------------------------------------

void QvGmUpdate::start_download() {
    std::vector<PackageFile> files;
    for (const QvPckInf& part : get_pack_dwn_mgr().get_login_list()) files.insert(files.begin(), part.file);
    const int32_t installed = get_cur_res_ver();
    for (const PackageFile& package : offer_.packages) {
        if (package.version > installed) files.push_back(package);  // an earlier run may have got some of them
    }
    if (files.empty()) return finish();

    progress_ = DownloadProgress(static_cast<int>(files.size()));
    bar_->set_prog_percent(0);
    bar_->set_tip1_text(get_game_text(96000015, "正在为您下载资源包..."));
    bar_->set_tip2_text(downloading());
    thread_ = std::make_unique<JexDwnResThrd>();
    thread_->AttachHandler([this](int event, int value, const std::string& text) { on_event(event, value, text); });
    for (PackageFile& file : files) thread_->AddDwnItemZip(std::move(file));
    thread_->StartDownLoad();
}

void QvGmUpdate::on_event(int event, int value, const std::string& description) {
    switch (event) {
        case VALT_DOWN_PROG: show_progress(false, value, description); break;
        case VALT_UNZ_PROG: show_progress(true, value, description); break;
        case VALT_REF_VERS: take_installed(value, description); break;
        case VALT_ERR_CODE: ask_after_failure(); break;
        case VALT_DOWN_LOAD:
            if (value == 1) {
                bar_->set_tip1_text(get_game_text(96000015, "正在为您下载资源包..."));
                bar_->set_tip2_text(downloading() + "  (" + progress_.count() + ")");
            } else if (value == 0) {
                bar_->set_tip1_text(get_game_text(1109, "资源已更新"));
                finish();
            }
            break;
        case VALT_UNZIP_ON:
            if (value != 1) break;
            bar_->set_tip1_text(get_game_text(96000007, "正在为您解压载资源包..."));
            bar_->set_tip2_text(get_game_text(96000014, "正在为您解压/安装资源，请稍后..."));
            break;
        default: break;
    }
}

void QvGmUpdate::show_progress(bool unpacking, int value, const std::string& description) {
    bar_->set_prog_percent(progress_.report(unpacking, value));
    if (unpacking) return;
    const std::string speed = make_speed_desc(description);
    bar_->set_tip2_text(downloading() + "  (" + progress_.count() + (speed.empty() ? "" : ",  " + speed) + ")");
}

void QvGmUpdate::take_installed(int version, const std::string& description) {
    progress_.finish_package();
    installed_any_ = true;
    if (version > 0) {
        if (write_res_ver(std::max(version, get_cur_res_ver()))) {
            installed_version_ = true;
            then_.updateVerInfor();
        } else {  // the next session would fetch it again, and the one after that
            skip_update_check();
            show_tips_pop("这台设备现在无法保存更新，下次启动会重新下载");
        }
    } else {
        get_pack_dwn_mgr().pack_down_over(description);
    }
}

/// A package that is broken on the server stays broken. Without a newer version the game can be played as it is, and
/// nobody asks for that version again until the next login; without a part that it needs, it can't.
void QvGmUpdate::ask_after_failure() {
    thread_.reset();
    bar_->set_tip1_text(get_game_text(96000005, "资源更新失败, 请检查网络情况..."));
    bar_->set_tip2_text(get_game_text(96000006, "资源更新失败, 请重试..."));
    const auto then = [this](void (QvGmUpdate::*go_on)()) {
        return [self = Weak<QvGmUpdate>(this), go_on] {
            if (self) (self.get()->*go_on)();
        };
    };
    MessageBox box{.text = get_game_text(1108, "资源更新异常, 请重试"),
                   .buttons = {{.name = get_game_text(1012, "重试"), .on_click = then(&QvGmUpdate::start_download)}},
                   .locked = true,
                   .stays = true};
    if (get_pack_dwn_mgr().get_login_list().empty()) {
        box.buttons.push_back({.name = "先进入游戏", .on_click = [go_on = then(&QvGmUpdate::finish)] {
                                   skip_update_check();
                                   go_on();
                               }});
    }
    popups().openTipBox(std::move(box));
}

void QvGmUpdate::finish() {
    thread_.reset();
    if (installed_any_) reload_resources();
    if (installed_version_) {
        bar_->set_tip1_text(get_game_text(1127, "即将自动重启应用新资源"));
        after(kReadingTime, LCRestartClient);
        return;
    }
    remove();
    then_.end_update(progress_.percent());
}
