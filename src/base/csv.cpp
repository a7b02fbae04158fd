#include "base/csv.h"

#include <algorithm>
#include <cmath>

#include "base/files.h"
#include "base/log.h"
#include "base/text.h"

int JexCsvUtil::LoadCsvTable(std::string_view path) { return LoadCsvBuffer(resource_files().read(path)); }

int JexCsvUtil::LoadCsvBuffer(std::string text) {
    text_ = std::move(text);
    cells_.clear();
    columns_.clear();
    rows_ = 0;
    parse();
    return rows_;
}

namespace {

/// Walks through the text and takes the quotes off where they stand, so that cells need no memory of their own.
class CellReader {
public:
    explicit CellReader(std::string& text) : at_(text.data()), end_(text.data() + text.size()) {
        if (std::string_view(at_, text.size()).starts_with("\xef\xbb\xbf")) at_ += 3;
    }

    bool at_end() const { return at_ == end_; }

    bool skip_note() {
        if (at_ == end_ || (*at_ != '#' && *at_ != '\n' && *at_ != '\r')) return false;
        at_ = std::find(at_, end_, '\n');
        if (at_ != end_) ++at_;
        return true;
    }

    /// The next cell, and whether its line goes on behind it.
    bool next(std::string_view& cell) {
        if (at_ != end_ && *at_ == '"') return next_quoted(cell);
        char* const begin = at_;
        while (at_ != end_ && *at_ != ',' && *at_ != '\n') ++at_;
        char* cell_end = at_;
        if (at_ == end_ || *at_ == '\n') {
            if (cell_end != begin && cell_end[-1] == '\r') --cell_end;
        }
        cell = {begin, static_cast<size_t>(cell_end - begin)};
        return leave_cell();
    }

private:
    bool next_quoted(std::string_view& cell) {
        char* const begin = ++at_;
        char* to = begin;
        for (; at_ != end_; ++at_) {
            if (*at_ == '"') {
                if (at_ + 1 == end_ || at_[1] != '"') break;
                ++at_;
            }
            *to++ = *at_;
        }
        cell = {begin, static_cast<size_t>(to - begin)};
        while (at_ != end_ && *at_ != ',' && *at_ != '\n') ++at_;
        return leave_cell();
    }

    bool leave_cell() { return at_ != end_ && *at_++ == ','; }

    char* at_;
    char* end_;
};

}  // namespace

void JexCsvUtil::parse() {
    CellReader reader(text_);
    while (reader.skip_note()) {
    }
    if (reader.at_end()) return;

    std::string_view cell;
    int width = 0;
    for (bool more = true; more; ++width) {
        more = reader.next(cell);
        columns_.emplace(trim(cell), width);
    }
    const auto line = static_cast<size_t>(width);
    cells_.reserve(text_.size() / 4);
    // Short rows are filled up to the header's width, so 60 kB of a wide header and tiny rows would take gigabytes.
    const size_t most_cells = 100'000 + 8 * text_.size();
    while (!reader.at_end()) {
        if (reader.skip_note()) continue;
        const size_t begin = cells_.size();
        for (bool more = true; more;) {
            more = reader.next(cell);
            if (cells_.size() - begin < line) cells_.push_back(cell);
        }
        cells_.resize(begin + line);
        ++rows_;
        if (cells_.size() > most_cells) {
            log_line("JexCsvUtil", {{"columns", width}, {"bytes", text_.size()}}, "isNoTable");
            columns_.clear();
            cells_.clear();
            rows_ = 0;
            return;
        }
    }
}

int JexCsvUtil::column_of(std::string_view name) const {
    const auto found = columns_.find(name);
    return found == columns_.end() ? -1 : found->second;
}

std::string_view JexCsvUtil::cell(int row, std::string_view column) const {
    const int index = column_of(column);
    if (index < 0 || row < 0 || row >= rows_) return {};
    return cells_[static_cast<size_t>(row) * (cells_.size() / static_cast<size_t>(rows_)) + static_cast<size_t>(index)];
}

int64_t JexCsvUtil::GetInt64(int row, std::string_view column, int64_t fallback) const {
    const std::string_view text = cell(row, column);
    if (text.empty()) return fallback;
    if (const auto integer = to_integer(text)) return *integer;
    const double number = to_number(text).value_or(0);
    return std::abs(number) < 9e18 ? static_cast<int64_t>(number) : 0;
}

int32_t JexCsvUtil::GetInt32(int row, std::string_view column, int32_t fallback) const {
    return static_cast<int32_t>(std::clamp<int64_t>(GetInt64(row, column, fallback), INT32_MIN, INT32_MAX));
}

double JexCsvUtil::GetDouble(int row, std::string_view column, double fallback) const {
    const std::string_view text = cell(row, column);
    return text.empty() ? fallback : to_number(text).value_or(0);
}

std::string JexCsvUtil::GetString(int row, std::string_view column, std::string_view fallback) const {
    const std::string_view text = cell(row, column);
    return std::string(text.empty() ? fallback : text);
}

bool JexCsvUtil::Getbool(int row, std::string_view column, bool fallback) const {
    const std::string_view text = cell(row, column);
    return text.empty() ? fallback : lower(text) == "true" || GetInt64(row, column) != 0;
}

std::vector<int32_t> CsvRow::numbered(std::string_view prefix, int most) const {
    std::vector<int32_t> numbers;
    for (int i = 1; i <= most; ++i) {
        const std::string column = std::string(prefix) + std::to_string(i);
        if (!has(column)) break;
        numbers.push_back(integer(column));
    }
    return numbers;
}
