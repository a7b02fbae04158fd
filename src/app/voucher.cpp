#include "app/voucher.h"

#include "device/app_life.h"
#include "device/web_service.h"
#include "net/login_inf.h"

Subscription req_my_voucher(std::function<void(int64_t)> callback) {
    const std::string form = "rid=" + std::to_string(get_role_id()) + "&sign_str=" + LCGetDeviceID();
    return JexHttpGetOrderID(true, get_url_of("getUserVoucher"), form,
                             [callback = std::move(callback)](const WebReply& reply) {
                                 if (reply.table["retCode"].integer() != 1) return;
                                 callback(reply.table["data"]["data"]["Voucher"].integer());
                             });
}
