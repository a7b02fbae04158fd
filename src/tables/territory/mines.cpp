#include "tables/territory/mines.h"

#include "tables/load_table.h"

void JXMineCsv::read(const CsvRow& row) {
    mMineID = row.integer("MineID");
    mMineType = row.integer("MineType");
    mMinerNum = row.integer("MinerNum");
    mReserveLimit = row.integer("ReserveLimit");
    mYield = row.integer("Yield", 10);
    mMinePool = row.text("MinePool");
    mMineRes = row.text("MineRes");
    mRoadY = split_strs_to_number(row.text("StartingCoor"), ',');
    for (const std::string& piece : get_csv_str_arry(row, "EndCoor")) {
        const std::vector<double> numbers = split_strs_to_number(piece, ',');
        if (numbers.size() < 2) continue;
        mMPData.push_back({{numbers[0] - 200, numbers[1] / 10}, static_cast<int32_t>(number_at(numbers, 2))});
    }
}

template void load_table<JXMineCsv>();
