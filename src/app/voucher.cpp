#include "app/voucher.h"

#include <algorithm>
#include <utility>

#include "app/timers.h"
#include "base/owner.h"
#include "device/app_life.h"
#include "device/web_service.h"
#include "net/login_inf.h"
#include "player/bag_update.h"

namespace {

constexpr double kSoon = 20, kRarely = 300;

struct Voucher {
    std::optional<double> mVoucher;
    bool in_doubt = false;  // it is asked for again,
    double pause = kSoon;   // after so many seconds
    Subscription again;
};

void ask_again_soon() {
    Voucher& voucher = session().get<Voucher>();
    if (std::exchange(voucher.in_doubt, true)) return;
    add_common_timer(voucher.pause, [] {
        session().get<Voucher>().in_doubt = false;
        session().get<Voucher>().again = req_my_voucher();
    });
    voucher.pause = std::min(2 * voucher.pause, kRarely);  // a service that has failed isn't pressed
}

void take_answer(const WebReply& reply, std::optional<double> told) {
    if (!reply.arrived || !reply.table.has("retCode")) return ask_again_soon();
    session().get<Voucher>().pause = kSoon;
    if (told || !my_voucher()) set_my_voucher(told.value_or(0));  // who is refused from the start has none
}

}  // namespace

std::optional<double> my_voucher() { return session().get<Voucher>().mVoucher; }

void set_my_voucher(std::optional<double> yuan) {
    if (std::exchange(session().get<Voucher>().mVoucher, yuan) != yuan) events().raise(BAG_UPDATE);
}

Subscription req_my_voucher(std::function<void(std::optional<double>)> then) {
    const std::string form = "rid=" + std::to_string(get_role_id()) + "&sign_str=" + LCGetDeviceID();
    return JexHttpGetOrderID(true, get_url_of("getUserVoucher"), form, [then = std::move(then)](const WebReply& reply) {
        std::optional<double> told;
        if (reply.arrived && reply.table["retCode"].integer() == 1)
            told = reply.table["data"]["data"]["Voucher"].number();
        take_answer(reply, told);
        if (then) then(told);
    });
}
