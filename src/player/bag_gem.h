#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "player/bag_object.h"
#include "protocol/gem.h"

struct GemCsv;
struct GemGradeCsv;
struct GemSkillCsv;
struct BattleGear;

enum DmdEquipTo : int32_t {
    DMD_EQTO_EQPOK = 1,
    DMD_EQTO_JOBER = 2,  // made for another job
    DMD_EQTO_LVLER = 3,  // the hero's level is too low,
    DMD_EQTO_GRDER = 4,  // or its grade
    DMD_EQTO_TGTNO = 5,  // no hero
    DMD_EQTO_ERROR = 6,  // not in the tables, or mere material
};

/// One gem, or a stack of gem material.
struct QvBagDmD : BagObject {
    int32_t mDmDLv = 1, mGrade = 1;
    int64_t mHeroID = 0;  // who wears it

    using BagObject::BagObject;
    explicit QvBagDmD(const NetGem& record);
    /// Takes over what the server says of it; its wearer the heroes' slots tell.
    void copy_from_bag_dmd(const QvBagDmD& other);

    const GemCsv* get_item_cfg() const;
    const GemGradeCsv* get_obj_grade() const;
    const GemSkillCsv* get_dmd_skl() const;         // what its grade gives besides; that of lower grades stays
    std::vector<TipBonus::Line> get_gifts() const;  // of all such grades, lit from the one on that it has reached
    int32_t get_dmd_job() const;
    bool is_dmd_equiped() const { return mHeroID > 0; }
    const QvBagHERO* get_my_baghero() const;  // who wears it
    bool is_real() const;
    bool is_tong_bao() const;  // mere material, of which there are stacks
    bool show_dmd_num() const;

    bool can_dwn_dmd_level() const;
    bool can_dwn_dmd_grade() const;
    bool can_up_grade() const;
    std::vector<ItemCount> get_dmd_dwn_get() const;  // what going back a grade gives

    /// Its attributes: property and value.
    std::vector<TipAttribute> get_base_attrs() const;
    std::vector<TipAttribute> get_more_lvup_base_attrs(int32_t levels = 1) const;  // what the last ones gained

    bool can_equip_to(const QvBagHERO* hero) const;
    DmdEquipTo dmd_equip_to(const QvBagHERO* hero) const;
    void apply_main_attr(QvBagHERO& hero, double factor = 1) const;
    void hand_over(BattleGear& gear) const;

    int32_t get_quality() const override;
    ItemDT shown() const override;
    std::vector<TipSection> get_all_attrs(ItmTipViewType view, const QvBagHERO* wearer) const override;
    TipHead get_tip_head() const override;
    double get_my_power(const QvBagHERO* wearer) const override;
    std::string get_show_power(const QvBagHERO* wearer) const;
    std::string get_dmd_limit_desc() const;

    // Lists run from high to low.
    int64_t get_sort_bag() const;
    int64_t get_sort_level() const;
    int64_t get_sort_eqsel() const;  // those that somebody wears come first
};
