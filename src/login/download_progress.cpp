#include "login/download_progress.h"

#include <algorithm>

#include "base/format.h"
#include "base/json.h"

double DownloadProgress::report(bool unpacking, int percent) {
    if (unpacking != unpacking_) return percent_;
    const double half = 50.0 / std::max(packages_, 1);
    percent_ = done_ + half * std::clamp(percent, 0, 100) / 100;
    if (percent >= 100) {
        done_ = percent_;
        unpacking_ = !unpacking_;
    }
    return percent_;
}

std::string DownloadProgress::count() const {
    return format_text("下载: %d/%d", {std::min(finished_ + 1, packages_), packages_});
}

namespace {

std::string with_unit(double bytes, const char* form) {
    constexpr struct {
        double size;
        const char* name;
    } kUnits[] = {{1024.0 * 1024 * 1024, "G"}, {1024.0 * 1024, "M"}, {1024, "kB"}};
    for (const auto& unit : kUnits) {
        if (bytes > unit.size) return format_text(form, {bytes / unit.size, unit.name});
    }
    return format_text(form, {bytes, "B"});
}

}  // namespace

std::string make_down_size(double bytes) { return with_unit(bytes, "%.02f%s"); }
std::string make_down_speed(double bytes) { return with_unit(bytes, "%.0f%s"); }

std::string make_speed_desc(const std::string& description) {
    const auto told = Json::parse(description);
    if (!told || !told->has("CurSpd")) return "";
    const auto bytes = [&](const char* key) { return (*told)[key].number(); };
    return format_text("%s/秒, [%s/%s]", {make_down_speed(bytes("CurSpd")), make_down_size(bytes("DownSz")),
                                          make_down_size(bytes("TotalSz"))});
}
