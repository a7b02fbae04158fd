#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "activity/kit/task_states.h"
#include "base/owner.h"
#include "protocol/celebration.h"

class Node;

// The systems of the celebration's events, by which EVN_ACTIVITY names them. The novice packs' is G_XSLB_SYS_ID.
inline constexpr int32_t ACT_BOUNTY_ID = 50403, ACT_TRIAL_ID = 50404, ACT_PYRAMID_ID = 50405, ACT_HELP_ID = 50407;

struct CelebrationDay {
    int32_t mMonth = 0;  // the period
    int32_t mDay = 0;    // within it, from 1
    bool operator==(const CelebrationDay&) const = default;
};

struct HeroTrialData {
    std::vector<TrialRank> mRankList;
    int64_t mDamage = 0;
    int32_t mGiftTimes = 0;
};

struct HeroHelpData {
    RewardState mState = REWARD_NOT_YET;  // of the grand prize
    TaskStates mTaskList;
};

/// The opening celebration and its five events, as the server has told of them. A claimed task of the bounty or the
/// trial raises no event: its list would sort itself anew under the player's finger.
class Celebration {
public:
    const std::optional<CelebrationDay>& getKFQDData() const { return today_; }
    int32_t getKFActMonth() const { return today_ ? today_->mMonth : 1; }
    /// The server has refused to name a day, or the last day that it named is over.
    bool has_ended() const;
    bool runs() const { return today_ && !ended_; }
    int64_t end() const { return runs() ? end_ : 0; }  // of the period; 0: unknown, or past

    const TaskStates& bounty_tasks() const { return bounty_; }
    const std::optional<HeroTrialData>& getHeroTrialData() const { return trial_; }
    int64_t getHeroTrialMaxDamage() const { return trial_ ? trial_->mDamage : 0; }
    const TaskStates& trial_tasks() const { return trial_tasks_; }
    const std::optional<std::vector<int32_t>>& getPyramidData() const { return drawn_; }
    bool knows_novice_packs() const { return novice_packs_.has_value(); }
    int32_t novice_packs_bought(int32_t product) const;
    const std::optional<HeroHelpData>& getHeroHelpData() const { return help_; }

    void hear(Node& world);

private:
    void hear_bounty(Node& world);
    void hear_trial(Node& world);
    void hear_pyramid(Node& world);
    void hear_help(Node& world);
    void begin_day(CelebrationDay told);
    void onMallBuyMsg(int32_t product);

    std::optional<CelebrationDay> today_;
    bool ended_ = false;
    int64_t today_ends_ = 0;  // by the client's clock
    int64_t end_ = 0;         // of the period
    TaskStates bounty_, trial_tasks_;
    std::optional<HeroTrialData> trial_;
    std::optional<std::vector<int32_t>> drawn_;
    std::optional<std::map<int32_t, int32_t>> novice_packs_;
    std::optional<HeroHelpData> help_;
};

inline Celebration& celebration() { return session().get<Celebration>(); }

/// For the purchase road: the novice packs and the trial's, each in its period.
std::optional<std::string> get_celebration_offer(int32_t product);

/// Asks for the day and for all five events, a few at a time.
void keep_celebration_known();
void ask_for_celebration();
