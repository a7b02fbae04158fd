#pragma once

#include <functional>

#include "hero/altar/model.h"
#include "player/things.h"

// The altar's pop-ups. Each owns what it shows: whatever is confirmed is what the player has seen in it.

/// Who shall be given in one slot, of those that the other slots don't have. Closed without OK it says nothing.
void openHeroUpSelect(const Promotion& promotion, AConfig::Kind kind, std::function<void(HeroIds)> chosen);
void openHeroConnSelect(int64_t hero, int64_t partner, std::function<void(int64_t)> chosen);  // 0: nobody
/// The box that offers to take a hero's lock off.
void offer_to_unlock(int64_t hero);
/// Chooses who will be used up. For one who fights in a team, is in office or out on a bounty it asks first.
void choose_on_duty(int64_t hero, std::function<void()> choose);

// Questions that send by themselves. There is one at a time; it stays until the server has agreed.
void createHeroUpOk(const Promotion& promotion);
void createConnOk(int64_t hero, int64_t partner);
void createConnCancel(int64_t hero);
void createConnKey(int64_t hero);
void close_altar_question();

void openAKeyUpView(std::vector<Promotion> plan);
void removeAKeyUpView();

// What has become of a hero: by a promotion, or by a link that was made or broken.
void createHeroUpTip(const QvBagHERO& risen);
void createHeroUpTip(const HeroDT& before, const QvBagHERO& now);

/// Whether it can still be sent as it was shown; says so where it can't.
bool check_promotion(const Promotion& promotion);
