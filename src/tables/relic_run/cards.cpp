/*
 * Reads the relic run's cards and derives from a card's kind what it is shown with: grade frame,
 * unit, picture and race icon. What the card's own row names comes first; where that cell is
 * empty, the getters go through get_card_unit to the unit and use its art. If there is no unit
 * either, they return an empty string.
 */
#include "tables/relic_run/cards.h"

#include "base/log.h"
#include "base/text.h"
#include "tables/display_res.h"
#include "tables/hero_grade.h"
#include "tables/property.h"
#include "tables/unit.h"

// Only four object types have a card kind of their own. The others give YJ_CRD_NONE, so the kinds
// for summoning, skills and properties never come from here.
RelicCardKind unit_to_jy_kind(int32_t unit_kind) {
    switch (unit_kind) {
        case OBJT_HERO: return YJ_CRD_HERO;
        case OBJT_LEAD: return YJ_CRD_LEAD;
        case OBJT_YJUN: return YJ_CRD_YJUN;
        case OBJT_BUILD: return YJ_CRD_BUILD;
        default: return YJ_CRD_NONE;
    }
}

void YJCardCsv::read(const CsvRow& row) {
    mCardID = row.integer("CardID");
    mCrdKind = row.integer("CardKind");
    mUnitID = row.integer("UnitID");
    mCardPool = row.integer("CardPool");
    mCrdGrade = row.integer("CardColor");
    mCardPara = row.integer("CardPara");
    mCrdTitle = row.text("CardTitle");
    mGuidAni = get_csv_skeleton(row, "CardZS");
    mGuidOff = get_csv_point(row, "CardZSXY");
    mPropTgT = row.text("RangeFlag");
    mCrdDesc1 = row.text("CardDes1");
    mCrdDesc2 = row.text("CardDes2");
    mTxtID = row.integer("TextID");

    const std::vector<std::string> art = get_csv_str_arry(row, "CardIco");  // "picture", or "ground|picture"
    // With two entries the ground comes first: "2|abc" gives ground 2 and picture abc, while "abc"
    // alone leaves mPropKND at kNoGround. A first entry that does not convert to a number also
    // counts as kNoGround.
    if (art.size() > 1) mPropKND = static_cast<int32_t>(to_integer(art[0]).value_or(kNoGround));
    if (!art.empty()) mCardIMG = art[art.size() > 1 ? 1 : 0];
}

// Unit cards take the GRADE_UNT frames and the rest the GRADE_CNY ones. Kind 8 does not exist, and
// like any other unlisted number it gives 0.
int32_t YJCardCsv::get_grade_kind() const {
    switch (mCrdKind) {
        case YJ_CRD_HERO: return GRADE_UNT_HERO;
        case YJ_CRD_LEAD: return GRADE_UNT_LEAD;
        case YJ_CRD_BUILD: return GRADE_UNT_BUILD;
        case YJ_CRD_YJUN: return GRADE_UNT_ARMY;
        case YJ_CRD_CALL: return GRADE_CNY_CALL;
        case YJ_CRD_JZHU: return GRADE_CNY_BUILD;
        case YJ_CRD_SKIL: return GRADE_CNY_SKILL;
        case YJ_CRD_PROP: return GRADE_CNY_PROPS;
        default: return 0;
    }
}

const JXUnitDT* YJCardCsv::get_card_unit() const {
    // A property card has no unit, so null is an ordinary answer for it and is not logged. For a
    // unit card, null means that the unit is not in the tables, and the log names both ids.
    if (!is_unit_card()) return nullptr;
    const JXUnitDT* unit = get_unit_data(mUnitID);
    if (!unit) log_line("lostUnit", {{"CardID", mCardID}, {"unit", mUnitID}});
    return unit;
}

std::string YJCardCsv::get_card_img() const {
    // The card's own picture wins, from a folder that depends on whether it is a property. A
    // property card without a picture ends up with "", since it has no unit to borrow from.
    if (!mCardIMG.empty())
        return (is_card_of(YJ_CRD_PROP) ? "icons/icnsxk/" : "icons/icncnyskill/") + mCardIMG + ".png";
    const JXUnitDT* unit = get_card_unit();
    const JXRWuCsv* looks = unit ? unit->get_unit_res() : nullptr;
    return looks ? looks->get_half_icon() : "";
}

std::string YJCardCsv::get_card_race_icon() const {
    // A race named in the row overrides the race of the unit, which is then not looked up at all.
    if (!mPropTgT.empty()) return "icons/icnrace/" + mPropTgT + ".png";
    const JXUnitDT* unit = get_card_unit();
    return unit ? unit->get_race_res() : "";
}

void load_yiji_card_cfg() { table_of<YJCardCsv>().load(); }
const YJCardCsv* get_card_yiji(int64_t card) { return table_of<YJCardCsv>().find(card); }
