#pragma once

#include <map>
#include <optional>
#include <utility>

#include "player/bag_object.h"
#include "tables/attribute.h"

struct JXItmAttr;
struct JXUnitDT;

/// Pieces of equipment and trinkets. Pieces of the same kind are one stack, and a hero's slot names the kind.
struct QvBagEQUIP : QvBagITEM {
    int64_t heroId = 0;  // in lists to choose from: who wears this piece now

    using QvBagITEM::QvBagITEM;

    bool is_equip_enable(int32_t hero_grade, int32_t hero_use_level) const;
    bool can_equip_to(int64_t hero) const;

    void apply_main_attr(QvBagHERO& hero, double factor = 1) const;
    void apply_hero_sub_attr(QvBagHERO& hero, double factor) const;  // the same operations, as plain additions
    void apply_sub_attr(QvBagHERO& hero) const;                      // what it gives only to the right wearer

    std::vector<TipSection> get_all_attrs(ItmTipViewType view, const QvBagHERO* wearer) const override;
    double get_my_power(const QvBagHERO* wearer) const override;

    // The same piece at other stars
    std::map<int32_t, const JXItemCsv*> get_same_itemType_cfg() const;  // by star
    int32_t getMaxStar() const;
    const JXItemCsv* get_itemId_by_starLv(int32_t star) const;
    bool isMaxStarGrade() const;
    /// Its attributes; for a higher star each with what that star would make of it.
    struct Step {
        TipAttribute now;
        double mAttValUp = 0;
    };
    std::vector<Step> getBasePropShowData(int32_t star) const;

    /// The player can spare what the next star costs. `points`: all that he can spare, where it is known already.
    bool isCanStrength(std::optional<int64_t> points = {}) const;
    /// How much stronger it makes a hero. Whatever chooses or spares a piece for him goes by this alone.
    std::pair<double, int32_t> worth_to(const QvBagHERO& hero) const;
    bool betters(const QvBagHERO& hero) const;  // it is worth more to him than what he wears in its slot
    bool isCanReplace(int64_t hero) const;      // the bag holds something better for this hero
};

/// Applies one bonus of an item if it asks for this wearer.
void run_sub_attr_of(const JXItmAttr& bonus, const JXItemCsv& item, const JXUnitDT& unit, QvBagHERO& hero);

/// The order in which pieces are offered to the player: finer ones first, whatever they are worth to this unit by now.
bool sort_equip_for_use(const QvBagEQUIP& a, const QvBagEQUIP& b, int32_t unit);
