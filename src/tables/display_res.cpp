/*
 * Reads how a unit looks and builds the paths of its pictures from the names in its row. Defaults
 * for scale and picture are settled once, in read(), so the getters only put names and folders
 * together. What a row lacks comes back as an empty text, a fixed picture or null, depending on
 * the getter.
 */
#include "tables/display_res.h"

#include "base/log.h"
#include "tables/cell_places.h"
#include "tables/load_table.h"

namespace {

std::string png(std::string_view folder, std::string_view name) {
    return std::string(folder) + std::string(name) + ".png";
}

void read_anima_cfg(std::map<std::string, JXRWuCsv::Action, std::less<>>& actions, std::string_view action,
                    const CsvRow& row) {
    const std::string cell = row.text(action);
    // No entry is made for an empty cell, so get_anima_cfg() returns null for that action.
    if (cell.empty()) return;
    const auto numbers = numbers_in_place(cell, '|');
    // "0.05|12" is 0.05 seconds a frame with the blow on frame 12; "0.05" alone leaves the blow at
    // 0.
    actions[std::string(action)] = {std::string(action), number_at(numbers, 0), integer_at(numbers, 1)};
}

}  // namespace

void JXRWuCsv::read(const CsvRow& row) {
    mResID = row.integer("resid");
    mResNm = row.text("ResName");
    mShadow = row.integer("shadow");
    mScale = row.real("scale");
    // A scale of 0 or less would leave nothing to see or mirror the figure.
    if (mScale <= 0) mScale = 1;
    mIcnzs = row.integer("icnzs");
    for (const std::string_view action : {ANI_ZS, ANI_DJ, ANI_PB, ANI_GJ, ANI_JF, ANI_SW}) {
        read_anima_cfg(mAnima, action, row);
    }
    mIcntx = get_csv_str_arry(row, "icntx");
    // A single name serves as both file and animation, so after this the list is either empty or
    // has the two that get_view_anima() needs.
    if (mIcntx.size() == 1) mIcntx.push_back(mIcntx.front());
    mIcntxXY = get_csv_num_arry(row, "icntxXY");
    mIcntxSz = row.real("icntxSz");
    mUnitResHaf = row.text("UnitResHaf");
    mResBook = row.text("ResBook");
    mResHead = row.text("ResHead");
    mBakImg = row.integer("BakImg");
    mSfxShow = row.integer("YXshowSFX");
}

// The pointer leads into this row's map, so it must not outlive the row.
const JXRWuCsv::Action* JXRWuCsv::get_anima_cfg(std::string_view action) const {
    const auto found = mAnima.find(action);
    return found == mAnima.end() ? nullptr : &found->second;
}

std::string JXRWuCsv::get_res_file() const { return mResNm.empty() ? "" : "roles/" + mResNm + "/" + mResNm + ".plist"; }

std::string JXRWuCsv::get_shadow_frame() const {
    // Shadow 2 gives "yinying02.png"; numbers outside 1 to 3 have no frame.
    return mShadow >= 1 && mShadow <= 3 ? "yinying0" + std::to_string(mShadow) + ".png" : "";
}

std::string JXRWuCsv::get_half_icon() const {
    return mUnitResHaf.empty() ? "common/wenhao.png" : png("icons/icnherobody/", mUnitResHaf);
}
std::string JXRWuCsv::get_book_icon() const { return mResBook.empty() ? "" : png("icons/icnherobody/", mResBook); }
std::string JXRWuCsv::get_head_icon(bool common) const {
    return png("icons/icnhero/", common ? "head_hero000_ty" : mResHead);
}
std::string JXRWuCsv::get_zs_icon() const { return "hero/" + std::to_string(mIcnzs > 0 ? mIcnzs : 0) + ".png"; }
std::string JXRWuCsv::get_debug_icon() const {
    return mUnitResHaf.empty() ? "" : png("icons/icnherobody/", mUnitResHaf);
}

SkeletonName JXRWuCsv::get_view_anima() const {
    if (mIcntx.size() < 2) return {};
    return {std::string(ANI_HSHOW_PATH) + mIcntx[0], mIcntx[1]};
}

const JXRWuCsv* get_rwu_cfg(int32_t resource) {
    const JXRWuCsv* row = table_of<JXRWuCsv>().find(resource);
    if (!row) log_line("GetResData", {{"ResID", resource}}, "[lost]");
    return row;
}

template void load_table<JXRWuCsv>();
