#pragma once

#include <cstdint>
#include <map>

#include "engine/node.h"

class QvSklShow;
struct QvBagHERO;

/// When a hero on the wall releases his skill, his card comes up at the field's right edge with the skill's name and
/// what it has done so far. The cards queue there, rise one after the other and fade on their way.
class SkillBanners {
public:
    explicit SkillBanners(Node& field) : field_(field) {}
    ~SkillBanners();

    /// `use` is the number that the world gave to this use of the skill; higher ones are newer.
    void push_skill_show(int32_t use, const QvBagHERO& hero, int32_t skill);
    void ref_skill_show(int32_t use, double done, bool care);  // damage, or healing and shields, or no number with 0
    void update_all_skill_show(double seconds);                // of the battle's time

private:
    void release_next(double seconds);

    Node& field_;
    std::map<int32_t, Weak<QvSklShow>> mSklShow;
};
