#include "player/handbook.h"

#include <algorithm>

#include "net/message_node.h"
#include "player/events.h"
#include "player/messages.h"
#include "tables/hero/ids.h"

namespace {

constexpr int32_t kPlain = 2;  // grades up to this one

/// Whoever begins has these avatars, so there is nothing new about them.
bool is_default_head(int32_t unit) { return unit == 1101 || unit == 1109 || unit == 1406; }

std::map<int32_t, HandbookHero>& records() { return session().get<Handbook>().heroes; }

void take_record(HandbookHero hero) {
    if (is_default_head(hero.mCfgID)) hero.mIsHead = 1;
    records()[hero.mCfgID] = hero;
}

void try_post_head_red() {
    const bool waits = check_new_head_red();
    events().raise(HEAD_REF_RED, waits);
    events().raise(ROLE_REF_RED, waits);
}

void change_head_red_flag(int32_t unit) {
    const auto hero = records().find(unit);
    if (hero != records().end() && std::exchange(hero->second.mIsHead, 1) < 1) try_post_head_red();
}

}  // namespace

int32_t getHeroAwardState(int32_t unit) {
    const auto hero = records().find(unit);
    return hero == records().end() ? -1 : hero->second.mIsGot;
}

bool check_new_head_red() {
    return std::ranges::any_of(records(), [](const auto& entry) { return entry.second.mIsHead < 1; });
}

void setHeroGotRecord(int32_t unit) {
    if (getHeroAwardState(unit) != -1) return;
    take_record({.mCfgID = unit});
    try_post_head_red();
    update_red_dot(RID_HERO_50104);
}

bool is_new_or_rare(const HeroDT& hero) {
    constexpr int32_t kRare = 4;
    return hero.mColor >= kRare || (hero.mColor > kPlain && getHeroAwardState(hero.mCfgID) == -1);
}

bool getNeedShowDetailSt(const HeroDT& hero) {
    if (hero.mColor <= kPlain && getHeroAwardState(hero.mCfgID) == -1) setHeroGotRecord(hero.mCfgID);
    return is_new_or_rare(hero);
}

void hear_handbook_messages(QvMsgNode& world) {
    world.on([](const JexMsgHeroDrawingsInit& all) {
        records().clear();
        for (const HandbookHero& hero : all.mHUnLockData) take_record(hero);
        try_post_head_red();
        update_red_dot(RID_HERO_50104);
        events().raise(HERO_DRAW_SHOW);
    });
    world.on([](const JexMsgGotReward& done) {
        if (done.mRet != 0) return;
        if (done.mRewardType == HERO_UNLOCK) {
            setHeroGotRecord(done.mRewardID);
            records()[done.mRewardID].mIsGot = 1;
            update_red_dot(RID_HERO_50130);
        } else if (done.mRewardType == HEAD_CLIKED) {
            change_head_red_flag(done.mRewardID);
        }
    });
}
