#include "base/cells.h"

#include <charconv>
#include <optional>

#include "base/csv.h"
#include "base/text.h"

namespace {

std::optional<double> read_cell_number(std::string_view text) {
    text = trim(text);
    if (!text.starts_with("0x") && !text.starts_with("0X")) return to_number(text);
    uint64_t value = 0;
    const auto [end, error] = std::from_chars(text.data() + 2, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return static_cast<double>(value);
}

int32_t to_id(double number) { return number >= INT32_MIN && number <= INT32_MAX ? static_cast<int32_t>(number) : 0; }
int64_t to_count(double number) { return number > -9e18 && number < 9e18 ? static_cast<int64_t>(number) : 0; }

}  // namespace

std::vector<double> split_strs_to_number(std::string_view text, char separator) {
    std::vector<double> numbers;
    for (const std::string_view piece : string_split(text, separator)) {
        if (const auto number = read_cell_number(piece)) numbers.push_back(*number);
    }
    return numbers;
}

std::vector<ItemCount> get_id_count_arry(std::string_view text, ShortEntry policy) {
    std::vector<ItemCount> entries;
    for (const std::string_view piece : string_split(text, '|')) {
        if (policy == ShortEntry::Keep) {
            const auto parts = string_split(piece, ',');
            const auto part = [&](size_t i) { return i < parts.size() ? read_cell_number(parts[i]).value_or(0) : 0; };
            entries.push_back({to_id(part(0)), to_count(part(1))});
        } else if (const auto numbers = split_strs_to_number(piece, ','); numbers.size() >= 2) {
            entries.push_back({to_id(numbers[0]), to_count(numbers[1])});
        }
    }
    return entries;
}

std::vector<int32_t> get_csv_num_arry(const CsvRow& row, std::string_view column) {
    std::vector<int32_t> numbers;
    for (const double number : split_strs_to_number(row.text(column), '|')) numbers.push_back(to_id(number));
    return numbers;
}

std::vector<std::string> get_csv_str_arry(const CsvRow& row, std::string_view column) {
    const std::string cell = row.text(column);
    const auto pieces = string_split(cell, '|');
    return {pieces.begin(), pieces.end()};
}

std::vector<ItemCount> get_csv_id_count_arry(const CsvRow& row, std::string_view column, ShortEntry policy) {
    return get_id_count_arry(row.text(column), policy);
}

ItemCount get_csv_one_id_num(const CsvRow& row, std::string_view column) {
    const auto entries = get_csv_id_count_arry(row, column);
    return entries.empty() ? ItemCount{} : entries.front();
}

std::map<int32_t, int64_t> get_csv_key_val_map(const CsvRow& row, std::string_view column, ShortEntry policy) {
    std::map<int32_t, int64_t> values;
    for (const ItemCount& entry : get_csv_id_count_arry(row, column, policy)) {
        if (entry.mCfgID != 0 || policy == ShortEntry::Skip) values[entry.mCfgID] = entry.mCount;
    }
    return values;
}

PointCell get_csv_point(const CsvRow& row, std::string_view column) {
    const std::string cell = row.text(column);
    const auto pieces = string_split(cell, '|');
    if (pieces.size() < 2) return {};
    return {read_cell_number(pieces[0]).value_or(0), read_cell_number(pieces[1]).value_or(0)};
}

SkeletonCell get_csv_skeleton(const CsvRow& row, std::string_view column) {
    const std::string cell = row.text(column);
    const size_t bar = cell.find('|');
    if (bar == std::string::npos) return {cell, cell};
    return {cell.substr(0, bar), cell.substr(bar + 1, cell.find('|', bar + 1) - bar - 1)};
}
