#pragma once

#include "app/view.h"
#include "engine/button.h"
#include "login/needed_file.h"

class QvLgnLogin;
struct SdkEvent;

struct LoginPictureLayout {
    static constexpr auto kLayout = "logins/QvLgnBkg";
    Node *picture, *far_sky, *far_tide, *far_land;
    void bind(Binder& b) { b("BkgImg", picture)("far_sky", far_sky)("far_tide", far_tide)("far_land", far_land); }
    void fit_to_screen() const;
};

struct LoginOptionsLayout {
    static constexpr auto kLayout = "logins/QvLgnOpt";
    Node* options;
    Button *notice, *badge;
    Label* version;
    void bind(Binder& b) { b("OptLGN", options)("btnNotice", notice)("btnAge", badge)("VerLabel", version); }
};

/// What carries the player from the splash into the game, in this order: an agreement where the shop wants one, the
/// update, the game's data, the news, the login, the choice of a server. It fades when the world behind it is ready.
class QvLoginEntry : public QVBaseUI {
public:
    QvLoginEntry();

    void prepaire_login();  // the splash goes

private:
    void wire_options();
    void after_click_agree();
    void requestPackCfg();
    bool DownloadPackCfgEnd(const std::string& list);
    void try_start_dwn_pack();
    void end_update(double percent);
    void end_load();
    void show_login_picture();
    void updateVerInfor();
    void show_ver_inf(bool show);

    void run_login_cmd();
    void start_sdk();
    void on_custom_evn_sdklogin(const SdkEvent& event);
    QvLgnLogin& get_ui_login();
    void show_service_panel();
    void enable_fader_out();

    LoginPictureLayout picture_;
    LoginOptionsLayout options_;
    NeededFile* package_list_ = nullptr;
    bool mbSplash = true;   // it still covers the entry
    bool mbDwnEnd = false;  // which parts are missing is known, and the update hasn't begun
};

void add_login();

/// Shows splash and login: the beginning of every session.
void open_login();
