#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/festival.h"
#include "protocol/good_gift.h"
#include "protocol/week_card.h"

enum class OfferState { Running = 0, NotYet = 1, Over = 2 };

/// The festival of the shop that this build comes from: two shops, a gift for each day, a hero for money and a week
/// card. Each offer opens and ends by itself.
struct Festival {
    struct Shop {
        OfferState mActSt = OfferState::NotYet;
        std::map<int32_t, int32_t> left;  // by gift: how many may still be bought
    };
    Shop one_yuan, gm_shop;
    int64_t told = 0;  // when the first one was last heard of, by `get_local_time`

    struct {
        OfferState mActSt = OfferState::NotYet;
        int32_t mCurDay = 0;
        std::map<int32_t, int32_t> mDaySta;  // by day: a RewardState
    } gifts;

    struct {
        OfferState mActSt = OfferState::NotYet;
        int32_t mGftID = 0, mState = 0;
        int64_t told = 0;  // when, by `get_local_time`
    } hero;

    struct {
        OfferState mActSt = OfferState::NotYet;
        int32_t mWeek = 1;
        std::map<int32_t, WeekCardDay> mItms;  // by day
    } card;
};
inline Festival& festival() { return session().get<Festival>(); }

/// Whether the festival runs: at least one of its shops is open.
bool is_lum51_start();

/// Whether the festival is over: every offer that has answered says so.
bool is_lum51_end();

/// For the purchase road. No message says when an offer ends: the server is asked at each whole hour.
std::optional<std::string> get_festival_offer(int32_t product);
int64_t get_festival_end();

void ask_for_festival();
void keep_festival_known();
void hear_festival_messages(class QvMsgNode& world);

inline constexpr EventKey<> BT_ORMB_UPDATE{"BTRef1Yuan"};
inline constexpr EventKey<> BT_GM_REFSHOP{"BTRefGmShop"};
inline constexpr EventKey<> LUM_GIVE_GIFT_REF{"RefLumGift"};
inline constexpr EventKey<> LUM_CHAO_GIFT_REF{"RefLum51Chao"};
inline constexpr EventKey<> LUM_ZHKA_GIFT_REF{"RefLumZhKa"};
