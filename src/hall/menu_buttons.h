#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

/// Which buttons a left menu holds, without its looks. A build gives it those that need no asking; the others come and
/// go one at a time: with the server's answers, the player's progress, the day, and the clocks of the offers.
class MenuButtons {
public:
    /// `changed`: a button has come or gone.
    explicit MenuButtons(std::function<void()> changed) : changed_(std::move(changed)) {}

    bool holds(std::string_view name) const { return held_.contains(name); }

    void build();
    void add_more_btns();  // the daily bargains and the chaos hero, where they may come now
    void remove(std::string_view name);
    void updateGiftBtn(int32_t system);  // the server has spoken of it

    // Whatever opens between what the player had reached and what he has now is asked for.
    void updateBtnByLevel();
    void updateBtnByBatCount();

    void look_at_clocks();  // and at the calendar

private:
    bool add_menu_item(int32_t system);  // whether it is new
    void add(int32_t system);
    void keep_if(bool wanted, int32_t system, std::string_view name) {
        if (wanted) {
            add(system);
        } else {
            remove(name);
        }
    }
    void getGiftData(int32_t system);
    void begin_day();

    void updateActivityBtn();
    void updateRechargeGiftBtn();
    void updateMRCZBtn();
    void updateLimitGiftBtn();
    void updateSLZXGiftBtn();
    void updateOnlineGiftBtn();
    void update7DaySignInBtn();
    void updateHLXZBtn();
    void updateKfqhActBtn();
    void updateNoviceBtn();

    std::function<void()> changed_;
    std::map<std::string, int32_t, std::less<>> held_;  // their systems, by their names
    int32_t level = 0, count = 0, server_day = 0;       // as last seen
    int32_t seventh_day_ = 0;                           // the server's day on which the seventh login was first seen
    bool is_first_tag = true;                           // the limited gifts that the player finds at login are no news
    bool online_runs_ = false;                          // the time for the online rewards isn't over yet
};
