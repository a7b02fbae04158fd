#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "base/event.h"
#include "base/json.h"

/// The shop that the client was installed from has an SDK of its own: it logs players in, takes payments and is told
/// about roles. A build without one has this class as it is: it does nothing and says so.
class ChannelSdk {
public:
    virtual ~ChannelSdk() = default;
    virtual std::string get_channel_id() const { return "desk"; }
    virtual bool is_skd_on() const { return false; }    // whether players log in through it
    virtual bool is_notice_on() const { return true; }  // false: it asks for the agreements by itself
    virtual std::string get_login_interface() const { return "getSdkUid"; }  // of the web service, for its accounts

    /// Asks for something: "start_sdk_login" and the like. False where the SDK can't be reached; how it went comes
    /// later, as an event.
    virtual bool call(std::string_view method, const std::string& argument);
};

ChannelSdk& channel_sdk();
void set_channel_sdk(std::shared_ptr<ChannelSdk> sdk);

/// One that plays its part from a script, for tests and for trying the screens around it.
class ScriptedSdk : public ChannelSdk {
public:
    std::string get_channel_id() const override { return "script"; }
    bool is_skd_on() const override { return true; }
    bool call(std::string_view method, const std::string& argument) override;

    /// What a call leads to; without a script it can't be reached.
    std::function<bool(std::string_view method, const std::string& argument)> script;
    std::string last_method, last_argument;
};

enum class SdkNews { Init, Login, Logout, Exit, Switch, PayEnd, RealName, SwitchServer };

struct SdkEvent {
    SdkNews news = SdkNews::Init;
    Json data;  // an object
    std::string result() const { return data.has("result") ? data["result"].as_text() : "nil"; }
    bool ok() const { return result() == "ok" || (news == SdkNews::Login && result() == "success"); }
};
inline constexpr EventKey<SdkEvent> EVN_SDK{"sdk"};

/// The SDK's way in, on the main thread. It can say the eight things above and nothing else.
void NtfApplySdkEvn(std::string_view name, const std::string& text);

// What the client asks for ------------------------------------------------------------------------------------------

bool init_qv_channel_sdk();  // answered by SdkNews::Init
bool init_only_sdk();
bool start_qv_sdk_login();  // answered by SdkNews::Login
bool switch_game_account();
inline bool switch_game_server() { return switch_game_account(); }

/// Starts a payment of this record. It must name an amount and the bill that the web service made for it.
bool start_qv_pay(Json payment);
bool update_qv_role(const Json& role);
bool call_sdk_func(std::string_view method);  // whatever else one shop's SDK can do

/// Whether the player is in the SDK's own screens: a login, a payment. Connections lost meanwhile can wait.
inline constexpr EventKey<bool> EVN_PAYING{"paying"};
bool is_sdk_show();
