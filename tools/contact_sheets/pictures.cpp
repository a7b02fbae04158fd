#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "base/csv.h"
#include "base/files.h"
#include "painter/paint.h"

namespace {

constexpr int kColumns = 10, kRows = 10, kCell = 160, kPicture = 136, kLabel = 12;

struct Entry {
    std::string name, page;
    int x, y, w, h;
};

std::vector<Entry> read_index(const std::filesystem::path& folder, std::string_view word) {
    JexCsvUtil table;
    std::vector<Entry> entries;
    std::set<std::tuple<std::string, int, int>> seen;
    const int rows = table.LoadCsvBuffer(read_file(folder / "pictures.csv"));
    for (int i = 0; i < rows; ++i) {
        const CsvRow row = table.row(i);
        if (row.text("name").find(word) == std::string::npos) continue;
        // One drawing may have many names: it is shown once.
        if (!seen.emplace(row.text("page"), row.integer("x"), row.integer("y")).second) continue;
        entries.push_back({row.text("name"), row.text("page"), row.integer("x"), row.integer("y"), row.integer("w"),
                           row.integer("h")});
    }
    return entries;
}

/// Lays a picture over the sheet, made smaller by averaging where it doesn't fit.
void put(const Pixels& page, const Entry& entry, Pixels& sheet, int left, int top) {
    const double scale = std::max({1.0, entry.w / double(kPicture), entry.h / double(kPicture)});
    const int width = static_cast<int>(entry.w / scale), height = static_cast<int>(entry.h / scale);
    const int x0 = left + (kPicture - width) / 2, y0 = top + (kPicture - height) / 2;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            double sum[4] = {};
            int count = 0;
            for (int sy = static_cast<int>(y * scale);
                 sy < std::min<int>(entry.h, std::max(y * scale + 1, (y + 1) * scale)); ++sy) {
                for (int sx = static_cast<int>(x * scale);
                     sx < std::min<int>(entry.w, std::max(x * scale + 1, (x + 1) * scale)); ++sx) {
                    const uint8_t* pixel = page.row(entry.y + sy) + static_cast<size_t>(entry.x + sx) * 4;
                    for (int i = 0; i < 3; ++i) sum[i] += pixel[i] * pixel[3] / 255.0;
                    sum[3] += pixel[3] / 255.0;
                    ++count;
                }
            }
            uint8_t* out = sheet.row(y0 + y) + static_cast<size_t>(x0 + x) * 4;
            for (int i = 0; i < 3; ++i)
                out[i] = static_cast<uint8_t>(std::min(255.0, sum[i] / count + out[i] * (1 - sum[3] / count)));
        }
    }
}

/// The sheet's ground with the pictures' names.
Pixels ground(const std::vector<Entry>& entries, size_t first, size_t last) {
    const int rows = static_cast<int>((last - first + kColumns - 1) / kColumns);
    std::string svg =
        "<rect width='100%' height='100%' fill='#4a4560'/><g font-family='Noto Sans CJK SC' font-size='10' fill='#fff' "
        "text-anchor='middle'>";
    for (size_t i = first; i < last; ++i) {
        const int x = static_cast<int>((i - first) % kColumns) * kCell,
                  y = static_cast<int>((i - first) / kColumns) * kCell;
        std::string name = entries[i].name;
        if (name.size() > 28) name = "…" + name.substr(name.size() - 27);
        svg += "<text x='" + std::to_string(x + kCell / 2) + "' y='" + std::to_string(y + kCell - 6) + "'>" + name +
               "</text>";
    }
    std::string fault;
    return paint_svg(svg + "</g>", kColumns * kCell, rows * kCell, 1, fault);
}

}  // namespace

/// contact_sheets PICTURES OUT [WORD]: lays the painted pictures out on sheets, all or those with WORD in their name.
int main(int count, char** args) {
    if (count < 3) return 2;
    const std::filesystem::path folder = args[1], out = args[2];
    std::filesystem::create_directories(out);
    const auto entries = read_index(folder, count > 3 ? args[3] : "");
    std::map<std::string, Pixels> pages;
    int sheets = 0;
    for (size_t first = 0; first < entries.size(); first += kColumns * kRows) {
        const size_t last = std::min(entries.size(), first + kColumns * kRows);
        Pixels sheet = ground(entries, first, last);
        for (size_t i = first; i < last; ++i) {
            Pixels& page = pages[entries[i].page];
            if (page.bytes.empty()) page = read_png(folder / entries[i].page);
            const int column = static_cast<int>((i - first) % kColumns), row = static_cast<int>((i - first) / kColumns);
            put(page, entries[i], sheet, column * kCell + kLabel, row * kCell + 6);
        }
        char name[32];
        std::snprintf(name, sizeof name, "pictures%02d.png", ++sheets);
        write_png(out / name, sheet);
    }
    std::printf("%zu pictures on %d sheets in %s\n", entries.size(), sheets, out.c_str());
}
