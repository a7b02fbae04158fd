#include "device/package_list.h"

#include <algorithm>
#include <cmath>

#include "base/clock.h"
#include "base/csv.h"
#include "base/game_text.h"
#include "base/json.h"
#include "device/installed.h"
#include "device/storage.h"

namespace {

constexpr const char* kRecord = "MyPackInf.jsn";
constexpr double kRetry = 30, kLongestRetry = 3600;  // seconds

auto* find(auto& packages, std::string_view key) {
    const auto found = std::ranges::find(packages, key, &QvPckInf::mfile);
    return found == packages.end() ? nullptr : &*found;
}

QvPckInf read_package(const CsvRow& row) {
    QvPckInf package{.mbWait = row.integer("Wait"), .file = read_package_file(row, "Url"), .mName = row.text("Name")};
    package.mfile = getfilename(package.file.url);
    return package;
}

}  // namespace

QvPckDwnMgr::QvPckDwnMgr() { read_record(); }

bool QvPckDwnMgr::parse_base_pack_inf(const std::string& text) {
    JexCsvUtil csv;
    csv.LoadCsvBuffer(text);
    if (!csv.HasColumn("Name") || !csv.HasColumn("Wait") || !csv.HasColumn("Url")) return false;
    mAllPack.clear();
    for (int i = 0; i < csv.rows(); ++i) {
        QvPckInf package = read_package(csv.row(i));
        if (package.mfile.empty()) continue;
        if (QvPckInf* earlier = find(mAllPack, package.mfile)) {
            *earlier = std::move(package);
        } else {
            mAllPack.push_back(std::move(package));
        }
    }
    std::erase_if(mPackDwn, [&](const QvPckInf& done) { return !find(mAllPack, done.mfile); });
    mPackInf.clear();
    mPackLGN.clear();
    for (const QvPckInf& package : mAllPack) {
        if (!find(mPackDwn, package.mfile)) (package.mbWait > 0 ? mPackLGN : mPackInf).push_back(package);
    }
    std::ranges::stable_sort(mPackInf, {}, &QvPckInf::mbWait);
    write_record();
    events().raise(EVN_PACK_CHANGE);
    return true;
}

const QvPckInf* QvPckDwnMgr::get_pack_inf(std::string_view key) const {
    for (const auto* list : {&mPackInf, &mPackLGN, &mPackDwn}) {
        if (const QvPckInf* package = find(*list, key)) return package;
    }
    return nullptr;
}

void QvPckDwnMgr::pack_down_over(const std::string& file) {
    const QvPckInf* known = find(mAllPack, package_of(file));
    if (!known || find(mPackDwn, known->mfile)) return;
    QvPckInf done = *known;
    done.mProgs = 100;
    done.mTime = static_cast<int64_t>(game_clock().device());
    const auto same = [&](const QvPckInf& package) { return package.mfile == done.mfile; };
    std::erase_if(mPackInf, same);
    std::erase_if(mPackLGN, same);
    mPackDwn.insert(mPackDwn.begin(), std::move(done));
    write_record();
}

void QvPckDwnMgr::start_dwn_thread(double delay) {
    thread_.reset();
    delay_ = -1;
    if (mPackInf.empty()) return;
    thread_ = std::make_unique<JexDwnResThrd>();
    thread_->AttachHandler([this](int event, int value, const std::string& text) { on_event(event, value, text); });
    for (const QvPckInf& package : mPackInf) thread_->AddDwnItemZip(package.file);
    delay_ = delay;
}

void QvPckDwnMgr::update(double dt) {
    if (delay_ < 0) return;
    delay_ -= dt;
    if (delay_ < 0 && thread_) thread_->StartDownLoad();
}

void QvPckDwnMgr::on_event(int event, int value, const std::string& description) {
    QvPckInf* package = find(mPackInf, package_of(description));
    const auto show = [&](const char* doing) {
        if (!package) return;
        package->mProgs = value;
        package->mState = value >= 100 ? get_game_text(1906, "已完成") : doing + format_text("%.0f%%", {value});
    };
    if (event == VALT_DOWN_PROG) show("正在下载  ");
    if (event == VALT_UNZ_PROG) show("正在解压  ");
    if (event == VALT_REF_VERS) {
        pack_down_over(description);
        events().raise(EVN_PACK_ARRIVED);
    }
    if (event == VALT_ERR_CODE) {
        if (package) ++package->failures;
        std::ranges::stable_sort(mPackInf, {}, &QvPckInf::failures);
        const int repeated = mPackInf.empty() ? 0 : std::max(mPackInf.front().failures - 1, 0);
        start_dwn_thread(std::min(kRetry * std::exp2(repeated), kLongestRetry));
    }
    if (event == VALT_DOWN_LOAD && value == 0) thread_.reset();
    events().raise(EVN_PACK_CHANGE);
}

void QvPckDwnMgr::read_record() {
    const auto record = Json::parse(read_stored(kRecord));
    if (!record) return;
    for (const Json& entry : record->list()) {
        QvPckInf done{.mbWait = static_cast<int32_t>(entry["mbWait"].integer()),
                      .mfile = entry["mfile"].text(),
                      .mName = entry["mName"].text(),
                      .mProgs = 100,
                      .mTime = entry["mTime"].integer()};
        if (is_part_installed(done.mfile)) mPackDwn.insert(mPackDwn.begin(), std::move(done));
    }
}

void QvPckDwnMgr::write_record() const {
    Json record = Json::List{};
    for (const QvPckInf& done : mPackDwn) {
        record.add(
            Json::Fields{{"mbWait", done.mbWait}, {"mfile", done.mfile}, {"mName", done.mName}, {"mTime", done.mTime}});
    }
    write_stored(kRecord, record.dump());
}
