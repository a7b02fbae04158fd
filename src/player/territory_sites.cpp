#include "player/territory_sites.h"

#include "base/log.h"

void LandItemData::setIsCapture(int32_t captured) {
    const auto* event = std::get_if<TerritoryEventObj>(&mDetailInfo);
    mIsCapture = event ? event->mState != EVENT_INIT : captured;
}

int32_t LandItemData::coord() const {
    return std::visit(
        [](const auto& site) -> int32_t {
            if constexpr (requires { site.mCoord; }) return site.mCoord;
            return 0;
        },
        mDetailInfo);
}

LandItemData* getLandDataWithId(int32_t territory) {
    auto& known = territory_sites().known;
    if (const auto found = known.find(territory); found != known.end()) return &found->second;
    const std::optional<LandRecord> record = territory_sites().get_territory_data(territory);
    if (!record) {
        log_line("lostTerritory", {{"TerID", territory}});
        return nullptr;
    }
    return &known.emplace(territory, LandItemData{.mCfgData = *record}).first->second;
}

void sortUncaptureBuild() {
    TerritorySites& sites = territory_sites();
    sites.uncaptured = sites.recommended;
    for (const auto& [territory, site] : sites.known) {
        if (site.mIsCapture > 0) removeIdFromShowList(territory);
    }
}
