#include "standin/account.h"

#include <algorithm>

#include "standin/resets.h"
#include "tables/artifact.h"
#include "tables/bond.h"
#include "tables/building.h"
#include "tables/gem.h"
#include "tables/item.h"
#include "tables/item_kinds.h"
#include "tables/relic.h"
#include "tables/temple.h"
#include "tables/unit.h"

namespace {

constexpr int32_t kMainCampaign = 30200;  // the kind of battle whose formation every player must have
constexpr int32_t kHeroLevel = 40, kFirstHeroGrade = 4;
constexpr size_t kFirstHeroes = 3, kOnTheWall = 5, kArmies = 3, kTowers = 4;

const std::vector<const JXUnitDT*>& units_of(int32_t kind) { return table_of<JXUnitDT>().group(kind); }

void give_heroes(Account& account) {
    for (const JXUnitDT* unit : units_of(OBJT_HERO)) {
        if (unit->mUnitRace == URACE_NONE) continue;  // void heroes have no grade of their own; the altar gives them
        const auto count = static_cast<int32_t>(account.heroes.size());
        account.heroes.push_back({.mLogicId = 11 + count,
                                  .mHeroLv = kHeroLevel,
                                  .mColor = std::min(unit->mMaxGrade, 5 + count % 5),
                                  .mHeroId = unit->mUnitID,
                                  .mGotTime = account.role_made + count});
    }
}

void give_things(Account& account) {
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        const int64_t many = item.is_equip_item() ? 5 : 100'000;
        account.items[item.mItemID] = item.mMaxStack > 0 ? std::min<int64_t>(many, item.mMaxStack) : many;
    }
    for (const RelicCsv& relic : table_of<RelicCsv>().rows()) {
        account.relics.push_back({.mCfgID = relic.key(), .mCount = 20});
    }
    for (const ArtifactCsv& artifact : table_of<ArtifactCsv>().rows()) {
        if (artifact.mArtifactLv > 1) continue;
        const auto id = static_cast<int64_t>(account.artifacts.size()) + 5001;
        account.artifacts.push_back({.mCfgID = artifact.mArtifactID, .mArtiId = id, .mCount = 1, .mLv = 1});
    }
}

void give_gems(Account& account) {
    for (const GemCsv& gem : table_of<GemCsv>().rows()) {
        const auto place = static_cast<int32_t>(account.gems.size());
        account.gems.push_back({.mCfgID = gem.mDmdID,
                                .mDbID = ++account.next_id,
                                .mCount = gem.is_real_dmd() ? 1 : 30,
                                .mDmDLv = gem.is_real_dmd() ? 1 + 5 * place : 1,
                                .mGrade = gem.is_real_dmd() ? 1 + place % get_max_dmd_grade() : 1});
    }
    for (const GemCsv& gem : table_of<GemCsv>().rows()) {  // new ones, to merge
        if (gem.is_real_dmd())
            account.gems.push_back(
                {.mCfgID = gem.mDmdID, .mDbID = ++account.next_id, .mCount = 1, .mDmDLv = 1, .mGrade = 1});
    }
}

void found_temple(Account& account) {
    for (int32_t position = 0; position < 5; ++position) {
        const size_t guest = account.heroes.size() - 1 - static_cast<size_t>(position);
        const int64_t hero = position < 2 && guest < account.heroes.size() ? account.heroes[guest].mLogicId : 0;
        account.temple_cells[position] = {CELL_OPEN, 0, position, hero};
    }
    for (int32_t kind = 1; kind <= 5; ++kind) account.stars.starTempleList[kind - 1] = {kind * 100 + 1, 1, 3};
    for (int32_t race = 1; race <= 6; ++race) account.magic[race] = 2;
    for (const StatueKind kind : {SHENX_HERO, SHENX_ARMY, SHENX_LEAD, SHENX_BULD}) {
        account.statues[kind] = {.mShxType = kind, .mLvShenX = 1, .mPntGets = 20};
    }
    for (const FetterCsv* bond : get_All_kind_fetter()) account.bonds[bond->mFettersKind] = 1;
}

void train(Account& account) {
    const auto all_of = [&](TrainingType type, int32_t kind) {
        for (const JXUnitDT* unit : units_of(kind)) {
            account.trained[type].push_back({.mLv = 20, .mEntityID = unit->mUnitID, .mLeaderLv = 2});
        }
    };
    all_of(TrainingType::LEAD, OBJT_LEAD);
    all_of(TrainingType::ARMY, OBJT_YJUN);
    all_of(TrainingType::ARCHER, OBJT_ARCHER);
    for (const JXBuildCsv& building : table_of<JXBuildCsv>().rows()) account.buildings[building.mBuildID] = 10;
}

/// A member of a formation as text: slot, who, unit, level, grade.
std::string member(size_t slot, int64_t who, int32_t unit, int32_t level, int32_t grade) {
    return std::to_string(slot) + "," + std::to_string(who) + "," + std::to_string(unit) + "," + std::to_string(level) +
           "," + std::to_string(grade) + "|";
}

/// The newcomer's first hero stands where he reaches most; the others wait to be called.
void line_up(Account& account) {
    QvTeamDT team{.mKindID = kMainCampaign};
    for (size_t i = 0; i < std::min(account.newcomer ? 1 : kOnTheWall, account.heroes.size()); ++i) {
        const HeroBagRecord& hero = account.heroes[i];
        const size_t slot = i + (account.newcomer ? 2 : 1);
        team.mstrHero += member(slot, hero.mLogicId, hero.mHeroId, hero.mHeroLv, hero.mColor);
    }
    const auto first_of = [&](TrainingType type, size_t count) {
        std::string text;
        const auto& trained = account.trained[type];
        for (size_t i = 0; i < std::min(count, trained.size()); ++i) {
            text += member(i + 1, trained[i].mEntityID, trained[i].mEntityID, trained[i].mLv, 1);
        }
        return text;
    };
    team.mstrCenturion = first_of(TrainingType::LEAD, 1);
    team.mstrExforce = first_of(TrainingType::ARMY, kArmies);
    size_t tower = 0;
    for (const auto& [building, level] : account.buildings) {
        if (++tower <= kTowers) team.mstrBuild += member(tower, building, building, level, 1);
    }
    account.formations.push_back(team);
}

}  // namespace

void Account::make_newcomer() {
    newcomer = true;
    nick.clear();
    level = castle_level = 1;
    main_stage = talent_points = 0;
    hero_room = 100;
}

void give_first_things(Account& account) {
    account.role_made = static_cast<int32_t>(now_seconds());
    if (account.items.empty()) account.items = {{ITM_MY_GOLD, 5'000}, {ITM_MY_GEMS, 100}};
    if (account.heroes.empty()) {
        give_heroes(account);
        account.heroes.resize(std::min(account.heroes.size(), kFirstHeroes));
        for (HeroBagRecord& hero : account.heroes) hero.mHeroLv = 1, hero.mColor = kFirstHeroGrade;
    }
    if (account.trained.empty()) {
        for (const JXUnitDT* unit : units_of(OBJT_ARCHER)) {
            account.trained[TrainingType::ARCHER].push_back({.mLv = 1, .mEntityID = unit->mUnitID, .mLeaderLv = 1});
        }
    }
    if (account.formations.empty()) line_up(account);
}

void give_everything(Account& account) {
    if (account.items.empty()) give_things(account);
    if (account.heroes.empty()) give_heroes(account);
    if (account.gems.empty()) give_gems(account);
    if (account.temple_cells.empty()) found_temple(account);
    if (account.trained.empty()) train(account);
    if (account.formations.empty()) line_up(account);
}
