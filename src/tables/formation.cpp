#include "tables/formation.h"

#include "base/cells.h"
#include "base/files.h"
#include "base/text.h"
#include "tables/cell_places.h"
#include "tables/load_table.h"

void QvformCsv::read(const CsvRow& row) {
    mformID = row.integer("EnterID");
    mformIcn = row.text("FormatIco");
    if (!mformIcn.empty()) mformIcn = "icons/icnfmt/" + mformIcn + ".png";
    mLeadA = row.text("MyFormat0");
    mLeadB = row.text("EnFormat0");
    for (int i = 1; i <= 5; ++i) {
        const auto add = [&](std::vector<std::string>& names, const std::string& name) {
            if (!name.empty()) names.push_back(name);
        };
        add(mformatA, row.text("MyFormat" + std::to_string(i)));
        add(mformatB, row.text("EnFormat" + std::to_string(i)));
    }
}

const QvformCsv* get_qvform_of(int32_t form) { return table_of<QvformCsv>().find(form); }

bool QvBornDT::init_born_by(std::string_view header) {
    const auto numbers = split_strs_to_number(header, '|');
    if (numbers.size() < 2) return false;
    mflags = integer_at(numbers, 0);
    mDelay = numbers[1];
    return true;
}

bool QvBornDT::add_born_ponts(std::string_view group) {
    const auto pieces = string_split(group, '|');
    if (pieces.size() < 2) return false;
    const auto type = to_number(trim(pieces[0]));
    if (!type) return true;
    std::vector<QvBrnPNT>& points = mPoint[integer_at({*type}, 0)];
    for (size_t i = 1; i < pieces.size(); ++i) {
        const auto numbers = split_strs_to_number(pieces[i], ',');
        if (numbers.size() < 3) continue;
        points.push_back({integer_at(numbers, 0), {static_cast<float>(numbers[1]), static_cast<float>(numbers[2])}});
    }
    return true;
}

const std::vector<QvBrnPNT>* QvBornDT::get_borns_of(int32_t type) const {
    const auto found = mPoint.find(type);
    return found == mPoint.end() ? nullptr : &found->second;
}

const QvBrnPNT* QvBornDT::get_first_born(int32_t type) const {
    const auto* points = get_borns_of(type);
    return points && !points->empty() ? &points->front() : nullptr;
}

std::optional<QvBornDT> load_born_points(std::string_view name) {
    if (name.empty()) return std::nullopt;
    return read_born_points(resource_files().read("borns/" + std::string(name) + ".obj"));
}

std::optional<QvBornDT> read_born_points(std::string_view text) {
    const auto parts = string_split(text, '!');
    if (parts.size() < 2) return std::nullopt;
    QvBornDT born;
    born.init_born_by(parts[0]);
    for (size_t i = 1; i < parts.size(); ++i) born.add_born_ponts(parts[i]);
    return born;
}

template void load_table<QvformCsv>();
