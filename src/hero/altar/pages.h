#pragma once

#include "app/view.h"
#include "common/cells/cell.h"
#include "hero/altar/model.h"

class HeroGrid;

/// What the altar's pages share: the heroes below them, and the last one who was looked at.
struct AltarDesk {
    HeroGrid& grid;
    int64_t keepSelID = 0;
};

/// The upper half of the altar, 1080 × 840: what is done with the heroes that the player touches in the grid.
class AltarPage : public BaseNode {
public:
    explicit AltarPage(AltarDesk& desk) : desk_(desk) {}

    /// The grid has been filled anew. Who is selected stays so while he is there and fits the page.
    virtual void look_again() = 0;
    virtual void choose(int64_t hero) = 0;
    virtual NodeState mark_of(int64_t hero) const = 0;

protected:
    AltarDesk& desk_;
};

Owned<AltarPage> make_promote_page(AltarDesk& desk);
Owned<AltarPage> make_reset_page(AltarDesk& desk);
Owned<AltarPage> make_decompose_page(AltarDesk& desk);

/// What the promote page shows of a void hero: his partner and the key between them.
class LinkPanel : public BaseNode {
public:
    virtual void show(int64_t hero) = 0;
};
Owned<LinkPanel> make_link_panel();

void onGoToDetail(int64_t hero);

void createAltarUI(AConfig::Page page, int64_t hero);
void add_altar_reds();
