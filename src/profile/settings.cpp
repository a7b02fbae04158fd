// The two windows of the settings. They differ in which switches they have, and the first one also has the account.

#include <span>

#include "app/buttons.h"
#include "app/my_servers.h"
#include "app/render_stats.h"
#include "app/sounds.h"
#include "app/view.h"
#include "battle/world/display.h"
#include "common/hub/campaign_tab.h"
#include "common/kit/locks.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "device/settings.h"
#include "device/web_service.h"
#include "engine/button.h"
#include "engine/slider.h"
#include "player/popups.h"
#include "profile/windows.h"

namespace {

struct SettingSwitch {
    const char *key, *name;
    bool at_first;

    bool is_on() const { return LCGetUserCfgBool(key, at_first); }
};

constexpr SettingSwitch kLifeBars{"BarHP", "战斗血条", true}, kLifeTexts{"TxtHP", "伤害与暴击文字", true},
    kShadows{"ShadowOn", "单位阴影", true}, kIdleShow{"BatAutoOn", "挂机战斗表演", true},
    kFrameStats{"RenderStats", "帧率统计", false}, kAllNumbers{"UnAtkNum", "始终显示输出数字", true},
    kNextBattle{"AutoMainBAT", "连续战斗", false};
constexpr SettingSwitch kFirstSwitches[] = {kLifeBars, kLifeTexts, kShadows, kIdleShow, kFrameStats, kAllNumbers};
constexpr SettingSwitch kMoreSwitches[] = {kLifeBars, kLifeTexts, kShadows, kIdleShow, kFrameStats, kNextBattle};

struct SwitchLine {
    Widget* root;
    Label* name;
    Button* button;
    void bind(Binder& b) { b.self(root)("txt_name", name)("switch", button); }

    void show(const SettingSwitch& setting) {
        root->set_name(setting.key);
        name->set_text(setting.name);
        change_btn_normal(*button, setting.is_on(), "common/KAI02.png", "common/KAI01.png");
    }
};

struct SettingsLayout {
    static constexpr auto kLayout = "profile/UserSetShow";
    Label* title;
    Widget *window, *account;
    std::array<SwitchLine, 6> switches;
    Slider *music, *sound;
    Button *agreement, *privacy, *other_account, *other_server, *more;
    void bind(Binder& b) {
        b("bg", window)("txt_title", title)("switch_{n}", switches)("Slider_25", music)("Slider_26", sound)("other",
                                                                                                            more);
        b("user", account)("btn1", agreement)("btn2", privacy)("btnx", other_account)("btn4", other_server);
    }
};

void OnClickSwitchAccount() {
    lock_global_touch(TouchLock::Moment, 1);
    post_report_data("ResartGame", "KeySwitchAccount");
    switch_game_account();
    LCExitGameApp(true);
}

void bind_volume(Slider& slider, bool audible, double volume, void (*set)(double)) {
    slider.set_percent(static_cast<float>(volume * 100));
    slider.set_touch_enabled(audible);
    slider.set_grey(!audible);
    slider.on_change([set](float percent) { set(percent * 0.01); });
}

class UserSettings : public BaseTip {
public:
    enum class Page { First, More };
    explicit UserSettings(Page page);

    void onClose() override;

private:
    void add_switches(std::span<const SettingSwitch> settings);
    void add_account();

    SettingsLayout ui_;
    bool had_idle_show_ = kIdleShow.is_on();
};

UserSettings::UserSettings(Page page) : ui_(load<SettingsLayout>()) {
    add_switches(page == Page::First ? kFirstSwitches : kMoreSwitches);
    bind_volume(*ui_.music, is_music_on(), get_music_vol(), update_music_vol);
    bind_volume(*ui_.sound, is_sound_on(), get_sound_vol(), update_sound_vol);
    ui_.sound->on_let_go([](float) { play_public_click_sound(); });  // so that one hears how loud that is
    if (page == Page::First) {
        add_account();
        return;
    }
    ui_.title->set_text("更多设置");
    ui_.account->set_visible(false);
    ui_.window->set_size({ui_.window->size().w, ui_.window->size().h - ui_.account->size().h});
}

void UserSettings::add_switches(std::span<const SettingSwitch> settings) {
    for (size_t i = 0; i < ui_.switches.size(); ++i) {
        SwitchLine& line = ui_.switches[i];
        line.show(settings[i]);
        line.button->on_click([&line, &setting = settings[i]] {
            LCSetUserCfgBool(setting.key, !setting.is_on());
            line.show(setting);
        });
    }
}

void UserSettings::add_account() {
    ui_.agreement->on_click([] { create_txt_desc_view("用户协议", "Z20Text/agree_user.txt"); });
    ui_.privacy->on_click([] { create_txt_desc_view("隐私协议", "Z20Text/agree_yinsi.txt"); });
    ui_.other_account->on_click([] {
        popups().openTipBox({.text = "确定要切换帐号吗？", .buttons = {{"切换", OnClickSwitchAccount}, {"返回"}}});
    });
    ui_.other_server->on_click([] { GetMyGMSvr().change_server(); });
    ui_.more->on_click([] { openUserSetGame(); });
}

void UserSettings::onClose() {
    UpdateBattleSet();
    show_render_stats(kFrameStats.is_on());
    CampaignTab* campaign = get_auto_battle_scene();
    if (campaign && kIdleShow.is_on() != had_idle_show_) campaign->prepaire_battle_auto();
    remove();
}

void open_settings(UserSettings::Page page) {
    auto& slot = session().get<ViewSlot<UserSettings>>();
    if (UserSettings* open = slot.get()) open->onClose();
    slot.open(Layer::Main, [&] { return make_node<UserSettings>(page); });
}

}  // namespace

void openUserSetShow() { open_settings(UserSettings::Page::First); }
void openUserSetGame() { open_settings(UserSettings::Page::More); }
