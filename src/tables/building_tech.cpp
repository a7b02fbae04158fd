#include "tables/building_tech.h"

#include <numeric>
#include <ranges>

#include "base/cells.h"
#include "base/log.h"
#include "tables/game_text.h"

void JXBldTchCsv::read(const CsvRow& row) {
    mTechID = row.integer("TechID");
    mTechNm = row.text("TechName");
    mTchIcn = row.text("TechIco");
    mBldID = row.integer("BuildingID");
    mBranch = row.integer("BigBranch");
    mSmlBch = row.integer("SmlBranch");
    mTchLv = row.integer("TechLv", 1);
    mActPNT = row.integer("PreUppers");
    if (const auto before = get_csv_num_arry(row, "PreTech"); before.size() >= 2) {
        mPreTch = before[0];
        mPreLvl = before[1];
    }
    mTchAttr = row.text("TechAttr");
    mTchSkl = row.integer("TechSkill");
    mDesc = row.text("TechDesc");
    take_texts(row.integer("TextID"), mTechNm, mDesc);
}

std::string JXBldTchCsv::get_icon_img() const {
    return "icons/icnskill/" + (mTchIcn.empty() ? "dao5" : mTchIcn) + ".png";
}

const JXBldTchCsv* JXTchOBJ::get_tech_data(int32_t level) const {
    const auto found = mTchLvs.find(level);
    return found == mTchLvs.end() ? nullptr : found->second;
}

const JXTchOBJ* JXTchOBJ::get_pre_tch() const {
    return has_pre_tech() ? get_tech_obj(get_first_data()->mPreTch) : nullptr;
}

const JXBldTchCsv* JXTchOBJ::get_nxt_techlvl_dt(int32_t points) const {
    const JXBldTchCsv* next = get_first_data();
    for (int32_t level = 2; next && level <= points + 1; ++level) {
        const JXBldTchCsv* row = get_tech_data(level);
        if (!row) break;
        next = row;
    }
    return next;
}

namespace {

struct BuildingTechs {
    std::unordered_map<int32_t, JXTchOBJ> by_id;
    std::unordered_map<int64_t, int32_t> by_place;
};

void place(BuildingTechs& techs, const JXTchOBJ& tech) {
    const bool has_branch = tech.mBrchID >= 1 && tech.mBrchID <= MAX_TECH_BRANCH;
    if (has_branch && tech.mDeepID >= 1 && tech.mDeepID <= MAX_TECH_DEEP) {
        techs.by_place[joined_key(tech.mBldID, tech.mBrchID, tech.mDeepID)] = tech.mTchID;
    } else {
        log_line("attachTechEr", {{"Tech", tech.mTchID}, {"Brch", tech.mBrchID}, {"Deep", tech.mDeepID}},
                 has_branch ? "lostBrchChild" : "lostBrch");
    }
}

}  // namespace

void load_building_techs() {
    table_of<JXBldTchCsv>().load();
    BuildingTechs techs;
    for (const JXBldTchCsv& row : table_of<JXBldTchCsv>().rows()) {
        const auto [found, first] = techs.by_id.try_emplace(row.mTechID);
        JXTchOBJ& tech = found->second;
        if (first) {
            tech = {.mTchID = row.mTechID, .mBldID = row.mBldID, .mBrchID = row.mBranch, .mDeepID = row.mSmlBch};
            place(techs, tech);
        }
        tech.mTchLvs[row.mTchLv] = &row;
        tech.mMaxPNT = std::max(tech.mMaxPNT, row.mTchLv);
    }
    session().get<BuildingTechs>() = std::move(techs);
}

const JXTchOBJ* get_tech_obj(int32_t tech) {
    const auto& techs = session().get<BuildingTechs>().by_id;
    const auto found = techs.find(tech);
    return found == techs.end() ? nullptr : &found->second;
}

const JXTchOBJ* get_tech_at(int32_t building, int32_t branch, int32_t depth) {
    const auto& places = session().get<BuildingTechs>().by_place;
    const auto found = places.find(joined_key(building, branch, depth));
    return found == places.end() ? nullptr : get_tech_obj(found->second);
}

int32_t JXTchTree::get_tech_points(int32_t tech) const {
    const auto found = points_.find(tech);
    return found == points_.end() ? 0 : found->second;
}

int32_t JXTchTree::get_cur_all_point() const {
    const auto points = std::views::values(points_);
    return std::accumulate(points.begin(), points.end(), 0);
}

int32_t JXTchTree::reset_tech_tree() {
    const int32_t points = get_cur_all_point();
    points_.clear();
    return points;
}

bool JXTchTree::add_point_enable(const JXTchOBJ& tech) const {
    const JXBldTchCsv* first = tech.get_first_data();
    if (!first) return false;
    if (tech.mDeepID == 1) return !tech.has_pre_tech() && first->mActPNT <= 0;
    const int32_t all = get_cur_all_point();
    if (all <= 0 || all < tech.get_nxt_techlvl_dt(get_tech_points(tech.mTchID))->mActPNT) return false;
    return !tech.has_pre_tech() || (tech.get_pre_tch() && get_tech_points(first->mPreTch) >= first->mPreLvl);
}
