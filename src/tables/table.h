#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/csv.h"
#include "base/owner.h"
#include "tables/reloadable.h"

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
/// `static constexpr bool kFirstRowWins = true` to leave out those whose key an earlier row has;
/// `static constexpr bool kOutlastsReload = true` for rows that are still found by key when their file has lost them.
template <class Row>
concept TableRow = std::default_initializable<Row> && requires(Row row, const Row& made, const CsvRow& cells) {
    row.read(cells);
    made.key();
};

/// Puts several numbers into one key, for tables whose rows are found by a pair or a triple.
template <class... Numbers>
constexpr int64_t joined_key(Numbers... numbers) {
    uint64_t key = 0;  // wraps round for absurd numbers, which find no row
    ((key = key * 1'000'003 + static_cast<uint64_t>(numbers)), ...);
    return static_cast<int64_t>(key);
}

/// One static table. Of rows with the same key the last one wins; groups keep the order of the file.
///
/// Loading builds the new table aside and swaps it in; a missing file gives an empty one. Rows and lists stay where
/// they are until the session ends, so whoever holds one over a reload goes on reading what it said before.
template <TableRow Row>
class Table {
public:
    using Key = std::remove_cvref_t<decltype(std::declval<const Row&>().key())>;
    using Groups = std::unordered_map<int64_t, std::vector<const Row*>>;

    void load() requires requires { Row::kFile; }
    { load(Row::kFile); }
    void load(std::string_view file) { load_files({file}); }
    /// As if the files were one.
    void load_files(std::initializer_list<std::string_view> files) {
        std::vector<JexCsvUtil> sources(files.size());
        for (size_t i = 0; i < files.size(); ++i) sources[i].LoadCsvTable(files.begin()[i]);
        Edition fresh = read(sources);
        if constexpr (requires { Row::kOutlastsReload; }) {
            fresh.by_key.insert(edition_->by_key.begin(), edition_->by_key.end());
        }
        edition_.replace(std::move(fresh));
    }
    void load_text(std::string text) {  // for tests: just these rows
        std::vector<JexCsvUtil> sources(1);
        sources[0].LoadCsvBuffer(std::move(text));
        edition_.replace(read(sources));
    }
    void clear() { edition_.replace({}); }

    const Row* find(const Key& key) const { return entry_or_empty(edition_->by_key, key); }

    /// All rows in the order of the file, also those whose key a later row took.
    const std::vector<Row>& rows() const { return edition_->rows; }
    /// The file's last row, and that of the highest key; none in an empty table.
    const Row* last() const { return rows().empty() ? nullptr : &rows().back(); }
    const Row* highest() const { return edition_->highest; }

    /// The rows of one group in the order of the file; empty where there is none.
    const std::vector<const Row*>& group(int64_t id) const { return entry_or_empty(edition_->groups, id); }
    const Groups& groups() const { return edition_->groups; }

private:
    struct Edition {
        std::vector<Row> rows;
        std::unordered_map<Key, const Row*> by_key;
        Groups groups;
        const Row* highest = nullptr;

        bool takes(const Row& row) const {
            if constexpr (requires { Row::kFirstRowWins; }) {
                if (by_key.contains(row.key())) return false;
            }
            if constexpr (requires { row.valid(); }) return row.valid();
            return true;
        }

        void add(const CsvRow& cells) {
            Row& row = rows.emplace_back();
            row.read(cells);
            if (!takes(row)) return rows.pop_back();
            by_key[row.key()] = &row;
            if (!highest || highest->key() <= row.key()) highest = &row;
            if constexpr (requires { row.group(); }) {
                bool listed = true;
                if constexpr (requires { row.listed(); }) listed = row.listed();
                if (listed) groups[row.group()].push_back(&row);
            }
        }
    };

    static Edition read(const std::vector<JexCsvUtil>& sources) {
        size_t count = 0;
        for (const JexCsvUtil& csv : sources) count += static_cast<size_t>(csv.rows());
        Edition fresh;
        fresh.rows.reserve(count);  // so that rows stay where they are
        for (const JexCsvUtil& csv : sources) {
            for (int i = 0; i < csv.rows(); ++i) fresh.add(csv.row(i));
        }
        return fresh;
    }

    Reloadable<Edition> edition_;
};

/// The session's table of these rows: `table_of<JXUnitDT>().find(id)`.
template <TableRow Row>
Table<Row>& table_of() {
    return session().get<Table<Row>>();
}
