#pragma once

#include <array>

#include "territory/site_popup.h"

class Label;

/// The upper part of a city's window and of a mine's challenge: its picture, what it is, what it pays, what is said of
/// it.
struct SiteSheet {
    struct Tax {
        Widget* whole;
        Image* icon;
        Label* value;
        void bind(Binder& b);
    };

    SiteView view;
    Node* power_plate;
    Label *title, *power, *kind_caption, *kind, *tax_caption, *tax;
    Image* tax_icon;
    std::array<Tax, 2> other_taxes;
    RichText* words;
    void bind(Binder& b);

    /// All but its taxes, as for a site that is still to be taken.
    void show(const LandItemData& site);
};
