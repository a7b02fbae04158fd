#include "relic_run/model/card.h"

#include "player/battle_bag.h"
#include "tables/game_text.h"
#include "tables/hero_grade.h"
#include "tables/property.h"
#include "tables/relic_run/maps.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

template <class... Numbers>
CardValues card_values(int32_t level, Numbers... attack_defence_life_break) {
    return {level, static_cast<double>(attack_defence_life_break)...};
}

}  // namespace

const QvGradeUnit* HeldCard::get_inf_grade() const {
    const int32_t kind = get_grade_kind();
    return get_unit_grade(kind, kind == GRADE_UNT_LEAD || kind == GRADE_UNT_ARMY ? mCardLv : mCrdGrade);
}

std::string HeldCard::get_QYX_frm_img() const {
    const QvGradeUnit* frame = get_inf_grade();
    return frame ? frame->get_QYX_frm() : "";
}

std::string HeldCard::get_bag_frm_img() const {
    if (is_card_of(YJ_CRD_HERO)) return get_QYX_frm_img();
    return is_card_of(YJ_CRD_SKIL) ? "icons/frames/biankuang_0002.png" : "icons/frames/biankuang_0001.png";
}

PropCardLook HeldCard::get_prop_card_inf() const {
    static constexpr std::pair<Color, const char*> kGrades[] = {
        {{122, 189, 246}, "XY_lanse"}, {{219, 123, 255}, "XY_zise"}, {{248, 179, 59}, "XY_chengse"}};
    static constexpr const char* kGrounds[] = {"shuxing.png", "jinwu.png", "shuxingSel.png"};

    PropCardLook look;
    if (const QvGradeUnit* frame = get_inf_grade()) look.mName = frame->mName;
    if (mCrdGrade >= 1 && mCrdGrade <= std::ssize(kGrades)) {
        const auto& [colour, badge] = kGrades[mCrdGrade - 1];
        look.mColor = colour;
        look.mJob1Img = std::string("icons/icngrade/hero/") + badge + ".png";
        look.mJob2Img = std::string("icons/icngrade/hero/") + badge + "02.png";
    }
    if (!mPropTgT.empty()) look.mRaceImg = get_card_race_icon();
    if (mPropKND >= 1 && mPropKND <= std::ssize(kGrounds))
        look.mCrdBkgs = std::string(kRoomPictures) + kGrounds[mPropKND - 1];
    return look;
}

bool HeldCard::stand_for(const QvBagHERO* unit) {
    if (!unit || !unit->get_hero_cfg()) return false;
    *this = {};
    mCardID = unit->get_db_id();
    mCrdKind = unit_to_jy_kind(unit->get_unit_kind());
    mUnitID = unit->mCfgID;
    mCrdGrade = unit->mColor;
    mCardLv = unit->get_base_level();
    return true;
}

void HeldCard::take_level(const RunLevels& levels) {
    switch (mCrdKind) {
        case YJ_CRD_HERO: mCardLv = levels.mLvHero; break;
        case YJ_CRD_LEAD: mCardLv = levels.mLeadLv; break;
        case YJ_CRD_BUILD: mCardLv = levels.mBuildLv; break;
        case YJ_CRD_YJUN: mCardLv = levels.mArmYLv; break;
    }
}

std::optional<CardValues> HeldCard::own_values() const {
    const QvBagHERO* own = get_battle_bag().get_bag_hero(mCardID);
    if (!own || !is_unit_card()) return std::nullopt;
    QvBagHERO unit = *own;
    unit.rebuild_props();
    return card_values(mCardLv, unit.get_cur_atr(PROP_Attack), unit.get_cur_atr(PROP_Armor),
                       unit.get_cur_atr(PROP_MaxHP));
}

std::optional<CardValues> HeldCard::table_values(const RunLevels& levels, const RunCastle& castle) const {
    const JXUnitDT* unit = get_card_unit();
    if (!unit) return std::nullopt;
    const auto bases_times = [&](double attack, double defence, double life, double armour_break) {
        return card_values(mCardLv, unit->mAttBase.base * attack, unit->mDFBase.base * defence,
                           unit->mHPBase.base * life, unit->mABBase.base * armour_break);
    };
    const int32_t army = levels.mArmYLv, command = levels.mCmdLv, lead = levels.mLeadLv;
    switch (mCrdKind) {
        case YJ_CRD_BUILD: return std::nullopt;
        case YJ_CRD_HERO: {
            const double coef = levels.get_yij_coef();
            return bases_times(coef, coef, coef, coef);
        }
        case YJ_CRD_YJUN:
            return card_values(mCardLv, get_army_att_value(mUnitID, army), get_army_defence_value(mUnitID, army),
                               get_army_life_value(mUnitID, army), get_army_ab_value(mUnitID, army));
        case YJ_CRD_LEAD:
            return card_values(mCardLv, get_lead_att_value(mUnitID, command, lead),
                               get_lead_defence_value(mUnitID, command, lead),
                               get_lead_life_value(mUnitID, command, lead), get_lead_ab_value(mUnitID, command, lead));
        default:
            return bases_times(castle.get_castle_attack(), castle.get_castle_defense(), castle.get_castle_max_hp(),
                               castle.get_castle_ab());
    }
}

QvYJCardCFG::QvYJCardCFG(const YJCardCsv& printed, RelicCardFrom from) : mfrmCrd(from) {
    static_cast<YJCardCsv&>(*this) = printed;
}

bool QvYJCardCFG::is_real_logic() const { return !is_bag_card() || get_battle_bag().get_bag_hero(mCardID); }

std::string QvYJCardCFG::get_yj_crd_title() const {
    if (const JXUnitDT* unit = get_card_unit()) return unit->get_unit_name();
    const TxtCsvItm* words = get_txt_cfg(mTxtID);
    return words ? words->mName : mCrdTitle;
}

std::string QvYJCardCFG::get_yj_crd_desc1() const {
    const TxtCsvItm* words = get_txt_cfg(mTxtID);
    return words ? words->mDesc : mCrdDesc1;
}

std::string QvYJCardCFG::get_yj_crd_desc2() const {
    const TxtCsvItm* words = get_txt_cfg(mTxtID);
    return words ? words->mPro1 : mCrdDesc2;
}

void QvYJCardCFG::update_hp_per(double more, bool living_only) {
    if (!living_only || !is_unit_die()) relife_yj_card(mPerHP + more);
}

void QvYJCardCFG::ref_card_lv(const RunLevels& levels) {
    if (is_bag_card()) return;
    take_level(levels);
    if (is_card_of(YJ_CRD_HERO)) mCrdGrade = levels.mGrades;
    if (is_card_of(YJ_CRD_LEAD) || is_card_of(YJ_CRD_YJUN)) mCmdLv = levels.mCmdLv;
}

void QvYJCardCFG::ref_card_grade(int32_t grade) {
    if (!is_bag_card() && is_card_of(YJ_CRD_HERO)) mCrdGrade = grade + mCardPara;
}

const HeroGrade* QvYJCardCFG::get_grade_inf() const { return get_grade_of(mCrdGrade); }

int32_t QvYJCardCFG::get_card_stars() const {
    const HeroGrade* grade = get_grade_inf();
    return grade ? grade->mHeroStar : 0;
}

std::optional<QvBagHERO> QvYJCardCFG::build_bag_hero(int32_t more_levels) const {
    if (!is_real_logic() || !show_props_on_view()) return std::nullopt;
    QvBagHERO unit(mCardID, mUnitID, false);
    if (is_bag_card()) {
        unit = *get_battle_bag().get_bag_hero(mCardID);
    } else {
        unit.mHeroLv = unit.mHeroUseLv = mCardLv;
        unit.mColor = mCrdGrade;
        unit.mLeaderLv = mCmdLv;
        if (is_card_of(YJ_CRD_BUILD)) unit.mBuildLevel = mCardLv;
        if (is_card_of(YJ_CRD_HERO)) unit.rebuild_props();
    }
    unit.mLvAdd = more_levels;
    return unit;
}

HeroDT QvYJCardCFG::shown(int32_t more_levels) const {
    return {.mCfgID = mUnitID, .mHeroLv = mCardLv + more_levels, .mColor = mCrdGrade, .mDbID = mCardID};
}

std::vector<QvPanelSkl> QvYJCardCFG::get_unit_skill() const {
    if (!is_unit_card()) return {};
    if (is_bag_card()) {
        const QvBagHERO* own = get_battle_bag().get_bag_hero(mCardID);
        return own ? own->get_panel_show_skills() : std::vector<QvPanelSkl>();
    }
    const JXUnitDT* unit = get_card_unit();
    if (!unit) return {};
    std::vector<QvPanelSkl> skills;
    for (const int32_t skill : unit->get_unit_pve_skills()) {
        if (skill > 0 && skills.size() < 3) skills.push_back(create_panel_skl_data(skill));
    }
    if (const int32_t skill = unit->get_pvp_skl_id1(); skill > 0) skills.push_back(create_panel_skl_data(skill, true));
    ref_hero_skill_state(mCardLv, skills);
    return skills;
}

std::optional<CardValues> QvYJCardCFG::get_unit_props(const RunLevels& levels, const RunCastle& castle) const {
    return is_bag_card() ? own_values() : table_values(levels, castle);
}

std::optional<QvYJCardCFG> make_local_card(const QvYJPolCrd& record, const RunLevels& levels, bool with_bag) {
    QvYJCardCFG card;
    if (const YJCardCsv* printed = get_card_yiji(record.mIdCard)) {
        // The table's card is never one of the player's units, whatever the record calls it.
        card = {*printed, record.mfrmCrd == CRD_FRM_ZHY ? CRD_FRM_ZHY : CRD_FRM_SYS};
        card.ref_card_lv(levels);
        card.ref_card_grade(levels.mGrades);
    } else if (record.mfrmCrd != CRD_FRM_BAG || !with_bag ||
               !card.init_by_bag_hero(get_battle_bag().get_bag_hero(record.mIdCard))) {
        return std::nullopt;
    }
    card.mbLocked = record.mbRemove > 0;
    card.mPerHP = record.mPerHP;
    return card;
}
