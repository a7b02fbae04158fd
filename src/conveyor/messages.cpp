#include "conveyor/messages.h"

#include "base/log.h"
#include "common/kit/toast.h"
#include "net/packet_mgr.h"
#include "relic_run/model/run.h"
#include "relic_run/screen/main_screen.h"

namespace {

struct ConveyorResults {
    ConveyorRun& run;

    void operator()(std::monostate) const {}
    void operator()(const QvCnyCaveEvnRLT& cave) const { std::visit(*this, cave.mResult); }
    void operator()(const MsYiJBoxEvnRLT& chest) const { show_room_items(chest.mItemAry); }
    void operator()(const MsYiJCaveRelifeRLT& more) const { run.mfreeNum = std::max(run.mfreeNum + more.mfreeAdd, 0); }
    void operator()(const MsYiJCaveCastleHpRLT& wall) const { run.mHpCoef += wall.mCoefHp * 0.01; }
    void operator()(const QvCnyHpEvnRLT& heal) const {
        run.mHpCoef += heal.mHpCoef * 0.01;
        if (heal.mbAddMP > 0) JexSendMsgToS(CnyCSCardOut{});
    }
    void operator()(const QvCnyCaveCardRLT& cards) const {
        for (const QvPolCard& record : cards.mPolCrds) {
            if (cards.mbIsAdd <= 0) {
                run.reomve_card_from_all(record.mIdCard);
            } else if (const auto card = record.make_local_card(true)) {
                run.add_to_card_pool(*card);
                run.create_cny_card_view(*card);
            }
        }
        if (cards.mbIsAdd <= 0) run.rebuild_card_pol();
    }
    void operator()(const QvCnyCaveCrdOutRLT& field) const {
        for (const CnyOutCard& card : field.mCrdOuts) {
            if (field.mbIsAdd > 0) {
                run.push_out_cards(card);
            } else {
                run.remove_out_card(card.mSlot);
            }
        }
    }
};

}  // namespace

void QvCnyCaveEvnRLT::stream(Stream& s) {
    s(mKind);
    if (s.reading()) log_line("CnySCEvent", {{"evnType", CNY_EVN_CAVE}, {"caveType", mKind}});
    switch (mKind) {
        case 1:
        case 2: return s.body(mResult, {MsYiJBoxEvnRLT{}});
        case 10:
        case 11: return s.body(mResult, {QvCnyCaveCardRLT{}});
        case 12: return s.body(mResult, {MsYiJCaveRelifeRLT{}});
        case 13: return s.body(mResult, {MsYiJCaveCastleHpRLT{}});
        case 14: return s.body(mResult, {QvCnyCaveCrdOutRLT{}});
        default: return s.body(mResult, {std::monostate{}});
    }
}

void CnySCEvent::stream(Stream& s) {
    auto count = static_cast<int32_t>(mParaEvn.size());
    s(mfieldId, mEvnType, mCodeEvn, count);
    if (s.reading()) mParaEvn.clear();
    const bool results = mEvnType >= CNY_EVN_BLOOD && mEvnType <= CNY_EVN_CAVE;  // the others' have no bytes
    for (int32_t i = 0; results && i < count && !s.failed(); ++i) {
        if (s.reading()) mParaEvn.emplace_back();
        s.body(mParaEvn[static_cast<size_t>(i)], mEvnType - CNY_EVN_SHOP);
    }
    s(mMapLv, mLvIdx);
}

void CnySCEvent::apply_cny_events_param(ConveyorRun& run) const {
    if (mCodeEvn != 0) show_tips_pop(1209, "操作失败");
    for (const auto& result : mParaEvn) std::visit(ConveyorResults{run}, result);
    events().raise(EVN_MSG_758, {{mMapLv, mLvIdx}, mCodeEvn});
}

void RegPacketConveyor(MessageCatalogue& all) {
    all.add<CnyCSInit, CnySCInit, CnyCSCrdPol, CnySCCrdPol, CnyCSSubCrd, CnySCCrdSub, CnyCSSaveField, CnyCSFieldOP,
            CnySCFieldOP, CnySCCrdSelPol, CnyCSSelCard, CnySCCardSel, CnyCSBuyTicket, CnySCBuyTicket, CnySCReset,
            CnyCSEvent, CnySCEvent, CnyCSCardOut, CnySCCardOut>();
}
