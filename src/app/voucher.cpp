#include "app/voucher.h"

#include "device/app_life.h"
#include "device/web_service.h"
#include "net/login_inf.h"

Subscription req_my_voucher(std::function<void()> then) {
    const std::string form = "rid=" + std::to_string(get_role_id()) + "&sign_str=" + LCGetDeviceID();
    return JexHttpGetOrderID(true, get_url_of("getUserVoucher"), form, [then = std::move(then)](const WebReply& reply) {
        auto& balance = my_voucher();
        balance.reset();
        if (reply.arrived && reply.table.has("retCode"))
            balance = reply.table["retCode"].integer() == 1 ? reply.table["data"]["data"]["Voucher"].number() : 0;
        if (then) then();
    });
}
