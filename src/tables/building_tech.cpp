/*
 * Turns the rows of the talent table into talents with levels, and keeps the player's points for
 * one building's tree. Loading builds two indexes, by talent id and by place, and swaps them in
 * together once they are complete. A tree stores points by branch and depth only, so every
 * question about a talent first goes through place_of, which checks it against the place index.
 * Buildings must be loaded before the talents.
 */
#include "tables/building_tech.h"

#include <numeric>
#include <ranges>

#include "base/cells.h"
#include "base/log.h"
#include "tables/building.h"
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
    // With fewer than two numbers the defaults stay, and a mPreTch of 0 means that no talent has
    // to come first.
    if (const auto before = get_csv_num_arry(row, "PreTech"); before.size() >= 2) {
        mPreTch = before[0];
        mPreLvl = before[1];
    }
    mTchAttr = row.text("TechAttr");
    mTchSkl = row.integer("TechSkill");
    mDesc = row.text("TechDesc");
    mTextID = row.integer("TextID");
    take_texts(mTextID, mTechNm, mDesc);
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

// Walks up from level 1 to level points + 1 and stops at the first gap. With 2 points it returns
// level 3; with 5 points in a talent of five levels, level 6 is missing and level 5 comes back. It
// is null only when level 1 is missing.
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

bool is_branch(int32_t branch) { return branch >= 1 && branch <= MAX_TECH_BRANCH; }
bool is_depth(int32_t depth) { return depth >= 1 && depth <= MAX_TECH_DEEP; }

void place(BuildingTechs& techs, const JXTchOBJ& tech) {
    if (!get_building_cfg(tech.mBldID)) return;
    if (!is_branch(tech.mBrchID)) return log_line("attachTechEr", {{"Brch", tech.mBrchID}}, "[lostBrch]");
    if (!is_depth(tech.mDeepID)) {
        return log_line("pushTechEr", {{"Brch", tech.mBrchID}, {"Deep", tech.mDeepID}}, "[lostBrchChild]");
    }
    // A later talent at the same place replaces the earlier one here. The earlier one stays in
    // by_id, but place_of then finds another object at its place and treats it as outside the
    // tree.
    techs.by_place[joined_key(tech.mBldID, tech.mBrchID, tech.mDeepID)] = tech.mTchID;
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
        // The talents point into the table's rows, so the indexes have to be rebuilt whenever the
        // table is loaded.
        tech.mTchLvs[row.mTchLv] = &row;
        tech.mMaxPNT = std::max(tech.mMaxPNT, row.mTchLv);
    }
    reloadable<BuildingTechs>().replace(std::move(techs));
}

const JXTchOBJ* get_tech_obj(int32_t tech) {
    const auto& techs = reloadable<BuildingTechs>()->by_id;
    const auto found = techs.find(tech);
    return found == techs.end() ? nullptr : &found->second;
}

const JXTchOBJ* get_tech_at(int32_t building, int32_t branch, int32_t depth) {
    if (!get_building_cfg(building)) return nullptr;
    const auto& places = reloadable<BuildingTechs>()->by_place;
    const auto found = places.find(joined_key(building, branch, depth));
    return found == places.end() ? nullptr : get_tech_obj(found->second);
}

std::optional<JXTchTree::Place> JXTchTree::place_of(int32_t tech) const {
    const JXTchOBJ* known = get_tech_obj(tech);
    // Comparing the objects, not just the places, turns away another building's talent that has
    // the same branch and depth.
    if (!known || get_tech_at(building_, known->mBrchID, known->mDeepID) != known) return std::nullopt;
    return Place{known->mBrchID, known->mDeepID};
}

void JXTchTree::init_tech_points(int32_t branch, int32_t depth, int32_t points) {
    points_[{branch, depth}] = points;  // spent, also where this client knows no talent
    if (is_branch(branch) && !get_tech_at(building_, branch, depth)) {
        log_line("initPNTEr", {{"Deep", depth}}, is_depth(depth) ? "[lostTchObj]" : "[lostBrchChild]");
    }
}

void JXTchTree::set_tech_points(int32_t tech, int32_t points) {
    if (const auto place = place_of(tech)) points_[*place] = points;
}

bool JXTchTree::add_tech_point(const JXTchOBJ& tech) {
    const auto place = place_of(tech.mTchID);
    // The place is checked first because a talent outside this tree has 0 points and so never
    // counts as full.
    if (!place || is_points_full(tech)) return false;
    ++points_[*place];
    return true;
}

int32_t JXTchTree::get_tech_points(int32_t tech) const {
    const auto place = place_of(tech);
    return place ? entry_or_empty(points_, *place) : 0;
}

// Sums all stored places, including those without a known talent, so these points also count
// towards what add_point_enable asks for.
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
    const JXTchOBJ* above = get_tech_obj(tech.mTchID - 1);
    // The talent above is taken to be the one with the preceding id, if it shares building and
    // branch. Once it is full, neither the points in the tree nor the required talent are looked
    // at.
    if (above && above->mBldID == tech.mBldID && above->mBrchID == tech.mBrchID && is_points_full(*above)) return true;
    if (tech.mDeepID == 1) return !tech.has_pre_tech() && first->mActPNT <= 0;
    const int32_t all = get_cur_all_point();
    // The threshold is that of the next level, so it can differ from level to level. With 4 points
    // in the tree, a next level asking for 5 is refused. The row can't be null, as level 1 was
    // found above. An empty tree opens nothing below the first depth here, even at a threshold of
    // 0.
    if (all <= 0 || all < tech.get_nxt_techlvl_dt(get_tech_points(tech.mTchID))->mActPNT) return false;
    return !tech.has_pre_tech() || (tech.get_pre_tch() && get_tech_points(first->mPreTch) >= first->mPreLvl);
}
