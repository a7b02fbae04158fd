#include "territory/territory_tax.h"

#include <algorithm>

#include "net/login_inf.h"
#include "net/message_node.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "tables/constant.h"
#include "tables/territory/ids.h"
#include "territory/events.h"

namespace {

constexpr double kMineCheckPause = 100;

bool brings_nothing(const JxGetTaxOneKeyMsgAck& reply) {
    const auto* mines = std::get_if<JxStructMineTax>(&reply.mTaxList);
    return !mines || (mines->mGoldItemList.empty() && mines->mRuneItemList.empty());
}

}  // namespace

QvLordTax::QvLordTax() {
    for (const ConstantId constant : {CIDEnum::taxStateTime1, CIDEnum::taxStateTime2, CIDEnum::taxStateTime3}) {
        if (const ConstCsv* row = get_const_of(constant)) mTaxStateTime.push_back({row->mCstValue, row->mCstValue2});
    }
}

bool QvLordTax::is_due(double seconds) const {
    return std::ranges::any_of(mTaxStateTime, [seconds](const Threshold& from) { return seconds > from.time; });
}

QvLordTax::Due QvLordTax::count_on(double dt, Sources sources) {
    if (sources.cities) mCityTaxTime += dt;
    if (sources.miners) mMineTaxTime += dt;
    if (!canSendTaxMsg && (mSendTaxMsgTime += dt) >= kMineCheckPause) mSendTaxMsgTime = 0, canSendTaxMsg = true;

    if (is_due(mCityTaxTime) && std::exchange(mCityUpdate, false)) return Due::CityFlags;
    if (is_due(mMineTaxTime) && std::exchange(canSendTaxMsg, false)) return Due::MineCheck;
    return Due::Nothing;
}

void send_get_tax_msg(TaxType type) {
    if (std::ranges::count(get_lord_tax().mObjMsg, type, &JxGetTaxOneKeyMsgAck::mTaxType) == 0)
        JexSendMsgToS(JxGetTaxOneKeyMsg{get_role_id(), type});
}

void hear_tax_messages(QvMsgNode& world) {
    world.on([](const JxGetTaxTimeMsgAck& gathered) {
        if (gathered.mUid != get_role_id()) return;
        get_lord_tax().mCityTaxTime = gathered.mCityTaxSecond;
        get_lord_tax().mMineTaxTime = gathered.mMineTaxSecond;
        get_lord_tax().mCityUpdate = true;
    });
    world.on([](const JxGetTaxOneKeyMsgAck& reply) {
        if (reply.mRet != 0) return;
        QvLordTax& tax = get_lord_tax();
        tax.mObjMsg.push_back(reply);
        if (reply.mTaxType == TAX_CITY) {
            tax.mCityTaxTime = 0;
            tax.mCityUpdate = true;
        }
        if (reply.mTaxType == TAX_MINE) events().raise(MINE_ITEM_CLEAN);
        // Mines without output show no flag.
        if (reply.mTaxType == TAX_MINE || (reply.mTaxType == TAX_MINE_CHECK && brings_nothing(reply)))
            tax.mMineTaxTime = 0;
        events().raise(LORD_RUN_UPDATE);
    });
}
