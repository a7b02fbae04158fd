#include "mini_games/rules/catch.h"

#include <utility>

#include "base/random.h"
#include "tables/constant.h"
#include "tables/mini_games/ids.h"

namespace {

constexpr double kReleaseEvery = 3;  // seconds
constexpr float kFallSpeed = 600, kLeastReleaseHeight = 2300, kLostBelow = -150;
constexpr int64_t kFreeAtSides = 150;
constexpr float kOpening = 40;  // to either side of the tub's middle
constexpr float kRim = 10;      // above it: what is lower falls past
constexpr size_t kCardColours = 5;

}  // namespace

CatchRules::CatchRules(Deck deck, Vec2 tub, float reach, float top)
    : deck_(std::move(deck)),
      tub_(tub),
      reach_(reach),
      release_height_(std::max(kLeastReleaseHeight, top)),
      all_time_(get_const_value(DROP_GAME_TIME)),
      clock_(all_time_) {
    deck_.fix_my_card_list();
}

CatchRules::News CatchRules::tick(double dt) {
    News news;
    if (is_over()) return news;
    ready_ -= dt;
    if (ready_ > 0) return news;

    clock_ -= dt;
    since_release_ += dt;
    if (since_release_ > kReleaseEvery) {
        since_release_ = 0;
        news.released.push_back(falling_.emplace_back(release()));
    }
    for (Falling& card : std::exchange(falling_, {})) {
        card.at.y -= kFallSpeed * static_cast<float>(dt);
        if (checkIsGet(card)) {
            news.caught.push_back(take(card));
        } else {
            (card.at.y < kLostBelow ? news.missed : falling_).push_back(card);
        }
    }
    return news;
}

CatchRules::Falling CatchRules::release() {
    Falling next{.number = ++released_};
    if (!deck_.cards().empty() && static_cast<double>(LCRandAB(1, 100)) > get_const_value(DROP_BOMB_RATE) * 100) {
        const size_t place = random_index(deck_.cards().size());
        next.card = deck_.cards()[place];
        next.colour = static_cast<DROP_COLOR>(place % kCardColours + 1);
    }
    const auto width = static_cast<int64_t>(kDesignSize.w);
    next.at = {static_cast<float>(LCRandAB(kFreeAtSides, width - kFreeAtSides)), release_height_};
    return next;
}

bool CatchRules::checkIsGet(const Falling& card) const {
    const Vec2 off = card.at - tub_;
    return std::abs(off.x) < kOpening && off.y > kRim && off.y <= reach_;
}

CatchRules::Caught CatchRules::take(const Falling& card) {
    const auto points = static_cast<int32_t>(
        card.isBomb() ? -get_const_value(DROP_GET_BOMB_POINT)
                      : get_const_value(DROP_GET_GREEN_POINT + static_cast<int32_t>(card.colour) - 1));
    play_.score = std::max(0, play_.score + points);
    if (!card.isBomb()) play_.cards.push_back(card.card);
    return {card, points};
}
