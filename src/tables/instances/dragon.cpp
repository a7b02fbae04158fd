#include "tables/instances/dragon.h"

#include <algorithm>

#include "tables/constant.h"
#include "tables/game_text.h"
#include "tables/load_table.h"

void DragonEntryCsv::read(const CsvRow& row) {
    const auto words = [&](std::string_view column, const char* without) -> std::string {
        return row.integer(column) > 0 ? get_text_info(row.integer(column)) : without;
    };
    mDragonKND = row.integer("DragonKind");
    mDResTable = get_csv_str_arry(row, "DragonRes");
    mDragonTxt1 = words("DragonTxt1", "txt1");
    mDragonTxt2 = words("DragonTxt2", "txt2");
}

int32_t get_dragon_turn(int32_t server_day) {
    const int32_t days = std::max(1, static_cast<int32_t>(get_const_value(BOSS_TURN_TIME)));
    const int32_t turn = (server_day + days - 1) / days % kDragons;
    return turn > 0 ? turn : kDragons;
}

template void load_table<DragonEntryCsv>();
