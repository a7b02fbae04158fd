#include "battle/world/card.h"

#include "tables/unit.h"

namespace {

constexpr int kBody = 0, kHurt = 1;  // tracks

std::string figure_name(const JXRWuCsv* looks) { return "figure/" + (looks ? looks->get_res_name() : "lost"); }

}  // namespace

JexNdCard::JexNdCard(const JXRWuCsv* looks) : figure_(add(make_skeleton(figure_name(looks)))) {
    if (looks) figure_.set_scale(static_cast<float>(looks->mScale));
    play(ANI_DJ, true);
}

void JexNdCard::play(std::string_view action, bool loop) {
    if (loop && loops_ && action == action_) return;
    action_ = action;
    loops_ = loop;
    figure_.setAnimation(kBody, action_, loop);
}

void JexNdCard::play_idle() {
    if (loops_ || figure_.playing(kBody).empty()) play(ANI_DJ, true);
}

void JexNdCard::face(Vec2 direction) {
    if (std::abs(direction.x) < 0.3f * std::abs(direction.y)) return;  // up and down look the same
    const float side = direction.x < 0 ? -1.f : 1.f;
    const float size = std::abs(figure_.scale().x);
    if (figure_.scale().x != side * size) figure_.set_scale(Vec2{side * size, size});
}

void JexNdCard::flash() {
    if (figure_.playing(kHurt).empty()) figure_.setAnimation(kHurt, "hurt", false);
}
void JexNdCard::set_tint(Color color) { figure_.set_color(color); }
void JexNdCard::set_speed(float speed) { figure_.set_speed(speed); }

Owned<JexNdCard> make_card(int32_t resource) { return make_node<JexNdCard>(get_rwu_cfg(resource)); }

Owned<JexNdCard> make_unit_card(int32_t unit) {
    const JXUnitDT* row = get_td_unit_data(unit);
    return make_node<JexNdCard>(row ? get_rwu_cfg(row->mUnitResID) : nullptr);
}
