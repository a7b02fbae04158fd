#pragma once

#include <memory>

#include "battle/world/news.h"

/// Whoever starts a battle and wants a say in it. All of it is optional.
class BattleHost {
public:
    virtual void on_battle_evn(const BattleNews&) {}     // after the scene has done its own with it
    virtual bool click_battle_start() { return false; }  // true: the host asks the server, and the scene doesn't
    virtual bool click_replay_battle() { return true; }  // false refuses it
    virtual void recv_leave_battle() {}                  // before the world stops
    virtual void on_back_ground(bool /*background*/) {}

    // After a main stage the field goes back to where the idle show has it.
    virtual void on_moveup_start() {}
    virtual void on_moveup_end() {}  // the scene may be destroyed here

    /// Expires with the host, whom a battle may outlive.
    std::weak_ptr<void> host_life() const { return life_; }

protected:
    ~BattleHost() = default;

private:
    std::shared_ptr<void> life_ = std::make_shared<bool>();
};
