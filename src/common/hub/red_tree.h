#pragma once

#include <deque>
#include <map>
#include <set>
#include <unordered_map>

#include "base/owner.h"
#include "common/hub/red_rule.h"

/// The tree of red dots: which are lit, and which are to be asked again. Features give it rules (red_rule.h), screens
/// show it (red_dot.h); neither needs this class.
///
/// Dots hold no pointers to each other. A lit one is counted in its parents' groups under its key, so rules may join
/// in any order, and a parent knows at a glance whether something below it is lit, however many hang there.
class RedManager {
public:
    RedManager();

    void add_rule(RedRule rule);
    void hold(Subscription listener) { listeners_.push_back(std::move(listener)); }

    bool getRedDotState(int32_t red, int64_t key) const;
    void setRedDotState(int32_t red, int64_t key, bool forced);
    void setRedDotStateEx(int32_t red, int64_t key, bool lit);

    void add_dirty_red(int32_t red);
    void onRedTreeInit(int32_t system);
    void onRedPush(int32_t system, bool lit);
    void on_door_opened(int32_t system);
    void update_dirty_reds();

private:
    struct RedTreeNode {
        bool isShow = false;
        bool locked = false, forced = false;  // at the last evaluation
        RedKeys under;                        // where its parents have counted it, while it is lit
    };
    struct Group {
        RedRule rule;
        bool built = true;
        std::map<int64_t, RedTreeNode> redDots;
        std::unordered_map<int64_t, int> lit_below;  // by key: how many; keys with none are absent
        std::vector<int32_t> followers;              // whose `keys_of` this is

        bool keyed() const { return rule.keys || rule.keys_of != 0; }
        RedKeys keys() const;
    };
    struct Pushed {
        int32_t red;
        bool mStShow;
    };

    Group& group_of(int32_t red);
    RedTreeNode* find(int32_t red, int64_t key);

    void refresh(int32_t red);
    void set_keys(int32_t red, const RedKeys& keys, bool ask_old_ones);
    void evaluate_all(int32_t red, bool forced);
    void check_locks();
    bool is_locked(int32_t red, int64_t key);
    void onRedUpdate(int32_t red, int64_t key, bool forced = false);
    void setShowSt(int32_t red, int64_t key, bool lit);
    void onUpdParent(int32_t parent, const RedKeys& keys);

    std::map<int32_t, Group> redDotTree;
    std::deque<int32_t> mDirtyRed;
    std::set<int32_t> mRedCache;  // the same ids
    std::deque<Pushed> mShowRed;
    bool locks_stale_ = false;
    int64_t locks_hour_ = 0;  // of the last look: some systems open by the hour
    std::vector<Subscription> listeners_;
};

inline RedManager& get_ctrl_red() { return session().get<RedManager>(); }
