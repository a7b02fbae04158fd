#pragma once

#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "relic_run/model/card.h"

inline constexpr float TITLE_YJ_FNT_SZ1 = 38, TITLE_YJ_FNT_SZ2 = 40;  // plain, and selected
inline constexpr float PNAME_YJ_FNT_SZ1 = 34, PNAME_YJ_FNT_SZ2 = 35;
inline constexpr float DESC_YJ_FNT_SZ1 = 26;

enum class FaceStyle {
    Bag,     // small, among others
    Detail,  // large, out of a bag
    Gained,  // large, on its way into one
    Prize,   // one of those to choose from
};

/// The face of a card, 300 × 450: a unit in its frame, or a property on its ground.
struct CardFace {
    static constexpr auto kTemplate = "card_face";
    static constexpr Size kSize{300, 450};

    Widget *whole, *unit_side, *property_side, *stars;
    Image *portrait, *frame, *race, *job, *ground, *icon, *curse, *target, *badge, *out_of_play;
    Label *name, *level, *grade, *effect;
    void bind(Binder& b);

    /// Without a card the face stays empty. A prize among others wears the side that they wear.
    void show(const QvYJCardCFG* card, FaceStyle style, std::optional<bool> as_unit = {});
    void show_selected(bool selected);
    /// A unit's level and, where he is a hero, his job.
    void show_rank(const QvYJCardCFG& card, bool shown) const;
    bool is_unit() const { return unit_side->visible(); }

private:
    void show_unit(const QvYJCardCFG& card, FaceStyle style);
    void show_property(const QvYJCardCFG& card, FaceStyle style);

    PropCardLook look_;
    bool harms_ = false;
};

/// The light that runs round a selected card, in place of an earlier one in `holder`.
void show_card_selection(Node& holder, const Node& card, std::string_view effect = "shuxingxuan");

/// What a card's story stands on; hidden where it has none.
struct CardStory {
    Widget* panel;
    Label* words;
    void bind(Binder& b) { b.self(panel)("desc", words); }
    void show(const QvYJCardCFG* card) const;
};

/// The skills of a card's unit in a row, which is hidden where it has none; a touch tells what one does.
void show_card_skills(Widget& row, const QvYJCardCFG* card);
