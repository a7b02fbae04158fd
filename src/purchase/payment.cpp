#include "purchase/payment.h"

#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "player/hand_downs.h"

Json create_pay_arg(double amount, std::string_view description, std::string_view goods) {
    const BatOBJBag& bag = get_battle_bag();
    const QvLoginInf& login = get_qvlogin_inf();
    return Json::Fields{{"Agent", "dqsdk_hmwt"},
                        {"GoodsId", goods},
                        {"Count", 1},
                        {"Amount", amount},
                        {"MyBill", ""},
                        {"IsTest", 0},
                        {"RoleVIP", std::to_string(VIP_LEVEL.ask())},
                        {"Balance", std::to_string(bag.get_my_gems())},
                        {"PayDesc", description},
                        {"GoodsDesc", description},
                        {"RoleName", bag.mNick},
                        {"ZoneName", login.mLastSvrNm},
                        {"PartyName", bag.mUnionId},
                        {"ExtraInf", std::to_string(login.mLastSvrID)},
                        {"RoleId", std::to_string(login.role_id)},
                        {"RoleLevel", std::to_string(bag.mPlyLvl)},
                        {"ZoneId", std::to_string(login.mLastSvrID)},
                        {"RoleUid", std::to_string(login.user_id)},
                        {"RolecTme", std::to_string(bag.mRoleTM)},
                        {"MoneyType", 0}};
}
