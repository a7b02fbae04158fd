#include "battle/world/card.h"

#include "engine/canvas.h"
#include "tables/battle_config.h"
#include "tables/unit.h"

namespace {

constexpr int kBody = 0, kHurt = 1;  // tracks
constexpr Size kShadowBox{110, 50};

}  // namespace

bool JexNdCard::int_card(int32_t id) {
    const JXUnitDT* unit = table_of<JXRWuCsv>().find(id) ? nullptr : get_td_unit_data(id);
    const JXRWuCsv* looks = get_rwu_cfg(unit ? unit->mUnitResID : id);
    own_ = looks ? looks->get_res_name() : "lost";
    size_ = looks ? static_cast<float>(looks->mScale) : 1;
    const std::string shadow = looks ? looks->get_shadow_frame() : "";
    shadow_ = shadow.empty() ? Picture{} : find_picture(shadow);
    build();
    return looks != nullptr;
}

bool JexNdCard::set_my_res(const std::string& dress) {
    if (dress == dress_) return false;
    dress_ = dress;
    if (figure_) build();
    return true;
}

void JexNdCard::build() {
    if (figure_) figure_->remove();
    figure_ = &add(make_skeleton("figure/" + (dress_.empty() ? own_ : dress_)));
    figure_->set_scale(Vec2{side_ * size_, size_});
    figure_->setAnimation(kBody, action_, loops_);
}

void JexNdCard::play(std::string_view action, bool loop) {
    if (loop && loops_ && action == action_) return;
    action_ = action;
    loops_ = loop;
    if (figure_) figure_->setAnimation(kBody, action_, loop);
}

void JexNdCard::play_anima(bool loop, int32_t facing, std::string_view action) {
    play_dir_anim(loop, direction_of(facing), action);
}

void JexNdCard::play_dir_anim(bool loop, Vec2 direction, std::string_view action) {
    face(direction);
    play(action, loop);
}

bool JexNdCard::busy() const { return figure_ && !loops_ && !figure_->playing(kBody).empty(); }

void JexNdCard::face(Vec2 direction) {
    if (std::abs(direction.x) <= 0.3f * std::abs(direction.y)) return;  // up and down look the same
    side_ = direction.x < 0 ? -1.f : 1.f;
    if (figure_) figure_->set_scale(Vec2{side_ * size_, size_});
}

void JexNdCard::flinch() {
    if (figure_ && figure_->playing(kHurt).empty()) figure_->setAnimation(kHurt, "hurt", false);
}
void JexNdCard::set_tint(Color color) {
    if (figure_) figure_->set_color(color);
}
void JexNdCard::set_speed(float speed) {
    if (figure_) figure_->set_speed(speed);
}

Rect JexNdCard::getShadowBBoxA() const {
    const Vec2 feet = unit_ ? unit_->position() : position();
    return {feet.x - kShadowBox.w / 2, feet.y - kShadowBox.h / 2, kShadowBox.w, kShadowBox.h};
}

void JexNdCard::draw(Canvas& canvas) {
    const Size size{shadow_.size.w * shadow_scale_, shadow_.size.h * shadow_scale_};
    if (shadow_ && size.w > 0) canvas.picture(shadow_, {-size.w / 2, -size.h / 2, size.w, size.h});
}

Vec2 direction_of(int32_t facing) {
    static constexpr Vec2 ways[] = {{0, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
    return ways[facing >= FACE_TO_NN && facing <= FACE_TO_BL ? facing : FACE_TO_NN];
}

Owned<JexNdCard> make_card(int32_t id) {
    Owned<JexNdCard> card = make_node<JexNdCard>();
    card->int_card(id);
    return card;
}
