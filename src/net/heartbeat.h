#pragma once

#include <limits>
#include <optional>

#include "net/message_node.h"

/// The client asks every three seconds whether the game server is there; the answer brings the server's clock.

inline constexpr int MSG_CS_HEART = 10001, MSG_SC_HEART = 10002;

struct JxMsgHeartCS {
    static constexpr int kId = MSG_CS_HEART;
    static constexpr auto kName = "MsgHeart";
    static constexpr bool kWatched = false, kResent = false;
    int32_t mKeepNum = 1;
    int64_t mPingMsec = 0;  // the client's milliseconds when it was sent
    void stream(Stream& s) { s(mKeepNum, mPingMsec); }
};

struct JxMsgHeartSC {
    static constexpr int kId = MSG_SC_HEART;
    static constexpr auto kName = "MsgHeart";
    int32_t mKeepNum = 0;
    int64_t mPingMsec = 0;  // the request's, given back
    int32_t mServerTime = 0;
    void stream(Stream& s) { s(mKeepNum, mPingMsec, mServerTime); }
};

void add_heart_messages(MessageCatalogue& all);

/// How long answers take, in milliseconds, for the debug display.
struct PingFigures {
    double latest = 0;
    double mean3 = 0, mean5 = 0;  // of so many samples, renewed when they are full
    double answered = -1;         // when the latest beat that was answered had left, by the steady clock
    void apply_ping_check(double milliseconds);

private:
    double sum3_ = 0, sum5_ = 0;
    int count3_ = 0, count5_ = 0;
};
PingFigures& ping_figures();

/// Keeps the game connection alive while the player is in the game, and gets it back when it is lost: when a message
/// can't leave, or when nothing at all has come for three beats. A slow server isn't a lost one: after each line that
/// was given up for its silence the next may be silent for longer, until a beat is answered in time. While the player
/// pays outside the client a silent line isn't lost either. The world shell has one; it shows the overlay and fetches
/// the player's data again.
class HeartBeat {
public:
    HeartBeat();
    ~HeartBeat();
    HeartBeat(const HeartBeat&) = delete;
    HeartBeat& operator=(const HeartBeat&) = delete;

    void start(double seconds);  // the first beat comes after so long
    void send_heart_beat();      // every tick: sends a beat when it is time
    void beat_now();             // tests the connection at once
    void enable_reconnect();     // nothing while it is under way, or when somebody else took the account
    void set_connected() { mbRecon = false; }
    void recv_repeat_login();  // somebody else took the account: no more beats, no reconnect
    void enter_background();
    void enter_foreground();

    bool reconnecting() const { return mbRecon; }
    bool taken_over() const { return mRepeatAc; }
    // By the steady clock
    double next_beat() const { return mNxtHeart; }
    double awaited_until() const { return mWaitTM; }  // 0: no answer is

    std::function<void()> on_reconnect;  // it begins: time for the overlay

private:
    static constexpr double HEART_BEAT = 3;
    static constexpr int kLostAt = 3, kMostPatience = 12;  // beats
    static constexpr double kLongAway = 120;  // seconds in the background after which no connection is trusted

    double mNxtHeart = std::numeric_limits<double>::infinity();
    double mWaitTM = 0;  // until then an answer is waited for
    double last_sent_ = 0;
    int unheard_ = 0;              // beats since anything came
    int patience_ = kLostAt;       // the line is lost after so many
    std::optional<double> mBckTM;  // since then the app is in the background
    bool mbRecon = false, mRepeatAc = false;
    Subscription answer_, heard_;
};

/// One beat, whatever the time: its answer sets the server's clock.
void send_heartbeat();

/// Takes the server's clock from an answer, as soon as it has been read.
void take_heartbeat(const JxMsgHeartSC& answer);
