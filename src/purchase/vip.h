#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/mall.h"
#include "tables/purchase/vip.h"

class Node;

/// Every payment brings points, points bring levels, and each level has privileges, a free gift and one for diamonds.
class Vip {
public:
    bool is_known() const { return told_.has_value(); }
    int32_t getVipLevel() const { return told_ ? told_->mLevel : 0; }
    int32_t getVipExp() const { return points_; }
    /// How often a level's gifts were taken.
    int32_t getVipFreeNum(int32_t level) const;
    int32_t getVipPaidNum(int32_t level) const;
    /// Whether one of these levels is reached and its free gift isn't taken.
    bool has_free_gift(int32_t from, int32_t to) const;

    void sendVipDataMsg() const;
    void hear(Node& world);

private:
    void setVipDate(const JexMsgVipDataMsgAck& data);
    void checkIsUpLevel();

    std::optional<JexMsgVipDataMsgAck> told_;
    int32_t points_ = 0;
};
inline Vip& vip() { return session().get<Vip>(); }
inline int32_t getVipLevel() { return vip().getVipLevel(); }

/// The badge of a level.
std::string getVipIconRes(int32_t level = getVipLevel());

inline constexpr EventKey<> EVN_VIP_DATA{"VipData"};  // level or points are others
inline constexpr EventKey<> EVN_VIP_GIFT{"VipGift"};  // a gift was taken or bought

/// The window of levels and their gifts. The hub opens it by SID_MIN_WANG.
void addVipUI();
void closeVipUI();
