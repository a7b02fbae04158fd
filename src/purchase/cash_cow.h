#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/mall.h"

class Node;

/// The money tree: it is shaken for gold, a few times for free and more often for diamonds, and is full again twice a
/// day. Questions and shakes have the same reply, so only one of them is under way at a time.
class CashCow {
public:
    struct Data {
        int32_t treeID = 0;
        std::vector<CashCowShakes> coinData;
    };

    const std::optional<Data>& getCashCowData() const { return data_; }
    int32_t shakes_left(int32_t kind) const;
    int64_t gold_of(int32_t kind) const;

    void ask();
    void shake(int32_t kind);  // while a reply is awaited, the player reads that it is
    void hear(Node& world);

private:
    void take(const JexMsgCashCowMsgAck& reply);

    std::optional<Data> data_;
    std::optional<int32_t> shaken_;  // the kind whose reply is awaited
    bool asks_next_ = false;
};
inline CashCow& cash_cow() { return session().get<CashCow>(); }

inline constexpr int32_t kFreeShake = 0;

inline constexpr EventKey<> EVN_CASH_COW{"CashCow"};
inline constexpr EventKey<int64_t> EVN_CASH_COW_GOLD{"CashCowGold"};  // so much fell from a shake

/// Its window. The hub opens it by SID_CASH_COW.
void createCashCowView();
void closeCashCowView();
