#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>

#include "base/event.h"
#include "tables/purchase/mall.h"

class Node;

/// What a level has for the player: its free reward, both, the paid one, the paid one once he has bought the pass.
enum class PassClaim { Locked, Free, Both, Paid, Unbought, Done };

/// The season of the activity pass: points bring levels, and each level has a free reward and one for who has bought
/// the advanced pass.
struct PassSeason {
    int32_t mCardLevel = 0;  // which season
    int32_t mActLevel = 0, mPoint = 0;
    int64_t end = 0;  // by `get_local_time`
    bool advanced = false;
    std::set<int32_t> free_taken, paid_taken;  // levels

    const PassRows& rows() const { return get_passCard_data(mCardLevel); }
    int32_t product() const { return rows().empty() ? 0 : rows().front()->mID; }  // the advanced pass
    const MallCsvPassCard& row(int32_t level) const { return *rows()[static_cast<size_t>(level - 1)]; }

    bool runs() const;
    PassClaim getGetBtnState(int32_t level) const;
    std::optional<int32_t> first_to_claim() const;
    int32_t getPointByLv(int32_t level) const;  // at which it is reached
    float way_from(int32_t level) const;        // to the next one, from 0 to 1
};

/// The advanced pass's rewards added up: of the levels that are reached, and of those ahead.
struct PaidTrack {
    std::vector<ItemCount> at_once, later;
};
PaidTrack sum_paid_track(const PassRows& rows, int32_t level);

/// None before the server has told of it.
const std::optional<PassSeason>& getPassCardData();

/// How far the points have come from the first level to the last, from 0 to 100.
float getBarPercent(const PassRows& rows, int32_t points);

/// The advanced pass of this season, for the purchase road.
std::optional<std::string> get_pass_offer(int32_t product);
int64_t get_pass_end();  // of the season; 0 for an unknown one

void sendPassCardDataMsg();
void sendPassCardBuyMsg(int32_t target_level);
void hear_pass_card(Node& world);

inline constexpr EventKey<> EVN_PASS_CARD{"PassCard"};
