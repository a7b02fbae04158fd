#pragma once

#include <memory>
#include <string_view>

#include "base/hand_down.h"
#include "common/cells/cell.h"
#include "common/cells/cell_kinds.h"
#include "player/things.h"
#include "tables/hero_level.h"

class Label;
struct HeroCellLayout;
struct HeroGrade;
struct JXUnitDT;
struct QvBagHERO;

/// The card that shows one hero, or any other unit, wherever lists, teams and rewards show one. The ground tells its
/// race, the frame its grade. In layouts it is a widget: {"kind": "hero_cell", "name": "hero"}.
class HeroNode : public Cell {
public:
    HeroNode();
    ~HeroNode() override;

    /// Any hero; an unknown unit hides the cell.
    void updateView(const HeroDT& hero, HeroLevelKind level = LV_TYPE_HERO);
    /// One of the player's own, with the level that it has through the temple.
    void UpdateByBagHero(const QvBagHERO& hero);
    void UpdateByBagHero(const QvBagHERO* hero);  // none clears the cell
    /// What a grade-up or a bond asks for: a certain hero, any of its race, or any at all.
    enum class Wanted { Same = 1, Race = 2, Any = 3 };
    void updateAsNormal(const HeroDT& hero, Wanted wanted);
    void clear();  // nothing to show: hidden until it is filled again

    const HeroDT& getData() const { return hero_; }

    void updateNumTxt(int64_t count);  // 0 hides it
    Label& get_num_txt();
    void setItemNumVisible(bool show = false);
    void showLevel(bool show);
    void showTempLv(int32_t level);  // the level that a screen tries out
    void showOpacity(bool show);     // the frame of its grade
    void addOpacityAni();            // a glow in the colour of its grade

    /// From now on the cell says when the hero stands in the team or has a post in the territory.
    void addLabelTip();
    void updateLabelTip();

    void showXuanZ(bool show = false);  // a halo: it fits as material
    bool isFit() const;
    void showTip(bool show = false);  // something can be done with it

protected:
    void open_card() override;
    void set_least_text(float size) override;

private:
    void show(const HeroDT& hero, const JXUnitDT* unit, const HeroGrade* grade);
    void show_stars(int32_t count);

    HeroDT hero_;
    std::unique_ptr<HeroCellLayout> ui_;
    Skeleton *glow_ = nullptr, *rainbow_ = nullptr;
    bool says_where_ = false;
};

using QvHeroND = HeroNode;

Owned<HeroNode> create_empty_node_hero(bool clickable = false);
Owned<HeroNode> create_com_node_hero(const HeroDT& hero, HeroLevelKind level = LV_TYPE_HERO);
Owned<HeroNode> create_click_node_hero(const HeroDT& hero, HeroLevelKind level = LV_TYPE_HERO);

/// Opens the page of a hero whose cell was touched.
inline constexpr HandDown<void(const HeroDT&)> SHOW_HERO_DETAIL;
