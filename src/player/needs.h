#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/owner.h"
#include "player/popups.h"
#include "tables/player_facts.h"

/// What the player's rules ask of the features above them. Whoever knows the answer puts it in; until then there is a
/// plain one, so the rules work without any screen.
struct PlayerNeeds {
    /// A hero's points in the score arena.
    std::function<int32_t(int32_t unit)> getHeroPointByCfgID = [](int32_t) { return 0; };
    /// What a battle brought, on its result screen.
    std::function<void(std::vector<Reward> rewards)> show_qvbat_prize_items = [](std::vector<Reward> rewards) {
        show_reward_window(std::move(rewards));
    };
    /// Celebrates the player's new level, and the rewards that LEVEL_UPDATE then brings. While nobody does, they are
    /// shown like all others.
    std::function<void()> playLevelUpAni;
    /// That celebration waits for its turn; it raises EVN_OFFLINE_NEXT when it is over.
    std::function<bool()> level_up_waits = [] { return false; };
    /// The number that flies up when a unit has grown stronger.
    std::function<void(double power, double difference)> showBatAni = [](double, double) {};
    /// Where the novice guide stands, and which guides the player has seen.
    std::function<void(int32_t step, std::string_view seen)> update_guide_step = [](int32_t, std::string_view) {};
    std::function<int32_t()> vip_level = [] { return 0; };
    /// The campaign tab shows stage and tries.
    std::function<void()> main_stage_shown = [] {};
    /// What only others know of what decides whether a feature is open.
    std::function<ModuleFacts()> module_facts = [] { return ModuleFacts{}; };
    /// The highest stage passed, for the phone's side of the app.
    std::function<void(int32_t stage)> LCSetMainLevel = [](int32_t) {};
};

inline PlayerNeeds& player_needs() { return session().get<PlayerNeeds>(); }
