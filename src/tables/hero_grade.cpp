#include "tables/hero_grade.h"

#include <algorithm>

#include "base/cells.h"
#include "base/log.h"
#include "base/text.h"
#include "tables/game_text.h"
#include "tables/load_table.h"

namespace {

constexpr std::string_view kFolder = "icons/icngrade/hero/";

/// What a grade's colour looks like, in colour and in pictures.
struct ColorLook {
    std::string_view name_color;
    std::string_view race_frame, opacity, half, half_flat, book, tag, pvp_tag;
};

constexpr ColorLook kGreen = {"#abf59c",      "yx_zhongzu_green.png", "yx_icon_green.png", "YX_lv01.png",
                              "QYX_lv01.png", "TJ_lv01.png",          "XY_lvse.png",       "yxjfk_1.png"};
constexpr ColorLook kLooks[] = {
    kGreen,
    {"#2fbdeb", "yx_zhongzu_blue.png", "yx_icon_blue.png", "YX_lan02.png", "QYX_lan02.png", "TJ_lan02.png",
     "XY_lanse.png", "yxjfk_2.png"},
    {"#d266ff", "yx_zhongzu_purple.png", "yx_icon_purple.png", "YX_zi03.png", "QYX_zi03.png", "TJ_zi03.png",
     "XY_zise.png", "yxjfk_3.png"},
    {"#ffeb10", "yx_zhongzu_orange.png", "yx_icon_orange.png", "YX_huang04.png", "QYX_huang04.png", "TJ_huang04.png",
     "XY_chengse.png", "yxjfk_4.png"},
    {"#f84343", "yx_zhongzu_red.png", "yx_icon_red.png", "YX_hong05.png", "QYX_hong05.png", "TJ_hong05.png",
     "XY_hongse.png", "yxjfk_5.png"},
    {"#efe1fb", "yx_zhongzu_rainbow.png", "yx_icon_rainbow.png", "YX_huang05.png", "QYX_huang05.png", "TJ_caise07.png",
     "XY_caise.png", "yxjfk_6.png"},
};

/// Green stands in for every colour without a look of its own, but then it wears the plain tag in player fights.
ColorLook look_of(int32_t color) {
    if (color >= GCO_GREEN && color <= GCP_COLOUR) return kLooks[color - GCO_GREEN];
    ColorLook look = kGreen;
    look.pvp_tag = look.tag;
    return look;
}

std::string in_folder(std::string_view file) { return std::string(kFolder) + std::string(file); }

int32_t known_group(int32_t group) { return std::max<int32_t>(group, GRADE_ORDINARY); }

const HeroGrade* exact_grade(int32_t grade, int32_t group) {
    return table_of<HeroGrade>().find(joined_key(known_group(group), grade));
}

SkeletonName rainbow(const HeroGrade& grade, std::string_view file, std::string_view animation) {
    if (!grade.is_white_grade()) return {};
    return {"atlres/uiskle/" + std::string(file), std::string(animation)};
}

}  // namespace

void HeroGrade::read(const CsvRow& row) {
    group_id = row.integer("UnitType", GRADE_ORDINARY);
    mHeroGrade = row.integer("HeroGrade");
    mNameGrade = row.text("GradeName");
    mGradeColor = row.integer("GradeColor", GCO_GREEN);
    mDecompNum = get_csv_num_arry(row, "Decomp");
    mMaxLv = row.integer("MaxLv");
    const auto star = get_csv_num_arry(row, "HeroStar");
    mHeroStarType = number_at(star, 0);
    mHeroStar = number_at(star, 1);
    mHeroColor = row.integer("HeroColor");
    mGradeName = get_text_info(row.integer("TextID"));
    mGNameEx = get_text_info(row.integer("TxtID"));
    for (size_t slot = 0; slot < mNeedHeros.size(); ++slot) {
        const std::string number = std::to_string(slot + 1);
        mNeedHeros[slot] = {row.integer("NeedHeroG" + number), row.integer("NeedHeroN" + number)};
    }
    mGradeAttr = row.real("GradeAttr");
    mAtrAdd = row.real("GradeAttrAdd");
}

std::string HeroGrade::get_racebg_res() const {
    return "icons/icnrace/frame/" + std::string(look_of(mGradeColor).race_frame);
}
std::string HeroGrade::get_opacity_res() const { return in_folder(look_of(mGradeColor).opacity); }
std::string HeroGrade::get_half_res() const { return get_YX_half_frame(mGradeColor); }
std::string HeroGrade::get_half_res_ex() const { return get_QYX_half_frame(mGradeColor); }
std::string HeroGrade::get_opacity_tj() const { return in_folder(look_of(mGradeColor).book); }
std::string HeroGrade::get_opacity_tag() const { return in_folder(look_of(mGradeColor).tag); }
std::string HeroGrade::get_pvp_hero_tag() const { return in_folder(look_of(mGradeColor).pvp_tag); }

SkeletonName HeroGrade::get_cai_bankuang() const { return rainbow(*this, "cai_bankuang", "bankuang"); }
SkeletonName HeroGrade::get_cai_quantu() const { return rainbow(*this, "cai_quantu", "animation"); }
SkeletonName HeroGrade::get_cai_fangkuang() const { return rainbow(*this, "cai_fangkuang", "animation"); }

const HeroGrade* get_grade_of(int32_t grade, int32_t group) {
    const int32_t top = get_max_grade(group);
    if (top == 0) return nullptr;
    const HeroGrade* found = exact_grade(std::min(std::max(grade, HGID_1), top), group);
    if (!found) log_line("lostGrade", {{"grade", grade}, {"group", group}});
    return found;
}

const HeroGrade* get_grade_inf(int32_t grade) { return exact_grade(std::min(grade, get_max_grade()), GRADE_ORDINARY); }

double get_hero_grade_atr(int32_t grade, int32_t group) {
    const HeroGrade* found = get_grade_of(grade, group);
    return found ? found->mGradeAttr : 1;
}

int32_t get_max_grade(int32_t group) {
    const auto& grades = table_of<HeroGrade>().group(known_group(group));
    return grades.empty() ? 0 : grades.back()->mHeroGrade;
}

bool is_max_grade(int32_t grade, int32_t group) { return grade >= get_max_grade(group); }

bool can_up_grade(int32_t grade, int32_t group) {
    const HeroGrade* found = exact_grade(grade, group);
    return found && std::ranges::any_of(found->mNeedHeros, [](const HeroGrade::Need& need) {
               return need.mColor != 0 && need.mNeedNum != 0;
           });
}

bool get_up_grade_need(int32_t grade, int32_t group) {
    if (grade == 0) return false;
    for (const HeroGrade* row : table_of<HeroGrade>().group(known_group(group))) {
        for (const HeroGrade::Need& need : row->mNeedHeros) {
            if (need.mColor == grade) return true;
        }
    }
    return false;
}

std::string_view get_grade_name_color(int32_t grade_color) { return look_of(grade_color).name_color; }
std::string get_QYX_half_frame(int32_t grade_color) { return in_folder(look_of(grade_color).half_flat); }
std::string get_YX_half_frame(int32_t grade_color) { return in_folder(look_of(grade_color).half); }

std::string get_grade_QYX_half_frame(int32_t grade) {
    const HeroGrade* found = get_grade_of(grade);
    return get_QYX_half_frame(found ? found->mGradeColor : GCO_GREEN);
}

void QvGradeUnit::read(const CsvRow& row) {
    kind = row.integer("UnitType");
    mGrade = row.integer("UnitGrade");
    mUnitLv = row.integer("UnitLv");
    mName = row.text("GradeName");
    mQYX = row.text("BigFrm");
    mYXfrm = row.text("BigFrm1");
    const auto star = get_csv_str_arry(row, "BigFrmStar");
    if (star.size() >= 2) {
        mStarImg = star[0];
        mStarNum = static_cast<int32_t>(to_number(star[1]).value_or(0));
    }
}

std::string QvGradeUnit::get_QYX_frm() const { return mQYX.empty() ? "" : in_folder(mQYX + ".png"); }
std::string QvGradeUnit::get_YX_frm() const { return mYXfrm.empty() ? "" : in_folder(mYXfrm + ".png"); }

const QvGradeUnit* get_unit_grade(int32_t kind, int32_t grade_or_level) {
    const auto& frames = table_of<QvGradeUnit>().group(kind);
    if (frames.empty()) log_line("lostGrade", {{"Type", kind}});
    if (kind == GRADE_UNT_LEAD || kind == GRADE_UNT_ARMY) {
        const auto fits = [&](const QvGradeUnit* frame) { return grade_or_level <= frame->mUnitLv; };
        const auto found = std::ranges::find_if(frames, fits);
        return found == frames.end() ? nullptr : *found;
    }
    const auto place = static_cast<size_t>(grade_or_level) - 1;
    return place < frames.size() ? frames[place] : nullptr;
}

void QvWakeLv::read(const CsvRow& row) {
    mLvWake = row.integer("WakeLv");
    mNedNum = row.integer("NeedNum");
    mCoins = row.real("NeedCoin");
    mAtrWak = row.text("WakeAttr");
    mAtrAry = read_attr_operations(mAtrWak);
    mPwrWak = row.real("ForceP");
}

const QvWakeLv* get_cfg_wake(int32_t wake_level) { return table_of<QvWakeLv>().find(wake_level); }

const QvWakeLv* get_wake_cfg_max() { return table_of<QvWakeLv>().last(); }

bool is_wake_full(int32_t wake_level) {
    const QvWakeLv* top = get_wake_cfg_max();
    return !top || wake_level >= top->mLvWake;
}

template void load_table<HeroGrade>();
template void load_table<QvGradeUnit>();
template void load_table<QvWakeLv>();
