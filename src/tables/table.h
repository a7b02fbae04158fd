#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/csv.h"
#include "base/owner.h"

/// A row type says which column fills which field, and by which field rows are found:
///
///     struct BatCsvUser {
///         int32_t mLevel = 0;
///         int64_t mNeedExp = 0;
///
///         static constexpr std::string_view kFile = "tables/Config_Player.csv";
///         int32_t key() const { return mLevel; }
///         void read(const CsvRow& row) {
///             mLevel = row.integer("PlayerLV");
///             mNeedExp = row.big("PlayerEXP");
///         }
///     };
///
/// Optional: `int32_t group() const` for rows that also stand in lists, such as all units of a kind;
/// `bool listed() const` for rows that are found by key but stand in no list; `bool valid() const` to leave rows out;
/// `static constexpr bool kFirstRowWins = true` to leave out those whose key an earlier row has.
template <class Row>
concept TableRow = std::default_initializable<Row> && requires(Row row, const Row& made, const CsvRow& cells) {
    row.read(cells);
    made.key();
};

/// Puts several numbers into one key, for tables whose rows are found by a pair or a triple.
template <class... Numbers>
constexpr int64_t joined_key(Numbers... numbers) {
    int64_t key = 0;
    ((key = key * 1'000'003 + static_cast<int64_t>(numbers)), ...);
    return key;
}

/// One static table. Of rows with the same key the last one wins; groups keep the order of the file.
///
/// Rows stay where they are until the table is loaded anew, so a `const Row*` may be kept for a frame, never for
/// longer: keep the key. Loading builds the new table aside and swaps it in, and a missing file gives an empty one.
template <TableRow Row>
class Table {
public:
    using Key = std::remove_cvref_t<decltype(std::declval<const Row&>().key())>;

    void load() requires requires { Row::kFile; }
    { load(Row::kFile); }
    void load(std::string_view file) {
        JexCsvUtil csv;
        csv.LoadCsvTable(file);
        fill(csv);
    }
    void load_text(std::string text) {  // for tests
        JexCsvUtil csv;
        csv.LoadCsvBuffer(std::move(text));
        fill(csv);
    }

    const Row* find(const Key& key) const {
        const auto found = by_key_.find(key);
        return found == by_key_.end() ? nullptr : found->second;
    }

    /// All rows in the order of the file, also those whose key a later row took.
    const std::vector<Row>& rows() const { return rows_; }

    /// The rows of one group in the order of the file; empty where there is none.
    const std::vector<const Row*>& group(int64_t id) const {
        static const std::vector<const Row*> none;
        const auto found = groups_.find(id);
        return found == groups_.end() ? none : found->second;
    }
    const std::unordered_map<int64_t, std::vector<const Row*>>& groups() const { return groups_; }

private:
    void fill(const JexCsvUtil& csv) {
        Table fresh;
        fresh.rows_.reserve(static_cast<size_t>(csv.rows()));  // so that rows stay where they are
        for (int i = 0; i < csv.rows(); ++i) {
            Row& row = fresh.rows_.emplace_back();
            row.read(csv.row(i));
            if (!fresh.takes(row)) {
                fresh.rows_.pop_back();
                continue;
            }
            fresh.by_key_[row.key()] = &row;
            if constexpr (requires { row.group(); }) {
                bool listed = true;
                if constexpr (requires { row.listed(); }) listed = row.listed();
                if (listed) fresh.groups_[row.group()].push_back(&row);
            }
        }
        *this = std::move(fresh);
    }

    bool takes(const Row& row) const {
        if constexpr (requires { Row::kFirstRowWins; }) {
            if (by_key_.contains(row.key())) return false;
        }
        if constexpr (requires { row.valid(); }) return row.valid();
        return true;
    }

    std::vector<Row> rows_;
    std::unordered_map<Key, const Row*> by_key_;
    std::unordered_map<int64_t, std::vector<const Row*>> groups_;
};

/// The session's table of these rows: `table_of<JXUnitDT>().find(id)`.
template <TableRow Row>
Table<Row>& table_of() {
    return session().get<Table<Row>>();
}
