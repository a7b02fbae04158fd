#include "territory/territory_tax.h"

#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/events.h"
#include "tables/constant.h"

namespace {

constexpr int32_t kTaxStateTime1 = 5122, kTaxStateTime3 = 5124;

bool brings_nothing(const JxGetTaxOneKeyMsgAck& reply) {
    const auto* mines = std::get_if<JxStructMineTax>(&reply.mTaxList);
    return !mines || (mines->mGoldItemList.empty() && mines->mRuneItemList.empty());
}

}  // namespace

QvLordTax::QvLordTax() {
    for (int32_t constant = kTaxStateTime1; constant <= kTaxStateTime3; ++constant) {
        if (const ConstCsv* row = get_const_of(constant)) mTaxStateTime.push_back({row->mCstValue, row->mCstValue2});
    }
}

void hear_tax_messages(QvMsgNode& world) {
    world.on([](const JxGetTaxTimeMsgAck& gathered) {
        if (gathered.mUid != get_role_id()) return;
        get_lord_tax().mCityTaxTime = gathered.mCityTaxSecond;
        get_lord_tax().mMineTaxTime = gathered.mMineTaxSecond;
    });
    world.on([](const JxGetTaxOneKeyMsgAck& reply) {
        if (reply.mRet != 0) return;
        QvLordTax& tax = get_lord_tax();
        tax.mObjMsg = reply;
        if (reply.mTaxType == TAX_CITY) {
            tax.mCityTaxTime = 0;
            tax.mCityUpdate = true;
            events().raise(LORD_RUN_UPDATE);
        }
        // Mines without output show no flag.
        if (reply.mTaxType == TAX_MINE || (reply.mTaxType == TAX_MINE_CHECK && brings_nothing(reply)))
            tax.mMineTaxTime = 0;
    });
}
