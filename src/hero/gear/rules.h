#pragma once

#include <map>
#include <optional>
#include <set>
#include <vector>

#include "base/cells.h"
#include "hero/gear/requests.h"
#include "player/bag_equip.h"
#include "tables/gem.h"
#include "tables/item.h"
#include "tables/relic.h"

// Which piece suits a hero, and what it takes to make one better.

/// What he wears in a slot, as a cell shows it; none where the slot is empty.
std::optional<ItemDT> get_worn_thing(const QvBagHERO& hero, int32_t slot);

/// The pieces for a slot, also those that other heroes wear: first all that he can wear now, each half finest first.
std::vector<QvBagEQUIP> GetFitedPosEquip(int32_t slot, int64_t hero, size_t most);

AutoEquip getAutoEquipDataByHeroId(int64_t hero);
/// The first level at which he can wear a better piece that lies in the bag; 0: there is none, whatever his level.
int32_t get_level_for_better(int64_t hero);

/// Whetstones first, then spare equipment from the plainest on.
std::vector<ItemDT> getStrengthenMaterial();
std::vector<ItemDT> get_spare_material();  // of it, what the main team doesn't wait for

/// How far some material carries a piece of equipment up its stars.
class StarClimb {
public:
    using Material = std::map<int32_t, int64_t>;  // by item: how many

    StarClimb(int32_t piece, const Material& material);

    const JXItemCsv* from = nullptr;  // none for a piece that no table knows; nothing else holds then
    const JXItemCsv* to = nullptr;
    int64_t gold = 0;
    int64_t points = 0, needed = 0;  // as the bar shows them: a star that is just complete fills it
    int64_t lost = 0;                // points beyond the last star: a piece keeps whole stars only

    bool gains() const { return to != from; }
    bool isMax() const { return to->mUpCost == 0; }
    bool isCanUp() const { return from->mUpCost != 0; }
    /// The material with as much of the stock added as completes one star more, from its start, with the least loss.
    Material filled(Material material, const std::vector<ItemDT>& stock) const;

private:
    int64_t missing_ = 0;  // points
};

/// What making one relic takes from the bag: the fragments, with those for what is missing, then the lower relics.
std::vector<ItemCount> get_relic_material(int32_t relic);

/// The state of one of the six places of an artifact. In one that is still to be made, `inlaid` is a part in the bag.
RelicOffer get_relic_slot_state(const QvBagArtifact& artifact, size_t place, bool composing);

/// None where it is gone, or no gem that can grow.
const QvBagDmD* find_real_dmd(int64_t gem);
/// The highest level to which the player can pay for all steps of a gem.
int32_t get_payable_gem_level(int32_t level);

/// What may be used up for another gem's grade.
std::vector<SpareGem> get_spare_gems();
bool can_merge_gems();  // some of them would raise another one

/// What the spare gems are good for. They fill the empty places of the main team first; the others may be used up.
struct GemChances {
    std::set<int64_t> wearers;  // heroes who would get one
    std::vector<SpareGem> left;

    /// Another grade, which its wearer can still wear.
    bool can_raise_grade(const QvBagDmD& gem) const;
    /// He could wear one, or his own could gain a level or a grade.
    bool can_better_gem_of(int64_t hero) const;
};
GemChances find_gem_chances();
bool fits_wearer(const QvBagDmD& gem);  // who wears it may do so; nobody wears it: always

// What the red dots ask about a slot, EP_WEAPON to EP_ARTIFACT.
bool can_strengthen_worn(int64_t hero, int32_t slot);
bool can_replace_worn(int64_t hero, int32_t slot);
