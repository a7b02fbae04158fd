#include "app/version_file.h"

#include <algorithm>

#include "base/csv.h"
#include "base/text.h"

std::optional<VersionOffer> read_version_file(std::string text, std::string_view build, int32_t installed) {
    VersionOffer offer;
    if (trim(text).empty()) return offer;
    JexCsvUtil csv;
    csv.LoadCsvBuffer(std::move(text));
    if (!csv.HasColumn("AppVer") || !csv.HasColumn("ResVer")) return std::nullopt;

    for (int i = 0; i < csv.rows(); ++i) {
        const CsvRow row = csv.row(i);
        const int32_t version = row.integer("ResVer");
        if (row.text("AppVer") != build || version <= installed) continue;
        if (offer.app_page = row.text("AppUrl"); !offer.app_page.empty()) {
            offer.packages.clear();
            break;
        }
        offer.packages.emplace_back(read_package_file(row, "ResUrl")).version = version;
    }
    std::ranges::stable_sort(offer.packages, {}, &PackageFile::version);
    return offer;
}

std::string find_app_page(std::string text, std::string_view build) {
    JexCsvUtil csv;
    csv.LoadCsvBuffer(std::move(text));
    std::string page;
    for (int i = 0; i < csv.rows(); ++i) {
        const CsvRow row = csv.row(i);
        if (row.text("AppUrl").empty()) continue;
        page = row.text("AppUrl");
        if (row.text("AppVer") == build) break;
    }
    return page;
}
