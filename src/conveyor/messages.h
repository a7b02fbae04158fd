#pragma once

#include "conveyor/cards.h"
#include "conveyor/tables.h"
#include "protocol/relic_run_event.h"

// The conveyor speaks by the ids of the relic run, so a catalogue holds the messages of one of them, never both. What
// has the same body is the run's message under another name.

inline constexpr int MSG_DEF_C2S_743 = 743, MSG_DEF_S2C_744 = 744, MSG_DEF_C2S_745 = 745, MSG_DEF_S2C_746 = 746;

/// The run's record, without its last two numbers.
struct CnySvrInf : QvYJSvrInf {
    void stream(Stream& s) {
        s(mCasleLv, mCasleHP, mArchLv, mHeroLv, mColorH, mBuildLv, mLeadLv, mCmdLv, mArmYLv, mMapID, mCaveID, mRevie,
          mfreeN, mCrrTD, mRomInf, mBoxInf, mHpCoef, mNextTM);
    }
    bool is_cny_error() const { return is_yij_error(); }
};

/// A card and where it lies.
struct CnyOutCard {
    int64_t mIdCard = 0;
    int32_t mCrdPara = 0;  // a hero's energy, anybody else's life
    uint8_t mSlot = 0;     // 0: in the pool
    void stream(Stream& s) { s(mIdCard, mCrdPara, mSlot); }
};

struct CnyCSInit : QvYJCSInit {
    static constexpr auto kName = "CnyCSInit";
};
struct CnySCInit {
    static constexpr int kId = MSG_DEF_S2C_742;
    static constexpr auto kName = "CnySCInit";
    CnySvrInf mCnyInf;
    void stream(Stream& s) { s(mCnyInf); }
    bool is_data_error() const { return mCnyInf.is_cny_error(); }
};
struct CnySCReset : CnySCInit {
    static constexpr int kId = MSG_DEF_S2C_756;
    static constexpr auto kName = "CnySCReset";
};

struct CnyCSCrdPol : QvYJCSCrdPol {
    static constexpr int kId = MSG_DEF_C2S_743;
    static constexpr auto kName = "CnyCSCrdPol";
};
struct CnySCCrdPol {
    static constexpr int kId = MSG_DEF_S2C_744;
    static constexpr auto kName = "CnySCCrdPol";
    std::vector<QvPolCard> mPolCrds;
    int32_t mbPackEnd = 1;
    void stream(Stream& s) { s(mPolCrds, mbPackEnd); }
};
struct CnyCSSubCrd {
    static constexpr int kId = MSG_DEF_C2S_745;
    static constexpr auto kName = "CnyCSSubCrd";
    std::vector<CnyOutCard> mCardAry;
    void stream(Stream& s) { s(mCardAry); }
    void add_submit_card(int64_t card, uint8_t slot, int32_t value) { mCardAry.push_back({card, value, slot}); }
    bool has_submit_data() const { return !mCardAry.empty(); }
};
struct CnySCCrdSub : QvYJSCCrdSub {
    static constexpr int kId = MSG_DEF_S2C_746;
    static constexpr auto kName = "CnySCCrdSub";
};

struct CnyCSSaveField : QvYJCSSaveField {
    static constexpr auto kName = "CnyCSSaveField";
};
struct CnyCSFieldOP : QvYJCSFieldOP {
    static constexpr auto kName = "CnyCSFieldOP";
};
struct CnySCFieldOP : QvYJSCFieldOP {
    static constexpr auto kName = "CnySCFieldOP";
};
struct CnySCCrdSelPol : QvYJSCCrdSelPol {
    static constexpr auto kName = "CnySCCrdSelPol";
};
struct CnyCSSelCard : QvYJCSSelCard {
    static constexpr auto kName = "CnyCSSelCard";
};
struct CnySCCardSel : QvYJSCCardSel {
    static constexpr auto kName = "CnySCCardSel";
};
struct CnyCSBuyTicket : QvYJCSBuyTicket {
    static constexpr auto kName = "CnyCSBuyTicket";
};
struct CnySCBuyTicket {
    static constexpr int kId = MSG_DEF_S2C_754;
    static constexpr auto kName = "CnySCBuyTicket";
    int32_t mSubResult = 0, mfreeNum = 0;
    void stream(Stream& s) { s(mSubResult, mfreeNum); }
};

/// The cards that lie on the field.
struct CnyCSCardOut : QvYJCSCardOut {
    static constexpr auto kName = "CnyCSCardOut";
};
struct CnySCCardOut {
    static constexpr int kId = MSG_DEF_S2C_760;
    static constexpr auto kName = "CnySCCardOut";
    std::vector<CnyOutCard> mCrdOuts;
    void stream(Stream& s) { s(mCrdOuts); }
};

// What happens in a room ----------------------------------------------------------------------------------------------

struct CnyCSEvent {
    static constexpr int kId = MSG_DEF_C2S_757;
    static constexpr auto kName = "CnyCSEvent";
    int32_t mfieldId = 0;
    ConveyorRoomEvent mEvnType = CNY_EVN_BATTLE;
    int32_t mToggID = 0;  // a cave's option
    void stream(Stream& s) {
        s(mfieldId, mEvnType);
        if (mEvnType == CNY_EVN_CAVE) s(mToggID);
    }
};

struct QvCnyHpEvnRLT {
    int32_t mHpCoef = 0;  // hundredths
    int32_t mbAddMP = 0;  // above 0: the heroes have more energy
    void stream(Stream& s) { s(mHpCoef, mbAddMP); }
};
struct QvCnyCaveCardRLT {
    int32_t mbIsAdd = 1;
    std::vector<QvPolCard> mPolCrds;
    void stream(Stream& s) { s(mbIsAdd, mPolCrds); }
};
struct QvCnyCaveCrdOutRLT {
    int32_t mbIsAdd = 1;
    std::vector<CnyOutCard> mCrdOuts;
    void stream(Stream& s) { s(mbIsAdd, mCrdOuts); }
};
/// One of a kind that nobody knows has no body.
struct QvCnyCaveEvnRLT {
    int32_t mKind = 0;
    std::variant<std::monostate, MsYiJBoxEvnRLT, QvCnyCaveCardRLT, MsYiJCaveRelifeRLT, MsYiJCaveCastleHpRLT,
                 QvCnyCaveCrdOutRLT>
        mResult;
    void stream(Stream& s);
};

/// Whoever keeps a conveyor run, as the results of its rooms see him.
class ConveyorRun {
public:
    double mHpCoef = 0;
    int32_t mfreeNum = 0;

    virtual void add_to_card_pool(const QvCardCFG& card) = 0;
    virtual void create_cny_card_view(const QvCardCFG& card) = 0;  // it then flies into the bag
    virtual void reomve_card_from_all(int64_t card) = 0;
    virtual void rebuild_card_pol() = 0;
    virtual void push_out_cards(const CnyOutCard& card) = 0;
    virtual void remove_out_card(int32_t slot) = 0;

protected:
    ~ConveyorRun() = default;
};

struct CnySCEvent {
    static constexpr int kId = MSG_DEF_S2C_758;
    static constexpr auto kName = "CnySCEvent";
    int32_t mfieldId = 0;
    ConveyorRoomEvent mEvnType = CNY_EVN_BATTLE;
    int32_t mCodeEvn = 0;
    std::vector<std::variant<std::monostate, QvCnyHpEvnRLT, MsYiJBoxEvnRLT, QvCnyCaveEvnRLT>> mParaEvn;
    int32_t mMapLv = 0, mLvIdx = 0;
    void stream(Stream& s);

    void apply_cny_events_param(ConveyorRun& run) const;  // whatever its code says; then EVN_MSG_758
};

void RegPacketConveyor(MessageCatalogue& all);
