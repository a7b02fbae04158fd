#pragma once

#include <memory>
#include <span>

#include "common/cells/cell.h"
#include "common/cells/cell_kinds.h"
#include "player/things.h"
#include "tables/hero_level.h"

struct HeroHalfLayout;

/// The tall card of a hero, a leader, an army or a building: the whole figure on its land, framed by its grade. It is
/// 237 × 335, or as large as it is told. In layouts it is a widget: {"kind": "hero_half", "name": "hero"}.
///
/// Ticks, locks and the touch are those of every cell.
class HeroHalf : public Cell {
public:
    static constexpr Size kSize{237, 335};
    explicit HeroHalf(bool isEx = false);  // with the frame that is flat on top
    ~HeroHalf() override;

    /// An unknown unit hides the card. Its own level is shown from 1 on; the one that it fights with always.
    void updateView(const HeroDT& hero, HeroLevelKind level = LV_TYPE_HERO);
    void clear();  // nothing to show: hidden until it is filled again
    const HeroDT& getData() const { return hero_; }

    // Filling the card sets stars, level and awakening anew, so these come after it
    void updateStarNode(int32_t count);
    void show_hero_wakeup(const HeroDT& hero);
    void showLv(bool show = false);

    void showRace(bool show = false);
    void showName(bool show = false);
    void showTitle();  // in the place of its name
    void showNameBg(bool show = false);
    void showBatTag(bool show = false);     // it stands in the team
    void showActiveTag(bool show = false);  // it can be woken up for the first time
    /// A frame that tells no grade, from the next filling on: 1 is of steel, 2 golden.
    void enableTopFrame(int32_t type = 1) { top_frame_ = type == 1 ? 1 : 2; }
    void add_half_com_lock(int32_t type = 1);  // a grey veil over all of it

    /// Where so many stars stand on their crescent, in a node of 190 × 90; none beyond five.
    static std::span<const Vec2> starPos(int32_t count);

protected:
    void open_card() override;
    void set_least_text(float size) override;

private:
    void show_level(HeroLevelKind kind);

    HeroDT hero_;
    std::unique_ptr<HeroHalfLayout> ui_;
    Skeleton* rainbow_ = nullptr;
    bool mEx;
    int32_t top_frame_ = 0;
};

/// The same crescent on any node whose children are "star_1" to "star_5". Without stars the node hides.
void show_half_stars(Node& stars, int32_t count);
