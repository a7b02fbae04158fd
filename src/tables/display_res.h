#pragma once

#include <map>
#include <string>
#include <vector>

#include "tables/skeleton_name.h"
#include "tables/table.h"

// What a figure does on the battlefield; the names are also the columns with their timing.
inline constexpr std::string_view ANI_NONE = "";
inline constexpr std::string_view ANI_ZS = "zs";  // turns around when a battle starts, for heroes on the wall
inline constexpr std::string_view ANI_DJ = "dj";  // idle
inline constexpr std::string_view ANI_PB = "pb";  // runs or flies
inline constexpr std::string_view ANI_GJ = "gj";  // normal attack
inline constexpr std::string_view ANI_JN = "jn";  // skill
inline constexpr std::string_view ANI_JF = "jf";  // thrown into the air
inline constexpr std::string_view ANI_SW = "sw";  // dies

inline constexpr std::string_view ANI_HSHOW_PATH = "atlres/views/";

/// How a unit looks: its figure in battles, its large animated picture on hero screens, its portraits.
struct JXRWuCsv {
    struct Action {
        std::string mAniNm;
        double mDelay = 0;   // seconds a frame
        int32_t mCbfrm = 0;  // the frame on which the blow lands: 0 none, -1 the last
    };

    int32_t mResID = 0;
    std::string mResNm;
    int32_t mShadow = 0;
    double mScale = 1;
    int32_t mIcnzs = 0;
    std::map<std::string, Action, std::less<>> mAnima;
    std::vector<std::string> mIcntx;  // large picture: file, animation
    std::vector<int32_t> mIcntxXY;    // its offset
    double mIcntxSz = 0;              // its scale
    std::string mUnitResHaf, mResBook, mResHead;
    int32_t mBakImg = 0;
    int32_t mSfxShow = 0;

    static constexpr std::string_view kFile = "tables/Config_Res.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mResID; }
    void read(const CsvRow& row);

    int32_t get_show_sfx() const { return mSfxShow; }
    const Action* get_anima_cfg(std::string_view action) const;
    const std::string& get_res_name() const { return mResNm; }
    std::string get_res_file() const;
    std::string get_shadow_frame() const;  // of the sprite under its feet, "" where it casts none
    std::string get_half_icon() const;
    std::string get_book_icon() const;
    std::string get_head_icon(bool common = false) const;
    std::string get_zs_icon() const;
    std::string get_debug_icon() const;
    SkeletonName get_view_anima() const;  // plays in a loop on hero screens
};

/// A missing one costs a line in the log.
const JXRWuCsv* get_rwu_cfg(int32_t resource);
