#include "protocol/relic_run_event.h"

namespace {

/// What caves can bring. Two kinds each are alike.
enum CaveKind : int32_t {
    CAVE_ITEMS_1 = 1,
    CAVE_ITEMS_2 = 2,
    CAVE_CARDS_1 = 10,
    CAVE_CARDS_2 = 11,
    CAVE_REVIVALS = 12,
    CAVE_CASTLE = 13,
};

}  // namespace

void MsYiJBoxEvnRLT::stream(Stream& s) {
    s(mItemAry);
    if (s.reading()) std::erase_if(mItemAry, [](const CfgCountPair& item) { return item.mCount <= 0; });
}

void MsYiJCaveRLT::stream(Stream& s) {
    s(mKind);
    switch (mKind) {
        case CAVE_ITEMS_1:
        case CAVE_ITEMS_2: return s.body(mResult, {MsYiJBoxEvnRLT{}});
        case CAVE_CARDS_1:
        case CAVE_CARDS_2: return s.body(mResult, {MsYiJCaveCardRLT{}});
        case CAVE_REVIVALS: return s.body(mResult, {MsYiJCaveRelifeRLT{}});
        case CAVE_CASTLE: return s.body(mResult, {MsYiJCaveCastleHpRLT{}});
        default: return s.body(mResult, {std::monostate{}});
    }
}

void QvYJSCEvent::stream(Stream& s) {
    s(mfieldId, mEvnType, mCodeEvn);
    // Battles and shops have entries without any bytes, so the count can't be checked against what is left.
    auto count = static_cast<int32_t>(mParaEvn.size());
    s(count);
    if (s.reading()) mParaEvn.clear();
    const bool results = mEvnType >= YIJ_EVN_BLOOD && mEvnType <= YIJ_EVN_HERO;
    for (int32_t i = 0; results && i < count && !s.failed(); ++i) {
        if (s.reading()) mParaEvn.emplace_back();
        s.body(mParaEvn[static_cast<size_t>(i)], mEvnType - YIJ_EVN_SHOP);
    }
    s(mMapLv, mLvIdx);
}

void add_relic_run_event_messages(MessageCatalogue& all) { all.add<QvYJCSEvent, QvYJSCEvent>(); }
