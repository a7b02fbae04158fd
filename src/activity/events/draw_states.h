#pragma once

#include <optional>
#include <set>

#include "activity/events/bought.h"
#include "activity/kit/task_states.h"
#include "base/owner.h"
#include "protocol/goddess.h"
#include "protocol/tarot.h"
#include "protocol/turntable.h"
#include "tables/reloadable.h"

class Node;

/// The player's blessings and their milestones. Changes are told as ACT_NSZF_ID.
class GoddessState {
public:
    void hear(Node& world);

    bool is_known() const { return known_; }  // the server has told all of it; a blessing alone doesn't
    int32_t points() const { return points_; }
    RewardState milestone(int32_t step) const { return static_cast<RewardState>(entry_or_empty(milestones_, step)); }
    const BoughtCounts& gifts() const { return gifts_; }

    bool getActGoddessRedState() const;   // a milestone waits, or a coin
    bool getActGoddessRedState1() const;  // a free gift waits

private:
    void take_blessing(const JexMsgActGoddessOpMsgAck& blessed);

    bool known_ = false;
    int32_t points_ = 0;
    std::map<int32_t, int32_t> milestones_;
    BoughtCounts gifts_;
};
inline GoddessState& goddess() { return session().get<GoddessState>(); }

/// Where the bar of milestones stands, in percent: each stretch between two of them fills evenly.
float goddess_bar_percent(int32_t points);

/// One round of a turntable.
struct WheelRound {
    int32_t mRstTimes = 0;    // resets that are left
    std::set<int32_t> mList;  // indices of the prizes that are won
    BoughtCounts mGiftList;

    bool is_won(int32_t slot) const;
    bool checkIsFinalIdx() const;  // the whole outer ring is
};

/// Both turntables. Changes are told by each one's system id.
class Turntables {
public:
    void hear(Node& world);
    const WheelRound* getActTurntableData(int32_t wheel) const;  // none before its first reply

private:
    void take_spin(int32_t wheel, int32_t index);

    std::map<int32_t, WheelRound> rounds_;
};
inline Turntables& turntables() { return session().get<Turntables>(); }

bool checkIsBestIdx(int32_t index);

/// The tarot's board, tasks and gifts. Changes are told as ACT_MYTL_ID.
class TarotState {
public:
    struct Record {
        int32_t mDay = 0;
        std::vector<TarotCard> mRewList;
        BoughtCounts mGiftList;
        TaskStates mTaskList;
        bool is_over = false;  // its last prize is drawn, and the server hasn't told of the board since

        bool is_board_finished() const;
    };

    void hear(Node& world);
    const std::optional<Record>& getActTarotData() const { return record_; }
    bool getActTarotTaskRedState(int32_t day) const;

private:
    void take_draw(int32_t prize);
    void count_gift(int32_t gift);
    void ask_soon();

    std::optional<Record> record_;
    bool asks_soon_ = false;
};
inline TarotState& tarot() { return session().get<TarotState>(); }
