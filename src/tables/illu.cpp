#include "tables/illu.h"

#include "tables/game_text.h"
#include "tables/load_table.h"

void GameIlluCsv::read(const CsvRow& row) {
    mIlluId = row.integer("IlluId");
    mIlluName = row.text("IlluName");
    mIlluType = row.integer("IlluType");
    mIlluColor = row.integer("IlluColor");
    mIlluRes = row.text("IlluRes");
    mIlluDesc = row.text("IlluDesc");
    mIlluBranch = row.text("IlluBranch");
    mIlluList = row.text("IlluList");
    mIlluKind = row.text("IlluKind");
    mIlluReward = get_csv_id_count_arry(row, "IlluReward", ShortEntry::Keep);
    const int32_t texts = row.integer("TextID");
    if (texts <= 0) return;
    take_texts(texts, mIlluName, mIlluDesc);
    const TxtCsvItm& record = get_text_of(texts);
    mIlluBranch = record.mPro1;
    mIlluList = record.mPro2;
    mIlluKind = record.mPro3;
}

template void load_table<GameIlluCsv>();
