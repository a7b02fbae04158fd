#include "relic_run/model/run.h"

#include "common/kit/request_button.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/relic_run/ids.h"
#include "tables/special_items.h"

namespace {

constexpr double kHundredth = 0.01;

}  // namespace

RunFault RelicRun::update_yij_data(const QvYJSvrInf& record, int32_t reset_flag) {
    const int number = number_ + 1;
    *this = {};
    number_ = number;
    if (const RunFault fault = QvYJCheck::update_yij_data(record, reset_flag); fault != RunFault::None) return fault;

    castle_ = {record.mCasleLv, static_cast<double>(record.mCasleHP), record.mHpCoef * kHundredth, mReLifeN};
    levels_ = {.mLvHero = record.mHeroLv,
               .mGrades = record.mColorH,
               .mBuildLv = record.mBuildLv,
               .mLeadLv = record.mLeadLv,
               .mArmYLv = record.mArmYLv,
               .mCmdLv = record.mCmdLv,
               .mArchLv = record.mArchLv,
               .mCrrTD = record.mCrrTD,
               .mAddLvH = record.mAddLvH};
    return RunFault::None;
}

std::optional<QvYJCardCFG> RelicRun::prize_card(int64_t card) const {
    return make_local_card({.mIdCard = card, .mfrmCrd = CRD_FRM_SYS, .mPerHP = 1}, levels_, false);
}

void RelicRun::send_field_op_msg(RelicRoomState operation, RoomAt at) const {
    JexSendMsgToS(QvYJCSFieldOP{operation, mMapID, at.floor, at.room});
}

void RelicRun::change_open_to_run(RoomAt at) {
    if (progress_.get_room_option(at) != YJI_OP_OPEN) return;
    progress_.set_room_op_sta(at, YJI_OP_RUN);
    send_field_op_msg(CNY_ROOM_SELECT, at);
    events().raise(RELIC_RUN_UPDATE);
}

void RelicRun::ntf_server_field_pass(RoomAt at) const {
    if (progress_.has_room(at) && progress_.get_room_option(at) != YJI_OP_PASS) send_field_op_msg(CNY_ROOM_PASS, at);
}

void RelicRun::revive() {
    if (begin_for_all(QvYJCSBuyTicket::kId)) JexSendMsgToS(QvYJCSBuyTicket{});
}

void RelicRun::save_out_hero_hp(const std::vector<RelicCardHealth>& heroes) {
    for (const auto& [card, share] : heroes) pool_.set_life(card, share);
    JexSendMsgToS(QvYJCSSubCrd{heroes});
    castle_.spend_bonus();
    events().raise(RELIC_RUN_UPDATE);
}

void RelicRun::take(const QvYJSCCrdPol& part) {
    for (const QvYJPolCrd& record : part.mPolCrds) {
        if (auto card = make_local_card(record, levels_, true)) pool_.add_to_card_pool(std::move(*card));
    }
    if (!part.isLast()) return;
    pool_.load_bag_heros();
    has_cards_ = true;
}

void RelicRun::take(const QvYJSCHelpCrd& squad) {
    mHelpCrd.clear();
    for (const int64_t id : read_card_ids(squad.mHelpCrds)) {
        if (const YJCardCsv* printed = get_card_yiji(id))
            mHelpCrd.emplace_back(*printed, CRD_FRM_ZHY).ref_card_lv(levels_);
    }
}

void RelicRun::take(const QvYJSCCrdSelPol& offer) {
    set_yj_prize(offer.mCrdAry);
    events().raise(RELIC_RUN_UPDATE);
}

bool RelicRun::take(const QvYJSCCardSel& choice) {
    if (choice.mSubResult != 0) return false;
    set_yj_prize({});
    if (auto card = prize_card(choice.mSelCard)) pool_.add_to_card_pool(std::move(*card));
    events().raise(RELIC_RUN_UPDATE);
    return true;
}

bool RelicRun::take(const QvYJSCBuyTicket& revive) {
    if (revive.mSubResult != 0) return false;
    mfreeNum = revive.mfreeNum;
    levels_.mAddLvH = revive.mLvMore;
    castle_.reset_castle_life(++mReLifeN);
    pool_.relife_all_units();
    events().raise(RELIC_RUN_UPDATE);
    return true;
}

RoomNews RelicRun::take(const QvYJSCFieldOP& reply) {
    RoomNews news{.at = {reply.mMapLv, reply.mLvIdx}, .mRltOP = reply.mResultOP, .mInfo = reply.mInfo};
    mCaveID = reply.mCaveID;
    const int32_t reached = progress_.get_last_room().value_or(RoomAt{}).floor;
    const bool passed = reply.mState == CNY_ROOM_PASS;
    if ((passed || reply.mState == CNY_ROOM_SELECT) &&
        progress_.set_room_op_sta(news.at, passed ? YJI_OP_PASS : YJI_OP_RUN)) {
        news.mState = reply.mState;
        news.mReset = reached > news.at.floor;
        news.mbCnyEnd = try_close_yji();
        JexSendMsgToS(QvYJCSSaveField{progress_.saved_rooms()});
    }
    events().raise(RELIC_RUN_UPDATE);
    return news;
}

/// What each kind of result does to the run.
struct RelicRun::Results {
    RelicRun& run;
    RoomGains gains;

    void operator()(std::monostate) {}
    void operator()(const MsYiJCaveRLT& cave) { std::visit(*this, cave.mResult); }
    void operator()(const MsYiJHelpCardRLT& lent) { join(lent.mHelpCrds); }
    void operator()(const MsYiJCaveCastleHpRLT& wall) { run.castle_.add_bonus(wall.mCoefHp * kHundredth); }
    void operator()(const MsYiJCaveRelifeRLT& more) { run.mfreeNum = std::max(run.mfreeNum + more.mfreeAdd, 0); }
    void operator()(const MsYiJHpEvnRLT& heal) {
        run.castle_.add_bonus(heal.mHpCoef * kHundredth);
        run.pool_.ref_hero_perhp(heal.mAddHP * kHundredth, true);
    }
    void operator()(const MsYiJBoxEvnRLT& chest) {
        if (!chest.mItemAry.empty()) gains.items.push_back(chest.mItemAry);
    }
    void operator()(const MsYiJHeroBackRLT& risen) {
        for (const QvYJPolCrd& record : risen.mPolCrds) run.pool_.relife_hero_card(record);
    }
    void operator()(const MsYiJCaveCardRLT& cards) {
        if (cards.mbIsAdd > 0) return join(cards.mPolCrds);
        for (const QvYJPolCrd& record : cards.mPolCrds) run.pool_.reomve_card_from_all(record.mIdCard);
        run.pool_.rebuild_card_pol();
    }

    void join(const std::vector<QvYJPolCrd>& records) {
        for (const QvYJPolCrd& record : records) {
            if (const auto card = make_local_card(record, run.levels_, false))
                run.pool_.add_to_card_pool(gains.cards.emplace_back(*card));
        }
    }
};

RoomGains RelicRun::apply_yij_events_param(const QvYJSCEvent& results) {
    Results apply{*this, {}};
    for (const RelicRoomResult& result : results.mParaEvn) std::visit(apply, result);
    events().raise(RELIC_RUN_UPDATE);
    return std::move(apply.gains);
}

int32_t yj_ticket_item() { return get_const_whole(CONVY_TICKET, 102011); }
int64_t get_yj_tick_count() { return get_battle_bag().get_item_counts(yj_ticket_item()); }
int64_t get_yj_signed_count() { return get_battle_bag().get_item_counts(ITEM_BATCOIN); }
