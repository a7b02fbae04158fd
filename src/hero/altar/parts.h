#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/view.h"
#include "common/cells/hero_cell.h"
#include "engine/image.h"
#include "engine/label.h"
#include "hero/altar/model.h"

class Skeleton;

// What several of the altar's screens are made of.

/// A hero's cell over the name of its grade.
struct GradedCell {
    HeroNode* cell;
    Label* grade;
    void bind(Binder& b) { b("cell", cell)("txtGrade", grade); }
    void show(const HeroDT& hero, HeroLevelKind level = LV_TYPE_HERO);
};

struct AltarStageLayout {
    static constexpr auto kLayout = "altar/AltarStage";
    Node* feet;
    Image* badge;
    Label *grade, *title, *name;
    std::array<Image*, 5> stars;
    void bind(Binder& b) {
        b("feet", feet)("icon", badge)("txtGrade", grade)("txtTitle", title)("txtName", name)("star_{n}", stars);
    }
};

/// A hero stands on the altar, under his name and grade: 480 × 560.
class AltarStage : public BaseNode {
public:
    AltarStage() : ui_(load<AltarStageLayout>(Fit::Own)) {}
    void show(const HeroDT& hero);
    Node& feet() { return *ui_.feet; }

private:
    AltarStageLayout ui_;
    Skeleton* figure_ = nullptr;
    int32_t unit_ = 0;
};

/// In the middle of a place that a layout has left for it.
template <class T>
T& put_into(Node& place, Owned<T> part) {
    part->set_anchor({0.5f, 0.5f});
    part->set_position({place.size().w / 2, place.size().h / 2});
    return place.add(std::move(part));
}

/// Things in rows of five, in place of what the panel had.
void showItems(Node& panel, const std::vector<ItemDT>& things);
/// Heroes side by side in a row of a layout, with their own levels.
void show_given_heroes(Node& row, const HeroIds& heroes, Size cell);
void pulse(Node& plus);
/// Whom a slot takes: "同名·蓝".
std::string material_name(AConfig::Kind kind, int32_t grade);
