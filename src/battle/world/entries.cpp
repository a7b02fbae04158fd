// Who comes besides the waves: leaders and armies on their timers, and the monsters that open a copy.

#include "base/csv.h"
#include "battle/world/world.h"
#include "tables/battle_copy.h"

void push_show_monster(const CopyBatCsv& copy, int32_t stage, BattleWorld& world) {
    constexpr double kShow = 8;  // seconds that it lasts
    const std::string digits = std::to_string(std::max(stage, 0));
    const std::string count = std::to_string(digits.size());
    JexCsvUtil csv;
    const int rows = copy.mShowFile.empty() ? 0 : csv.LoadCsvTable(copy.get_show_wave());
    for (int i = 0; i < rows; ++i) {
        const CsvRow row = csv.row(i);
        const auto push = [&](const std::string& layout) {
            world.push_wave_item(row.real("WaveTime"), row.integer("UnitGroup"), row.integer("UnitNum", 1),
                                 row.integer("Percent", 100), "battle/" + layout, row.text("SpeedPara"));
        };
        if (const std::string layout = row.text("WaveLayout"); layout.size() > 1) {
            push(layout);
            continue;
        }
        for (size_t place = 1; place <= digits.size(); ++place) {
            push(std::string(1, digits[place - 1]) + "_" + count + std::to_string(place));
        }
    }
    if (rows > 0) world.set_time_offset(kShow);
}
