#include "base/csv.h"

#include <filesystem>

#include "base/files.h"
#include "bench.h"
#include "split_cells.h"

namespace {

constexpr int kRows = 50'000, kColumns = 20;

/// Written once, with cells as tables have them: numbers, names, lists and some quotes.
const std::filesystem::path& file() {
    static const std::filesystem::path path = [] {
        std::string text;
        for (int row = 0; row <= kRows; ++row) {
            for (int column = 0; column < kColumns; ++column) {
                if (column > 0) text += ',';
                const int number = row * 31 + column;
                if (row == 0) text += "Column";
                if (column % 5 == 3) text += "hero_";
                text += std::to_string(row == 0 ? column : number);
                if (row > 0 && column % 5 == 4) text += "|3|7";
                if (row > 0 && column == 19) text += row % 100 == 0 ? "" : "x";
            }
            text += '\n';
        }
        const auto folder = std::filesystem::temp_directory_path() / "castle_bench";
        write_file(folder / "table.csv", text);
        resource_files().add_folder(folder);
        return folder / "table.csv";
    }();
    return path;
}

void load() {
    file();
    JexCsvUtil table;
    keep(table.LoadCsvTable("table.csv"));
}

void split() {
    const std::string text = read_file(file());
    keep(split_cells(text).data());
}

const bool added = add_figure("a table of 50,000 rows / splitting the file", 5, load, split);

}  // namespace
