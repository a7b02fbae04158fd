#pragma once

#include <cstdint>
#include <map>
#include <utility>

struct QvBagHERO;

bool has_next_grade(const QvBagHERO& hero);

/// The heroes whom the player can spare, as material for the next grade of others. Counted once, they answer for every
/// hero.
class GradeMaterial {
public:
    GradeMaterial();  // as they are now

    /// They are all that this one's next grade takes.
    bool suffices_for(const QvBagHERO& hero) const;

private:
    using ByGrade = std::map<std::pair<int32_t, int32_t>, int32_t>;  // what they have in common, and their grade
    ByGrade same_unit_, same_race_, any_;
};
