#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "tables/table.h"

/// In which order leader and armies enter the battlefield, and where they take their places.
struct QvformCsv {
    int32_t mformID = 0;
    std::string mformIcn;
    std::string mLeadA, mLeadB;                   // layouts of the leaders, own and enemy
    std::vector<std::string> mformatA, mformatB;  // and of the armies

    static constexpr std::string_view kFile = "tables/Config_Enter.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mformID; }
    void read(const CsvRow& row);
};

const QvformCsv* get_qvform_of(int32_t form);
inline const std::vector<QvformCsv>& get_all_qvform() { return table_of<QvformCsv>().rows(); }

enum BornPoint : int32_t { BORN_END = 1, BORN_MID = 2, BORN_BGN = 3 };  // standing place, on the way, start

struct QvBrnPNT {
    int32_t mOrder = 0;
    struct {
        float x = 0, y = 0;
    } mPos;
};

/// One layout file: the born points of a group of units, by type.
///
///     0|0.5!3|1,540,-40|2,600,-40!1|1,540,700|2,600,700      flags and delay, then groups: type, points
struct QvBornDT {
    double mDelay = 0;  // seconds between two units
    int32_t mflags = 0;
    std::map<int32_t, std::vector<QvBrnPNT>> mPoint;

    bool init_born_by(std::string_view header);
    bool add_born_ponts(std::string_view group);
    const std::vector<QvBrnPNT>* get_borns_of(int32_t type) const;
    const QvBrnPNT* get_first_born(int32_t type) const;
};

/// Reads "borns/NAME.obj"; nothing for an empty name or a file without groups.
std::optional<QvBornDT> load_born_points(std::string_view name);
std::optional<QvBornDT> read_born_points(std::string_view text);
