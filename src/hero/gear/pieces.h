#pragma once

#include <array>
#include <functional>
#include <optional>

#include "app/view.h"
#include "common/cells/hero_cell.h"
#include "common/cells/item_cell.h"
#include "common/cells/tip_parts.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"

class List;
struct ArtifactCsv;
struct QvBagDmD;

// What several of the gear's windows are made of.

/// Something that a hero could put on.
struct GearOffer {
    ItemDT thing;
    std::string name;
    std::optional<double> power;
    std::optional<double> compared;  // with what he wears: above 0 it is better
    std::string job, limit;          // "": no line
    bool job_fits = true, limit_fits = true;
    bool allowed() const { return job_fits && limit_fits; }
    int64_t wearer = 0;
    enum class Action { Equip, Replace, Compose } action = Action::Equip;
    std::function<void()> take;
};

std::string power_of_thing(double power);  // as its card writes it

struct OfferRow {
    static constexpr auto kTemplate = "Panel_item";
    ItemNode* cell;
    HeroNode* wearer;
    Label *name, *power, *job, *limit, *worn;
    Node *power_line, *job_line, *limit_line;
    Image* compared;
    std::array<Button*, 3> buttons;  // by action
    void bind(Binder& b);
    void show(const GearOffer& offer);
};

/// Ten rows at once, the others one by one while the player looks at those.
void fill_offers(List& list, std::vector<GearOffer> offers);

/// An attribute now, and after the next step.
struct AttributeStep {
    static constexpr auto kTemplate = "AtrItmBS";
    Image *ground, *arrow, *up;
    Label *name, *now, *next;
    void bind(Binder& b) { b("bg", ground)("JT", arrow)("img_up", up)("aName", name)("fVlaue", now)("lValue", next); }
};
/// One more below the others; every second one has no ground.
AttributeStep& add_attribute_step(Node& column, int32_t property, std::string_view now, std::string_view next);

/// What a gem gives, in place of what the column shows, and what it would give as `next`; none: it stays as it is.
void show_gem_attributes(Node& column, const QvBagDmD& now, const QvBagDmD* next);

/// A pop-up's frame, as high as what the pop-up shows.
void fit_frame(Node& frame, const Node& shown);

struct StarLine {
    Widget* line;
    std::array<Image*, 5> stars;
    void bind(Binder& b) { b.self(line)("star_{n}", stars); }
    void show(int32_t lit, int32_t most);
};

std::string attribute_text(int32_t property, double value, int32_t number_style);
int32_t get_artifact_skill(const ArtifactCsv& row);  // 0: none
void sparkle_on(Node& node);                         // it has just become better
