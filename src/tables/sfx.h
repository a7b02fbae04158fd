#pragma once

#include "tables/table.h"

/// A sound that the game knows by its id: music that goes on, or an effect that is heard once.
struct QvSfxCsv {
    int32_t mSfxID = 0;
    bool mbLoop = false;
    double mVolume = 1;
    std::string mSfx1, mSfx2;  // names of files; the second is heard together with the first

    static constexpr std::string_view kFile = "tables/Config_sfx.csv";
    int32_t key() const { return mSfxID; }
    void read(const CsvRow& row);
};
inline const QvSfxCsv* get_sfx_data(int32_t id) { return table_of<QvSfxCsv>().find(id); }
