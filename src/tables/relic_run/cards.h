#pragma once

#include <string>

#include "base/cells.h"
#include "tables/table.h"

struct JXUnitDT;

enum RelicCardKind : int32_t {
    YJ_CRD_NONE = 0,
    YJ_CRD_HERO = 1,
    YJ_CRD_LEAD = 2,
    YJ_CRD_BUILD = 3,
    YJ_CRD_YJUN = 4,  // an expedition army
    YJ_CRD_CALL = 5,  // somebody who is summoned
    YJ_CRD_JZHU = 6,  // a building that is
    YJ_CRD_SKIL = 7,
    YJ_CRD_PROP = 9,  // changes every battle of the run
};
RelicCardKind unit_to_jy_kind(int32_t unit_kind);

/// What a property card lies on.
enum PropertyGround : int32_t { kNoGround = 0, kPropertyGround = 1, kForbiddenGround = 2, kChosenGround = 3 };

/// A card that the relic run hands out, as it is printed. What becomes of it in a run, the run keeps.
struct YJCardCsv {
    int64_t mCardID = 0;
    int32_t mCrdKind = YJ_CRD_NONE;
    int32_t mUnitID = 0;
    int32_t mCardPool = 0;
    int32_t mCrdGrade = 0;
    int32_t mCardPara = 0;  // of a hero: grades above the run's; of a property: the trigger that the castle learns
    int32_t mPropKND = kNoGround;
    std::string mCardIMG;
    std::string mPropTgT;  // the race that a property is for, as the name of its picture
    std::string mCrdTitle, mCrdDesc1, mCrdDesc2;
    int32_t mTxtID = 0;     // its words, where it has any, go before the row's
    SkeletonCell mGuidAni;  // marks where it can be used
    PointCell mGuidOff;

    static constexpr std::string_view kFile = "tables/yjyj/Config_YJCard.csv";
    int64_t key() const { return mCardID; }
    int32_t group() const { return mCardPool; }
    void read(const CsvRow& row);

    bool is_card_of(int32_t kind) const { return mCrdKind == kind; }
    bool is_unit_card() const { return mCrdKind >= YJ_CRD_HERO && mCrdKind <= YJ_CRD_SKIL; }
    bool is_call_card() const { return mCrdKind >= YJ_CRD_CALL && mCrdKind <= YJ_CRD_SKIL; }
    bool is_show_lv() const { return !is_card_of(YJ_CRD_SKIL) && !is_card_of(YJ_CRD_PROP); }
    bool is_show_race() const { return is_card_of(YJ_CRD_HERO); }
    bool show_props_on_view() const { return mCrdKind >= YJ_CRD_HERO && mCrdKind <= YJ_CRD_YJUN; }
    bool is_jinwu_card() const { return mPropKND == kForbiddenGround; }  // it harms
    int32_t get_grade_kind() const;                                      // a GradeFrameKind, or 0
    int32_t get_card_para() const { return mCardPara; }
    int32_t get_card_grade() const { return mCrdGrade; }
    const JXUnitDT* get_card_unit() const;

    std::string get_card_img() const;
    std::string get_card_race_icon() const;
};

void load_yiji_card_cfg();
const YJCardCsv* get_card_yiji(int64_t card);
