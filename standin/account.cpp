#include "standin/account.h"

#include <algorithm>

#include "tables/artifact.h"
#include "tables/building.h"
#include "tables/item.h"
#include "tables/relic.h"
#include "tables/unit.h"

namespace {

constexpr int32_t kMainCampaign = 30200;  // the kind of battle whose formation every player must have
constexpr int32_t kHeroLevel = 40;
constexpr size_t kOnTheWall = 5;

const std::vector<const JXUnitDT*>& units_of(int32_t kind) { return table_of<JXUnitDT>().group(kind); }

void give_heroes(Account& account) {
    for (const JXUnitDT* unit : units_of(OBJT_HERO)) {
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

void line_up(Account& account) {
    QvTeamDT team{.mKindID = kMainCampaign};
    for (size_t i = 0; i < std::min(kOnTheWall, account.heroes.size()); ++i) {
        const HeroBagRecord& hero = account.heroes[i];
        team.mstrHero += member(i + 1, hero.mLogicId, hero.mHeroId, hero.mHeroLv, hero.mColor);
    }
    const auto first_of = [&](TrainingType type) {
        const auto& trained = account.trained[type];
        return trained.empty() ? "" : member(1, trained[0].mEntityID, trained[0].mEntityID, trained[0].mLv, 1);
    };
    team.mstrCenturion = first_of(TrainingType::LEAD);
    team.mstrExforce = first_of(TrainingType::ARMY);
    account.formations.push_back(team);
}

}  // namespace

void give_everything(Account& account) {
    if (account.items.empty()) give_things(account);
    if (account.heroes.empty()) give_heroes(account);
    if (account.trained.empty()) train(account);
    if (account.formations.empty()) line_up(account);
}
