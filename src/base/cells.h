#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class CsvRow;

/// Many cells hold several values: "|" stands between entries, "," between the numbers of one entry, as in
/// "1001,5|1002,1" for five of one item and one of another. What isn't a number is left out, and what follows moves up.

/// So many of something: rewards, costs, contents of boxes.
struct ItemCount {
    int32_t mCfgID = 0;
    int64_t mCount = 0;

    bool operator==(const ItemCount&) const = default;
};

/// What becomes of an entry that lacks its id or its count: most tables drop it, rewards keep it and read 0.
enum class ShortEntry { Skip, Keep };

std::vector<double> split_strs_to_number(std::string_view text, char separator);
std::vector<ItemCount> get_id_count_arry(std::string_view text, ShortEntry policy = ShortEntry::Skip);

std::vector<int32_t> get_csv_num_arry(const CsvRow& row, std::string_view column);
std::vector<std::string> get_csv_str_arry(const CsvRow& row, std::string_view column);
std::vector<ItemCount> get_csv_id_count_arry(const CsvRow& row, std::string_view column,
                                             ShortEntry policy = ShortEntry::Skip);
ItemCount get_csv_one_id_num(const CsvRow& row, std::string_view column);  // the first one, or none of item 0
/// Counts by item; of several for one item the last holds. A kept entry still needs its item.
std::map<int32_t, int64_t> get_csv_key_val_map(const CsvRow& row, std::string_view column,
                                               ShortEntry policy = ShortEntry::Skip);

/// "12|-40"; 0, 0 where a coordinate is missing.
struct PointCell {
    double x = 0, y = 0;
};
PointCell get_csv_point(const CsvRow& row, std::string_view column);

/// An animation: its atlas and, where the cell names no other, an animation of the same name. "" where there is none.
struct SkeletonCell {
    std::string mAtls, mAnim;
};
SkeletonCell get_csv_skeleton(const CsvRow& row, std::string_view column);

/// The number at a place of a cell's list, 0 where the cell is shorter.
template <class Number>
Number number_at(const std::vector<Number>& numbers, size_t place) {
    return place < numbers.size() ? numbers[place] : Number{};
}
