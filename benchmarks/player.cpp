
#include "bench.h"
#include "content.h"
#include "player/change_bag.h"
#include "player/hero_update.h"
#include "tables/artifact.h"
#include "tables/item.h"
#include "tables/load_steps.h"
#include "tables/unit.h"

// A player with two thousand heroes in full armour and five thousand kinds of items. When one hero changes, everybody
// whose combat power depends on it is brought up to date: the hero, every team that it is in, and the player.

namespace {

constexpr int32_t kHeroes = 2000, kItems = 5000, kTeams = 10;

std::vector<HeroEquip> full_armour() {
    std::vector<HeroEquip> worn(6);
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        if (item.mItemEquip >= EP_WEAPON && item.mItemEquip <= EP_JEWELTY) {
            worn[static_cast<size_t>(item.mItemEquip) - 1].mCfgID = item.mItemID;
        }
    }
    worn[EP_ARTIFACT - 1] = {ETYPE_ARTIFACT, table_of<ArtifactCsv>().rows().front().mArtifactID, 1};
    return worn;
}

BatOBJBag& rich_player() {
    static bool made = false;
    if (std::exchange(made, true)) return change_battle_bag();
    use_game_content();
    load_all_tables();
    BatOBJBag& bag = create_battle_bag();
    bag.mCastleLv = 10;
    for (int32_t item = 1; item <= kItems; ++item) bag.mItems.try_emplace(item, item, item);
    const auto& kinds = get_unit_kind_data(OBJT_HERO);
    JexMsgHeroBagInit heroes{.mIsEnd = 1};
    for (int32_t id = 1; id <= kHeroes; ++id) {
        const JXUnitDT& unit = *kinds[static_cast<size_t>(id) % kinds.size()];
        heroes.mHeros.push_back({.mLogicId = id, .mHeroLv = 50 + id % 50, .mColor = 6, .mHeroId = unit.mUnitID});
        heroes.mHeros.back().mEquip = full_armour();
    }
    bag.initHeroBag(heroes);
    for (int32_t kind = 1; kind <= kTeams; ++kind) {
        QvBatTeam team;
        team.mKindID = kind == 1 ? int32_t{BAT_KND_MAIN} : BAT_PvP_BEGIN + kind;
        for (int32_t slot = 1; slot <= MAX_GUARD; ++slot)
            team.update_team_member(TEAM_TYPE_HERO, slot, kind * 7 + slot);
        bag.add_bat_team(std::move(team));
    }
    return bag;
}

void refresh_player(BatOBJBag& bag) {
    for (auto& [kind, teams] : bag.mTeams) {
        for (const QvBatTeam& team : teams) keep(team.cal_my_team_power());
    }
    keep(bag.main_power());
}

void change_one() {
    static int32_t level = 60;
    level = level == 60 ? 61 : 60;
    BatOBJBag& bag = rich_player();
    run_hero_update_func(bag, {7, 8, HERO_PRO_LVUP, HeroLevelled{level, 60}});
    refresh_player(bag);
}

/// Everybody wears the same artifact here, so a new level of it concerns them all.
void change_all() {
    static int32_t level = 1;
    level = level == 1 ? 2 : 1;
    BatOBJBag& bag = rich_player();
    const int32_t artifact = table_of<ArtifactCsv>().rows().front().mArtifactID;
    bag.updateArtifactBag({{{.mCfgID = artifact, .mArtiId = 1, .mCount = 1, .mLv = level}}});
    bag.update_heros_power();
    refresh_player(bag);
}

const bool added = add_figure("power after one hero's change / after a change of 2000", 0.05, change_one, change_all);

}  // namespace
