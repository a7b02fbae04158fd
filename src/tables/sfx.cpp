#include "tables/sfx.h"

#include "tables/load_table.h"

void QvSfxCsv::read(const CsvRow& row) {
    mSfxID = row.integer("SfxID");
    mbLoop = row.flag("Loop");
    mVolume = row.real("Volume", 1);
    if (mVolume < 0.001) mVolume = 1;
    mSfx1 = row.text("SoundSFX1");
    mSfx2 = row.text("SoundSFX2");
}

template void load_table<QvSfxCsv>();
