#include "gifts/pass_card.h"

#include <algorithm>

#include "app/on_message.h"
#include "base/owner.h"
#include "base/times.h"
#include "common/cells/reward_row.h"
#include "common/hub/named_ends.h"
#include "common/hub/questions.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "player/events.h"
#include "protocol/mall.h"
#include "protocol/pass_card.h"
#include "tables/purchase/chart.h"

namespace {

std::optional<PassSeason>& pass_card_data() { return session().get<std::optional<PassSeason>>(); }

std::set<int32_t> marked_levels(const std::vector<int32_t>& marks) {
    std::set<int32_t> levels;
    for (size_t place = 0; place < marks.size(); ++place) {
        if (marks[place] > 0) levels.insert(static_cast<int32_t>(place) + 1);
    }
    return levels;
}

void setPassCardData(const JexMsgPassCardDataMsgAck& data) {
    pass_card_data() = {.mCardLevel = data.mCardLevel,
                        .mActLevel = data.mActLevel,
                        .mPoint = data.mPoint,
                        .end = named_end(data.mTimeEnd, pass_card_data() ? get_pass_end() : get_local_time()),
                        .advanced = data.mPaidState > 0,
                        .free_taken = marked_levels(data.mFreeList),
                        .paid_taken = marked_levels(data.mPaidList)};
    events().raise(EVN_PASS_CARD);
}

void setPassCardRewState(PassSeason& pass, int32_t level) {
    pass.free_taken.insert(level);
    if (pass.advanced) pass.paid_taken.insert(level);
    events().raise(EVN_PASS_CARD);
}

void changePassCardPoint(PassSeason& pass, int32_t level) {
    if (pass.rows().empty()) return;
    if (level >= 2 && level - 1 <= std::ssize(pass.rows()))
        pass.mPoint = pass.rows()[static_cast<size_t>(level - 2)]->mPoint;
    pass.mActLevel = level;
    events().raise(EVN_PASS_CARD);
}

}  // namespace

bool PassSeason::runs() const { return get_local_time() < end; }

PassClaim PassSeason::getGetBtnState(int32_t level) const {
    if (level > mActLevel) return PassClaim::Locked;
    if (!free_taken.contains(level)) return advanced ? PassClaim::Both : PassClaim::Free;
    if (!paid_taken.contains(level)) return advanced ? PassClaim::Paid : PassClaim::Unbought;
    return PassClaim::Done;
}

std::optional<int32_t> PassSeason::first_to_claim() const {
    for (int32_t level = 1; level <= mActLevel && level <= std::ssize(rows()); ++level) {
        if (getGetBtnState(level) < PassClaim::Unbought) return level;
    }
    return {};
}

int32_t PassSeason::getPointByLv(int32_t level) const {
    return level >= 2 && level - 1 <= std::ssize(rows()) ? row(level - 1).mPoint : 0;
}

float PassSeason::way_from(int32_t level) const {
    const int32_t from = getPointByLv(level), to = getPointByLv(level + 1);
    if (mPoint >= to) return 1;
    return mPoint <= from ? 0 : static_cast<float>(mPoint - from) / static_cast<float>(to - from);
}

PaidTrack sum_paid_track(const PassRows& rows, int32_t level) {
    PaidTrack track;
    int32_t place = 0;
    for (const MallCsvPassCard* row : rows) add_up_items(++place > level ? track.later : track.at_once, row->mReward2);
    return track;
}

const std::optional<PassSeason>& getPassCardData() { return pass_card_data(); }

float getBarPercent(const PassRows& rows, int32_t points) {
    if (rows.size() < 2) return rows.empty() ? 0 : 100;
    size_t passed = 0;
    while (passed + 1 < rows.size() && rows[passed]->mPoint <= points) ++passed;
    const int32_t low = passed > 0 ? rows[passed - 1]->mPoint : 0, high = rows[passed]->mPoint;
    const float part = high > low ? static_cast<float>(points - low) / static_cast<float>(high - low) : 0;
    return std::clamp((static_cast<float>(passed) + part) * 100 / static_cast<float>(rows.size() - 1), 0.f, 100.f);
}

std::optional<std::string> get_pass_offer(int32_t product) {
    if (!is_product_of_kind(product, PRODUCT_PASS)) return {};
    const auto& pass = pass_card_data();
    if (!pass || !pass->runs() || product != pass->product()) return "";
    return (pass->advanced ? "bought, season " : "season ") + std::to_string(pass->mCardLevel);
}

int64_t get_pass_end() { return pass_card_data() ? pass_card_data()->end : 0; }

void sendPassCardDataMsg() { JexSendMsgToS(JexMsgPassCardDataMsg{}); }
void sendPassCardBuyMsg(int32_t target_level) {
    if (begin_for_all(JexMsgPassCardPointBuyMsg::kId)) JexSendMsgToS(JexMsgPassCardPointBuyMsg{target_level});
}

void hear_pass_card(Node& world) {
    on_message(world, [](const JexMsgPassCardDataMsgAck& data) {
        if (data.mRet == 0) setPassCardData(data);
    });
    on_message(world, [](const JexMsgPassCardGetRewMsgAck& taken) {
        if (taken.mRet == 0 && pass_card_data()) setPassCardRewState(*pass_card_data(), taken.mLevel);
    });
    on_message(world, [](const JexMsgPassCardPointBuyMsgAck& bought) {
        if (bought.mRet != 0 || !pass_card_data()) return;
        changePassCardPoint(*pass_card_data(), bought.mTargetLv);
        JexSendMsgToS(JexMsgPassCardGetRewMsg{bought.mTargetLv});
    });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) {
        if (!is_product_of_kind(paid.mGiftId, PRODUCT_PASS)) return;
        if (auto& pass = pass_card_data(); pass && paid.mGiftId == pass->product()) {
            pass->advanced = true;
            events().raise(EVN_PASS_CARD);
        }
        sendPassCardDataMsg();
        show_tips_pop(1429, "成功解锁高级通行证");
    });
    keep_known(JexMsgPassCardDataMsg{}, {.in_hall = 0.10, .on_new_day = true});
}
