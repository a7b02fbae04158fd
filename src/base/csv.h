#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class CsvRow;

/// One table of comma-separated values with a header row: RFC 4180 quoting, UTF-8, lines that begin with # are notes.
///
/// Cells are read by row, from 0, and by column name. The default stands for an empty cell, an absent column and a row
/// that isn't there; a cell that holds no number reads as 0.
class JexCsvUtil {
public:
    /// Both return the number of rows; a missing file has none. A second table replaces the first.
    int LoadCsvTable(std::string_view path);
    int LoadCsvBuffer(std::string text);

    int32_t GetInt32(int row, std::string_view column, int32_t fallback = 0) const;
    int64_t GetInt64(int row, std::string_view column, int64_t fallback = 0) const;
    double GetDouble(int row, std::string_view column, double fallback = 0) const;
    std::string GetString(int row, std::string_view column, std::string_view fallback = {}) const;
    bool Getbool(int row, std::string_view column, bool fallback = false) const;
    bool HasColumn(std::string_view column) const { return column_of(column) >= 0; }

    int rows() const { return rows_; }
    CsvRow row(int index) const;
    /// The cell's own text, valid as long as the table; "" where there is none.
    std::string_view cell(int row, std::string_view column) const;

private:
    int column_of(std::string_view name) const;
    void parse();

    std::string text_;                     // cells point into it, unquoted in place
    std::vector<std::string_view> cells_;  // row by row, each as wide as the header
    std::unordered_map<std::string_view, int> columns_;
    int rows_ = 0;
};

/// One row of a table, as a row type's `read` sees it.
class CsvRow {
public:
    CsvRow(const JexCsvUtil& table, int index) : table_(&table), index_(index) {}

    int index() const { return index_; }
    bool has(std::string_view column) const { return table_->HasColumn(column); }

    int32_t integer(std::string_view column, int32_t fallback = 0) const {
        return table_->GetInt32(index_, column, fallback);
    }
    int64_t big(std::string_view column, int64_t fallback = 0) const {
        return table_->GetInt64(index_, column, fallback);
    }
    double real(std::string_view column, double fallback = 0) const {
        return table_->GetDouble(index_, column, fallback);
    }
    std::string text(std::string_view column, std::string_view fallback = {}) const {
        return table_->GetString(index_, column, fallback);
    }
    bool flag(std::string_view column, bool fallback = false) const {
        return table_->Getbool(index_, column, fallback);
    }

    /// Columns "Skill1", "Skill2", … up to `most`, ending at the first that the file doesn't have.
    std::vector<int32_t> numbered(std::string_view prefix, int most) const;

private:
    const JexCsvUtil* table_;
    int index_;
};

inline CsvRow JexCsvUtil::row(int index) const { return {*this, index}; }
