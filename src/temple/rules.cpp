#include "temple/rules.h"

#include <algorithm>

#include "base/game_text.h"
#include "common/hub/red_rule.h"
#include "net/packet_mgr.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "protocol/statue.h"
#include "tables/constant.h"
#include "tables/temple/ids.h"
#include "temple/slots.h"

const StatueRecord& get_shenx_data(int32_t statue) {
    static const StatueRecord kUnknown;
    const auto& statues = get_battle_bag().mStatues;
    return statues.contains(statue) ? statues.at(statue) : kUnknown;
}

bool can_level_up(int32_t statue) {
    return get_battle_bag().mStatues.contains(statue) && statue_step(statue, get_shenx_data(statue).mLvShenX).ready();
}

bool can_show_shenx_pick() {
    return !get_packet_mgr().is_under_way(CSShxPick::kId) &&
           std::ranges::any_of(kStatues, [](int32_t statue) { return get_shenx_data(statue).mPntGets > 0; });
}

bool check_shenx_red() { return can_show_shenx_pick() || std::ranges::any_of(kStatues, can_level_up); }

std::string get_magic_name(int32_t source) {
    static constexpr std::pair<int32_t, const char*> kNames[] = {{2218, "秩序光辉"}, {2219, "文明光辉"},
                                                                 {2221, "野性光辉"}, {2220, "赤红光辉"},
                                                                 {2222, "历史光辉"}, {2223, "神权光辉"}};
    return source < 1 || source > std::ssize(kNames)
               ? ""
               : get_game_text(kNames[source - 1].first, kNames[source - 1].second);
}

bool getMagicUpSt(int32_t source) {
    const auto& levels = get_battle_bag().mMagicInfo;
    const auto level = levels.find(source);
    return level != levels.end() && magic_step(source, level->second).ready();
}

std::string get_star_title_name(int32_t kind) {
    static constexpr std::pair<int32_t, const char*> kNames[] = {{1448, "巨剑座"}, {1452, "将心座"}, {1451, "坚盾座"},
                                                                 {1449, "碎箭座"}, {1453, "千机座"}, {1450, "蝶羽座"}};
    return kind < 1 || kind > std::ssize(kNames) ? "" : get_game_text(kNames[kind - 1].first, kNames[kind - 1].second);
}

StarProgress get_temple_star(int32_t kind) {
    const TempleStarItem& star = get_battle_bag().mStarTemple.at(static_cast<size_t>(kind - 1));
    return {star.mStarID, star.mPhase, star.mLv};
}

STAR_ST star_state(int32_t star) {
    return star_state(star, get_temple_star(star / STAR_BEGIN_INDEX), get_battle_bag().mVahaState);
}

bool isAllMax(int32_t kind) { return star_state(kind * STAR_BEGIN_INDEX + kStarsInOne) == STAR_ST::ST4; }

bool can_raise_constellation(int32_t kind) {
    for (int32_t star = kind * STAR_BEGIN_INDEX + 1; star <= kind * STAR_BEGIN_INDEX + kStarsInOne; ++star) {
        const STAR_ST state = star_state(star);
        if (state != STAR_ST::ST4)
            return state != STAR_ST::ST1 && star_step(star_progress(star, get_temple_star(kind))).ready();
    }
    return false;
}

void add_temple_reds() {
    const auto can_unlock_slot = [] {
        const TempleCsvShrine* price = crystal_slots().next_slot_price();
        const auto crystals = get_const_whole(CIDEnum::shrinePropId1);
        return price && get_battle_bag().get_my_unique_item(crystals) >= price->mCostItem1;
    };
    add_red_rule({.id = RID_YLSD_304002, .lit = can_unlock_slot});
    add_red_rule({.id = RID_YLSD_304004,
                  .keys =
                      [] {
                          return RedKeys{1, 2, 3, 4, 5};
                      },
                  .lit = [](int64_t kind) { return can_raise_constellation(static_cast<int32_t>(kind)); },
                  .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_YLSD_304006,
                  .keys = [] { return RedKeys{1, 2, 3, 4, 5, 6}; },
                  .lit = [](int64_t source) { return getMagicUpSt(static_cast<int32_t>(source)); },
                  .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_YLSD_304007, .lit = check_shenx_red});
    refresh_reds_on(BAG_UPDATE, {RID_YLSD_304002, RID_YLSD_304004, RID_YLSD_304006, RID_YLSD_304007});
    refresh_reds_on(CRYSTAL_UPDATE, {RID_YLSD_304002, RID_YLSD_304004, RID_YLSD_304006});
    refresh_reds_on(EVN_REF_STAR_TEMPLE, {RID_YLSD_304004});
}
