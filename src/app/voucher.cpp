#include "app/voucher.h"

#include <utility>

#include "base/owner.h"
#include "device/app_life.h"
#include "device/web_service.h"
#include "net/login_inf.h"
#include "player/bag_update.h"

namespace {

struct Voucher {
    std::optional<double> mVoucher;
};

}  // namespace

std::optional<double> my_voucher() { return session().get<Voucher>().mVoucher; }

void set_my_voucher(std::optional<double> yuan) {
    if (std::exchange(session().get<Voucher>().mVoucher, yuan) != yuan) events().raise(BAG_UPDATE);
}

Subscription req_my_voucher(std::function<void()> then) {
    const std::string form = "rid=" + std::to_string(get_role_id()) + "&sign_str=" + LCGetDeviceID();
    return JexHttpGetOrderID(true, get_url_of("getUserVoucher"), form, [then = std::move(then)](const WebReply& reply) {
        std::optional<double> balance;
        if (reply.arrived && reply.table.has("retCode"))
            balance = reply.table["retCode"].integer() == 1 ? reply.table["data"]["data"]["Voucher"].number() : 0;
        set_my_voucher(balance);
        if (then) then();
    });
}
