#include "net/message_node.h"
#include "player/events.h"
#include "player/gained.h"
#include "player/hand_downs.h"
#include "player/messages.h"
#include "player/popups.h"

Reward reward_of(const GainedItemRecord& record) {
    Reward reward{.mailed = record.mCntEx};
    if (record.mGained == GAINED_HERO) {
        reward.what = HeroDT{record.mCfgID, record.mHeroLv, record.mColor, 0, 0, record.mCount};
        return reward;
    }
    ItemDT item{.mCfgID = record.mCfgID, .mCount = record.mCount, .mKind = POL_ITEM};
    switch (record.mGained) {
        case GAINED_RUNE: item.mKind = POL_RUNE; break;
        case GAINED_ARTIFACT:
            item.mKind = POL_ARTI;
            item.mArtiLv = record.mArtiLv;
            break;
        case GAINED_RELIC: item.mKind = POL_RELI; break;
        case GAINED_GEM:
            item.mKind = POL_DMDS;
            item.mDmDLv = record.mDmDLv;
            item.mGrade = record.mGrade;
            break;
        default: break;
    }
    reward.what = item;
    return reward;
}

GainedRewards& gained_rewards() { return session().get<GainedRewards>(); }

void try_show_reward_items() {
    std::vector<Reward> rewards = std::exchange(gained_rewards().waiting, {});
    if (!rewards.empty()) show_reward_window(std::move(rewards));
}

namespace {

void show_gain(int32_t way, std::vector<Reward> rewards) {
    switch (way) {
        case BATTLE_ADD:
        case ARENA_END:
            if (SHOW_BATTLE_PRIZE.is_answered()) return SHOW_BATTLE_PRIZE.ask(std::move(rewards));
            return show_reward_window(std::move(rewards));
        case USERLEVELUPREWARD:
            events().raise(LEVEL_UPDATE, rewards);
            events().raise(LEVEL_CHANGE);
            if (!PLAY_LEVEL_UP.is_answered()) show_reward_window(std::move(rewards));
            return;
        case GETWAY_BATTLE_JUMP: return events().raise(COPY_JUMP_GET, rewards);
        default: show_reward_window(std::move(rewards));
    }
}

}  // namespace

void hear_reward_messages(QvMsgNode& world) {
    world.on([](const JexMsgCommonItemGet& gain) {
        GainedRewards& rewards = gained_rewards();
        for (const GainedItemRecord& record : gain.mRewards) rewards.waiting.push_back(reward_of(record));
        if (!gain.isLast() || rewards.held_back || rewards.waiting.empty()) return;
        show_gain(gain.mItemGetWay, std::exchange(rewards.waiting, {}));
    });
}
