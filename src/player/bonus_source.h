#pragma once

#include <cstdint>
#include <string>

struct BuildCsvMagic;
struct QvBagDmD;
struct ShenXLvUpCsv;

/// Whose temple, statues, source of magic and gems strengthen a unit: the player's, or an opponent's. Who has none of
/// them answers nothing.
class BonusSource {
public:
    virtual ~BonusSource() = default;

    virtual std::string get_temple_star_atrs(int32_t star_kind) const { return static_cast<void>(star_kind), ""; }
    virtual const ShenXLvUpCsv* get_shenx_cfg(int32_t statue) const { return static_cast<void>(statue), nullptr; }
    virtual const BuildCsvMagic* get_temple_data_magic(int32_t race) const { return static_cast<void>(race), nullptr; }
    virtual const QvBagDmD* get_bag_dmd(int64_t gem) const { return static_cast<void>(gem), nullptr; }
};
