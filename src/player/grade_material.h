#pragma once

#include <cstdint>
#include <map>
#include <utility>

struct QvBagHERO;

/// The player's heroes as material for each other's next grade. Counted once, they answer for every hero.
class GradeMaterial {
public:
    GradeMaterial();  // as they are now

    /// This one has all heroes that its next grade takes.
    bool suffices_for(const QvBagHERO& hero) const;

private:
    using ByGrade = std::map<std::pair<int32_t, int32_t>, int32_t>;  // what they have in common, and their grade
    ByGrade same_unit_, same_race_, any_;
};
