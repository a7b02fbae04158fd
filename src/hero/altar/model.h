#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/cells.h"
#include "player/grade_material.h"
#include "player/spare_hero.h"
#include "player/things.h"
#include "tables/hero_grade.h"

struct QvBagHERO;

namespace AConfig {
enum Page : int32_t { HeroUp = 1, HeroReset = 2, HeroDecom = 3 };
enum Kind : int32_t { ALL_NEEDS = 0, SAME_TYPE = 1, SAME_RACE = 2, ANY_COLOR = 3 };  // of material
inline constexpr std::array kKinds{SAME_TYPE, SAME_RACE, ANY_COLOR};
inline constexpr size_t DECOM_MAXNUM = 20;
inline constexpr int32_t CONN_HERO_COLOR = HGID_4;  // a partner's least grade, and that of a void hero without one
inline constexpr int32_t CANCEL_HERO_LV = 1;
}  // namespace AConfig

using HeroIds = std::vector<int64_t>;

/// A hero's step to his next grade, and who is given for it.
struct Promotion {
    int64_t hero = 0;
    std::array<HeroIds, 3> material;

    HeroIds& of(AConfig::Kind kind) { return material[static_cast<size_t>(kind) - 1]; }
    const HeroIds& of(AConfig::Kind kind) const { return material[static_cast<size_t>(kind) - 1]; }
    HeroIds all() const;  // kind by kind
    /// It has just what the grade takes, and all of them are still there and unlocked.
    bool holds() const;
};

/// The player's heroes as the altar sees them: who is listed on which page, and who can be given for whom. It is made
/// of the store and never changed; `altar_model` makes another when heroes have changed.
class AltarModel {
public:
    AltarModel();

    const HeroIds& getListByTag(AConfig::Page page) const { return lists_[static_cast<size_t>(page) - 1]; }
    bool can_promote(int64_t hero) const { return promotable_.contains(hero); }  // if need be by giving up fighters
    bool has_spare_material(int64_t hero) const;                                 // so his dot is lit

    /// Who could be given for him: those outside the team first, then the lower ones.
    HeroIds getHeroNeedsByType(AConfig::Kind kind, const QvBagHERO& hero) const;
    /// As many promotions from a low grade as the unlocked heroes allow, with nobody in two of them.
    std::vector<Promotion> getBatchHeroUpData(int32_t grade = HGID_2) const;
    /// Whom one key may choose to be decomposed: plain, spare, and not what a promotion would take now.
    HeroIds decomposed_lightly() const;

private:
    using Pool = std::tuple<AConfig::Kind, int32_t, int32_t>;  // with the unit or race that it is of, and the grade
    using Usable = std::function<bool(int64_t)>;

    void add_to_pools(std::vector<const QvBagHERO*> heroes);
    void add_to_lists(const std::vector<const QvBagHERO*>& heroes);
    const HeroIds& pool_for(AConfig::Kind kind, const QvBagHERO& hero) const;
    std::optional<Promotion> find_material(const QvBagHERO& hero, const Usable& usable) const;

    std::array<HeroIds, 3> lists_;
    std::map<Pool, HeroIds> pools_;
    std::set<int64_t> promotable_;
    GradeMaterial spare_;
};

/// Valid until the next message.
const AltarModel& altar_model();
void forget_altar_model();

bool is_void_hero(const QvBagHERO& hero);
/// At most blue, and of a kind that never becomes a legend. All others are given by hand, and after a question.
bool is_common_hero(const QvBagHERO& hero);
bool is_unlocked_hero(int64_t hero);  // false for one who is gone

/// What his next grade takes of one kind; a count of 0 where it takes none.
HeroGrade::Need getUpColorNeeds(const QvBagHERO& hero, AConfig::Kind kind);
/// The first of the candidates that are usable, at most so many.
HeroIds pick_material(const HeroIds& candidates, int32_t count, const std::function<bool(int64_t)>& usable);
/// Whom a void hero may take as his partner.
HeroIds getCanConnData(int64_t hero);

std::vector<ItemCount> getLvUpCostAllItem(int32_t level);  // what the way to this level has cost
std::vector<ItemCount> getDecomItems(const HeroIds& heroes);
int64_t get_reset_price(const QvBagHERO& hero);  // in diamonds; 0: free
ItemCount get_parting_price();                   // of breaking a link
