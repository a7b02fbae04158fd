#pragma once

#include <optional>
#include <vector>

#include "activity/events/bought.h"
#include "base/owner.h"
#include "player/things.h"
#include "protocol/patrol.h"
#include "tables/events/patrol.h"

class Node;

/// How far the player has walked on the patrol, what he has bought beside it, and what his top-ups have earned.
/// Changes are told as ACT_XUNS_ID, those of the top-ups as ACT_XSTH_ID.
class PatrolState {
public:
    void hear(Node& world);

    int32_t getActXunShiProg() const { return prog_; }  // 0 to 9
    int32_t getActXunShiCount() const { return count_; }
    const BoughtCounts& getActXunShiItemList() const { return exchanged_; }
    const BoughtCounts& getActXunShiGiftList() const { return gifts_; }

    struct Offers {
        double mCount = 0;  // yuan
        BoughtCounts mStates;
        RewardState state_of(const ActCsvXunShiTH& tier) const;
    };
    const std::optional<Offers>& getActXunShiTHData() const { return offers_; }

    /// Ten steps at once; it holds as long as the player stays in the game.
    bool getXunShiTenState() const { return isXunShiTen; }
    void setXunShiTenState(bool ten) { isXunShiTen = ten; }

    // These two dots rest once the player has looked.
    bool getXunShiRedState() const;
    bool getXunShiGiftRedState() const;
    void see_patrol();
    void see_gifts();

private:
    void count_gift(int32_t gift);

    bool known_ = false;
    int32_t prog_ = 0, count_ = 0;
    BoughtCounts exchanged_, gifts_;
    std::optional<Offers> offers_;
    bool isXunShiTen = false, isFirstXunShi = true, isFirstXunShiGift = true;
};
inline PatrolState& patrol_state() { return session().get<PatrolState>(); }

int32_t get_patrol_token();  // the item; 0 without the table
/// What a step can bring a player of his title, the rarest first.
std::vector<const ActCsvXunShiReward*> getActXunShiRewardTbl();
/// The tokens in a chest of the tasks, while the patrol runs.
std::vector<ItemDT> getActXunShiKeyProp(int32_t chest);
