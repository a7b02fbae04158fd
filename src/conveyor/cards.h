#pragma once

#include "relic_run/model/card.h"

inline constexpr RelicCardKind CARD_NONE = YJ_CRD_NONE, CARD_HERO = YJ_CRD_HERO, CARD_LEAD = YJ_CRD_LEAD,
                               CARD_BUILD = YJ_CRD_BUILD, CARD_YJUN = YJ_CRD_YJUN, CARD_CALL = YJ_CRD_CALL,
                               CARD_JZHU = YJ_CRD_JZHU, CARD_SKIL = YJ_CRD_SKIL, CARD_PROP = YJ_CRD_PROP;
inline RelicCardKind unit_kind_to_cny(int32_t unit_kind) { return unit_to_jy_kind(unit_kind); }

struct QvPolCard;

/// A card of the conveyor. Unlike the relic run's it has no wounds, and no unit of its own.
struct QvCardCFG : HeldCard {
    bool mbLogic = false;  // it stands for a unit of the player's

    static constexpr std::string_view kFile = "tables/Conveyor/Config_CvyCard.csv";
    void read(const CsvRow& row) { YJCardCsv::read(row), mTxtID = 0; }
    bool init_card_cfg_by_bag(const QvPolCard& record, const QvBagHERO* unit);

    bool is_logic_card() const { return mbLogic; }
    bool is_born_format() const;  // it comes into the battle at a place of the formation
    void set_card_locked(bool locked) { mbLocked = locked; }
    void ref_card_lv(const RunLevels& levels);
    void ref_card_grade(int32_t grade);
    const HeroGrade* get_grade_inf() const;
    int32_t get_card_stars() const;
    std::vector<QvPanelSkl> get_unit_skill() const;
    std::optional<CardValues> get_unit_props(const RunLevels& levels, const RunCastle& castle) const;
};

void load_conveyor_card_cfg();
const QvCardCFG* get_card_conveyor(int64_t card);
const std::vector<QvCardCFG>& get_conveyor_cards();
std::vector<QvCardCFG> get_card_pool(int32_t pool);  // shuffled

/// A card as the server names it.
struct QvPolCard {
    int64_t mIdCard = 0;
    uint8_t mbSysCrd = 0, mCrdType = 0, mbRemove = 0;
    void stream(Stream& s) { s(mIdCard, mbSysCrd, mCrdType, mbRemove); }

    std::optional<QvCardCFG> make_local_card(bool with_bag) const;  // the player's own units are found only with it
};
