#pragma once

#include <map>
#include <optional>
#include <string>

#include "tables/table.h"

/// Every building has a tree of talents: three branches side by side, each up to eight deep.
inline constexpr int32_t MAX_TECH_BRANCH = 3;
inline constexpr int32_t MAX_TECH_DEEP = 8;

/// One level of a talent, for which it takes one point.
struct JXBldTchCsv {
    int32_t mTechID = 0;
    std::string mTechNm, mTchIcn, mDesc;
    int32_t mBldID = 0;
    int32_t mBranch = 0, mSmlBch = 0;  // from 1
    int32_t mTchLv = 1;
    int32_t mActPNT = 0;               // points in the whole tree before this one
    int32_t mPreTch = 0, mPreLvl = 1;  // the talent that comes first, and how far it must be
    std::string mTchAttr;              // as battles want it
    int32_t mTchSkl = 0;
    int32_t mTextID = 0;

    static constexpr std::string_view kFile = "tables/Config_BuildingTech.csv";
    int64_t key() const { return joined_key(mTechID, mTchLv); }
    int32_t group() const { return mTechID; }
    void read(const CsvRow& row);
    std::string get_icon_img() const;
};

/// A talent with all its levels. Its place is that of its first row.
struct JXTchOBJ {
    int32_t mTchID = 0, mBldID = 0;
    int32_t mBrchID = 0, mDeepID = 0;
    int32_t mMaxPNT = 1;
    std::map<int32_t, const JXBldTchCsv*> mTchLvs;

    const JXBldTchCsv* get_tech_data(int32_t level) const;
    const JXBldTchCsv* get_first_data() const { return get_tech_data(1); }
    bool has_pre_tech() const { return get_first_data() && get_first_data()->mPreTch > 0; }
    const JXTchOBJ* get_pre_tch() const;
    /// What the next point would bring; of a full talent its last level. Levels after a gap don't count.
    const JXBldTchCsv* get_nxt_techlvl_dt(int32_t points) const;
};

void load_building_techs();
const JXTchOBJ* get_tech_obj(int32_t tech);
/// The talent at a place of a building's tree, or none.
const JXTchOBJ* get_tech_at(int32_t building, int32_t branch, int32_t depth);

/// The points that the player has put into one building's tree.
///
/// It holds only these: what can take a point follows from them whenever it is asked, in whichever order they came.
class JXTchTree {
public:
    explicit JXTchTree(int32_t building) : building_(building) {}

    /// What the server says of a place. Saying it again, as each view does when it opens, changes nothing.
    void init_tech_points(int32_t branch, int32_t depth, int32_t points);
    void set_tech_points(int32_t tech, int32_t points);
    bool add_tech_point(const JXTchOBJ& tech);  // false for a full one
    int32_t reset_tech_tree();                  // gives back how many there were

    int32_t get_tech_points(int32_t tech) const;
    int32_t get_cur_all_point() const;
    /// It has what it needs, or the talent above it is full. A full one too: see is_points_full.
    bool add_point_enable(const JXTchOBJ& tech) const;
    bool is_points_full(const JXTchOBJ& tech) const { return get_tech_points(tech.mTchID) >= tech.mMaxPNT; }

    /// Calls `draw(branch, depth, talent or none)` for every place, branch by branch, from the top down.
    template <class Draw>
    void draw_tech_tree(Draw draw) const {
        for (int32_t branch = 1; branch <= MAX_TECH_BRANCH; ++branch) {
            for (int32_t depth = 1; depth <= MAX_TECH_DEEP; ++depth)
                draw(branch, depth, get_tech_at(building_, branch, depth));
        }
    }

private:
    using Place = std::pair<int32_t, int32_t>;          // branch, depth
    std::optional<Place> place_of(int32_t tech) const;  // none for a talent that isn't in this tree

    int32_t building_;
    std::map<Place, int32_t> points_;
};
