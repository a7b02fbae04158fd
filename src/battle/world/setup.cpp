#include "battle/world/setup.h"
#include "base/csv.h"
#include "tables/battle_copy.h"

void push_show_monster(const CopyBatCsv& copy, int32_t stage, WorldSetup& setup) {
    constexpr double kShow = 8;  // seconds that it lasts
    const std::string digits = std::to_string(std::max(stage, 0));
    const std::string count = std::to_string(digits.size());
    JexCsvUtil csv;
    const int rows = copy.mShowFile.empty() ? 0 : csv.LoadCsvTable(copy.get_show_wave());
    for (int i = 0; i < rows; ++i) {
        const CsvRow row = csv.row(i);
        const auto push = [&](const std::string& layout) {
            const int32_t percent = row.integer("Percent", 100);
            setup.enemies.push_back({.time = row.real("WaveTime"),
                                     .unit = row.integer("UnitGroup"),
                                     .count = row.integer("UnitNum", 1),
                                     .strength = percent > 0 ? percent / 100.0 : 1,
                                     .speed = read_speed(row.text("SpeedPara")),
                                     .layout = "battle/" + layout});
        };
        if (const std::string layout = row.text("WaveLayout"); layout.size() > 1) {
            push(layout);
            continue;
        }
        for (size_t place = 1; place <= digits.size(); ++place) {
            push(std::string(1, digits[place - 1]) + "_" + count + std::to_string(place));
        }
    }
    if (rows > 0) setup.waves_after = kShow;
}
