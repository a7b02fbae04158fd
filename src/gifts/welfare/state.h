#pragma once

#include <map>
#include <optional>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/records.h"

class Node;

struct SignInData {
    int32_t mMonth = 0, mDay = 0;
    int32_t mTimes = 0, mMaxTimes = 0;  // today; a payment allows a second one
};

/// The daily sign-in and the gifts for levels. Month cards and the privilege have records of their own.
class Welfare {
public:
    const std::optional<SignInData>& getSignInData() const { return sign_in_; }
    RewardState getLevelGiftRewardState(int32_t level) const;

    void hear(Node& world);

private:
    void hear_sign_in(Node& world);
    void hear_level_gifts(Node& world);

    std::optional<SignInData> sign_in_;
    std::map<int32_t, int32_t> level_gifts_;
};
inline Welfare& welfare() { return session().get<Welfare>(); }

/// The record of the page with this system id has changed.
inline constexpr EventKey<int32_t> EVN_WELFARE{"Welfare"};

void add_welfare_reds();
