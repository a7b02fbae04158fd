#include "net/heartbeat.h"

#include <algorithm>
#include <utility>

#include "base/clock.h"
#include "base/owner.h"
#include "base/times.h"

namespace {

int64_t milliseconds() { return static_cast<int64_t>(game_clock().steady() * 1000); }

}  // namespace

void add_heart_messages(MessageCatalogue& all) { all.add<JxMsgHeartCS, JxMsgHeartSC>(); }

PingFigures& ping_figures() { return session().get<PingFigures>(); }

void PingFigures::apply_ping_check(double milliseconds) {
    latest = milliseconds;
    const auto refresh = [&](double& mean, double& sum, int& count, int size) {
        sum += milliseconds;
        if (++count < size) return;
        mean = sum / size;
        sum = 0;
        count = 0;
    };
    refresh(mean3, sum3_, count3_, 3);
    refresh(mean5, sum5_, count5_, 5);
}

void send_heartbeat() { JexSendMsgToS(JxMsgHeartCS{.mPingMsec = milliseconds()}); }

void take_heartbeat(const JxMsgHeartSC& answer) {
    set_server_time(answer.mServerTime);
    if (answer.mPingMsec < 0 || answer.mPingMsec > milliseconds()) return;  // no beat of this client
    ping_figures().apply_ping_check(static_cast<double>(milliseconds() - answer.mPingMsec));
    ping_figures().answered = static_cast<double>(answer.mPingMsec) / 1000;
}

HeartBeat::HeartBeat()
    : answer_(wait_for_message([this](const JxMsgHeartSC&) {
          mWaitTM = 0;
          if (ping_figures().latest < HEART_BEAT * 1000) patience_ = kLostAt;
      })),
      heard_(events().on(EVN_GUIDE_WAIT, [this](const AnyMessage&) { unheard_ = 0; })) {
    get_packet_mgr().needs.enable_reconnect = [this] { enable_reconnect(); };
}

HeartBeat::~HeartBeat() {
    if (auto* packets = session().find<JexPacketMgr>()) packets->needs.enable_reconnect = nullptr;
}

void HeartBeat::start(double seconds) { mNxtHeart = game_clock().steady() + seconds; }

void HeartBeat::send_heart_beat() {
    const double now = game_clock().steady();
    if (mWaitTM > 0 && now >= mWaitTM) {
        mWaitTM = 0;
        ping_figures().apply_ping_check((now - last_sent_) * 1000);  // no answer yet: at least that long
    }
    if (mbRecon || now < mNxtHeart) return;
    if (unheard_ >= patience_ && !get_packet_mgr().paying()) {
        patience_ = std::min(2 * patience_, kMostPatience);
        return enable_reconnect();
    }
    get_packet_mgr().ask_again();
    ++unheard_;
    last_sent_ = now;
    mNxtHeart = mWaitTM = now + HEART_BEAT;
    send_heartbeat();
}

void HeartBeat::beat_now() {
    if (mRepeatAc) return;
    mWaitTM = 0;
    unheard_ = 0;  // what has come while nobody looked is still to be read
    start(0);
    send_heart_beat();
}

void HeartBeat::enable_reconnect() {
    const auto connection = jex_net().GetNet(NET_GAME);
    if (mRepeatAc || mbRecon || !connection) return;
    mbRecon = true;
    if (on_reconnect) on_reconnect();
    connection->ReconnectServer();
}

void HeartBeat::recv_repeat_login() {
    mWaitTM = 0;
    mNxtHeart = std::numeric_limits<double>::infinity();
    mRepeatAc = true;
}

void HeartBeat::enter_background() { mBckTM = game_clock().steady(); }

void HeartBeat::enter_foreground() {
    mbRecon = false;
    const double now = game_clock().steady();
    if (now - std::exchange(mBckTM, std::nullopt).value_or(now) >= kLongAway) {
        enable_reconnect();
    } else {
        beat_now();
    }
}
