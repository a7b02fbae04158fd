#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/owner.h"
#include "protocol/territory.h"

/// What the tables say of a site of the territory.
struct LandRecord {
    int32_t mTerritoryType = 0;  // a LandType
    int32_t mTerrConfigId = 0;
    std::string mTerritoryName;
    bool castle = false;  // a city that is one
    bool chest = false;   // an event that is one
};

/// A site that the player holds or has found.
struct LandItemData {
    LandRecord mCfgData;
    int32_t mIsCapture = 0;
    TerritoryBuildObj mDetailInfo;  // in short at first, then all of it

    void setIsCapture(int32_t captured);  // events go by their own state
    int32_t coord() const;                // which of its places on the map, for what comes and goes; else 0
};

/// The player's sites by their ids.
struct TerritorySites {
    /// The territory's tables answer here. Until they do, nobody knows any site.
    std::function<std::optional<LandRecord>(int32_t territory)> get_territory_data = [](int32_t) {
        return std::nullopt;
    };
    std::vector<int32_t> recommended;  // those that the tables recommend a power for, the easiest first

    std::map<int32_t, LandItemData> known;
    std::vector<int32_t> uncaptured;  // of the recommended ones
};
inline TerritorySites& territory_sites() { return session().get<TerritorySites>(); }

/// Made when first asked for. None, with a word in the log, where the tables have no such site.
LandItemData* getLandDataWithId(int32_t territory);

void sortUncaptureBuild();  // lists anew what is still to be taken
inline void removeIdFromShowList(int32_t territory) { std::erase(territory_sites().uncaptured, territory); }
