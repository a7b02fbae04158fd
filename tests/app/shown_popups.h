#pragma once

#include "player/popups.h"

/// Remembers what the player would have been shown.
struct ShownPopups : Popups {
    std::vector<MessageBox> boxes;
    std::vector<std::string> toasts;
    std::vector<Reward> rewards;
    std::function<void()> late;  // of the wait lock that holds the screen; none when there is none

    /// From now on, in this session.
    static ShownPopups& plug_in() {
        auto shown = std::make_shared<ShownPopups>();
        set_popups(shown);
        return *shown;
    }

    void openTipBox(MessageBox box) override { boxes.push_back(std::move(box)); }
    void closeTipBox() override { boxes.clear(); }
    void show_tips_pop(std::string_view text) override { toasts.emplace_back(text); }
    void show_reward_window(std::vector<Reward> gained, std::function<void()> closed) override {
        rewards.insert(rewards.end(), gained.begin(), gained.end());
        if (closed) closed();
    }
    void RunWaitLock(double, std::string_view, std::function<void()> call) override {
        late = call ? std::move(call) : [] {};
    }
    void EndWaitLock() override { late = nullptr; }
};
