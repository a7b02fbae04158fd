#pragma once

#include <optional>

#include "engine/geometry.h"
#include "player/bag_hero.h"
#include "protocol/relic_run.h"
#include "relic_run/model/castle.h"
#include "tables/relic_run/cards.h"

struct QvGradeUnit;

/// The figures below a card's face.
struct CardValues {
    int32_t mHeroLv = 1;
    double mHeroAtk = 0, mHeroDef = 0, mHeroHP = 0;
    std::optional<double> mHeroAb;
};

/// How a property card shows its grade; "" where there is no such picture.
struct PropCardLook {
    std::string mName;
    Color mColor;
    std::string mJob1Img, mJob2Img;  // its badge, and that of a chosen card
    std::string mRaceImg, mCrdBkgs;
};

/// A card in somebody's hand: a copy of the printed one, or made from a unit of the player's.
struct HeldCard : YJCardCsv {
    int32_t mCardLv = 1;
    bool mbLocked = false;  // it stays in the pool, but takes part in nothing

    bool is_card_lock() const { return mbLocked; }
    const QvGradeUnit* get_inf_grade() const;
    std::string get_QYX_frm_img() const;
    std::string get_bag_frm_img() const;
    PropCardLook get_prop_card_inf() const;

protected:
    bool stand_for(const QvBagHERO* unit);  // false without one, or where no table knows it
    void take_level(const RunLevels& levels);
    std::optional<CardValues> own_values() const;  // of the player's unit that has the card's id
    std::optional<CardValues> table_values(const RunLevels& levels, const RunCastle& castle) const;
};

/// A card of the relic run, with its wounds. Units of the store are never written to: a battle gets copies.
struct QvYJCardCFG : HeldCard {
    RelicCardFrom mfrmCrd = CRD_FRM_BAG;
    int32_t mCmdLv = 1;
    double mPerHP = 1;

    QvYJCardCFG() = default;
    QvYJCardCFG(const YJCardCsv& printed, RelicCardFrom from);
    bool init_by_bag_hero(const QvBagHERO* unit) { return stand_for(unit); }

    bool is_bag_card() const { return mfrmCrd == CRD_FRM_BAG; }
    bool is_zhy_card() const { return mfrmCrd == CRD_FRM_ZHY; }  // lent
    bool is_real_logic() const;                                  // false when the player no longer has its unit
    std::string get_yj_crd_title() const;
    std::string get_yj_crd_desc1() const;
    std::string get_yj_crd_desc2() const;

    void relife_yj_card(double share) { mPerHP = std::min(share, 1.0); }
    void update_hp_per(double more, bool living_only = false);
    bool is_unit_die() const { return mPerHP <= 0; }
    bool can_join_battle() const { return !mbLocked && !is_unit_die(); }

    // The run's own cards are as good as the run says; the player's stay as they are
    void ref_card_lv(const RunLevels& levels);
    void ref_card_grade(int32_t grade);
    const HeroGrade* get_grade_inf() const;
    int32_t get_card_stars() const;

    /// Who fights for it. None for a card that is nobody, or whose unit the player has given away.
    std::optional<QvBagHERO> build_bag_hero(int32_t more_levels = 0) const;
    HeroDT shown(int32_t more_levels = 0) const;  // for a cell
    std::vector<QvPanelSkl> get_unit_skill() const;
    std::optional<CardValues> get_unit_props(const RunLevels& levels, const RunCastle& castle) const;
};

/// The card that the server means. The player's own units are found only `with_bag`.
std::optional<QvYJCardCFG> make_local_card(const QvYJPolCrd& record, const RunLevels& levels, bool with_bag);
