#include "login/agreement.h"

#include "app/base_config.h"
#include "base/game_text.h"
#include "common/popups/desc_view.h"
#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "device/settings.h"
#include "device/web_service.h"
#include "login/habits.h"

void AgreementLinks::open_on_click() const {
    yins->on_click([] { create_txt_desc_view("隐私协议", get_language_path() + "agree_yinsi.txt"); });
    zhuc->on_click([] { create_txt_desc_view("用户协议", get_language_path() + "agree_user.txt"); });
}

bool must_agree_first() {
    return login_habits().asks_for_agreement && is_base_cfg_on("NoteAgree") && channel_sdk().is_notice_on() &&
           !LCGetUserCfgBool("AgreeNote", false, "");
}

void post_start_app_logs() { post_report_data("StartApplication", LCGetBuildVer(), get_pre_ver()); }

QvNoteLgn::QvNoteLgn(std::function<void()> agreed) : BaseTip(Lock::Yes) {
    const auto ui = load<NoteLayout>();
    ui.links.open_on_click();
    ui.agree->on_click([this, agreed = std::move(agreed)] {
        init_only_sdk();
        LCSetUserCfgBool("AgreeNote", true, "");
        remove();
        agreed();
    });
    ui.close->on_click([] {
        LCSetUserCfgBool("AgreeNote", false, "");
        LCExitGameApp();
    });
}

QvXieYiLgn::QvXieYiLgn() : ui_(load<XieYiLayout>(Fit::Own)) {
    ui_.links.open_on_click();
    set_agreed(LCGetUserCfgBool("AgreeQv", false, ""));
    for (Widget* part : std::initializer_list<Widget*>{ui_.sel, ui_.words}) {
        part->on_click([this] {
            set_agreed(!agreed_);
            LCSetUserCfgBool("AgreeQv", agreed_, "");
        });
    }
}

void QvXieYiLgn::set_agreed(bool agreed) {
    agreed_ = agreed;
    ui_.flag->set_visible(agreed);
}
