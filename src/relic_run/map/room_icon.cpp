#include "relic_run/map/room_icon.h"

#include "app/effects.h"
#include "base/numbers.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/panel.h"
#include "engine/skeleton.h"
#include "relic_run/model/run.h"
#include "tables/constant.h"

namespace {

constexpr int32_t kShownDifficulty = 1170;  // the constant by which a room's strength is written

std::string icon_art(std::string_view name) { return std::string(kRoomPictures) + std::string(name); }

template <class T>
T& add_centred(Node& parent, Owned<T> node, Vec2 at, int z, std::string_view name = {}) {
    node->set_anchor({0.5f, 0.5f});
    node->set_position(at);
    node->set_name(name);
    return parent.add(std::move(node), z);
}

}  // namespace

QvJYMapICN::QvJYMapICN(RoomAt at, const JYFieldCsv& field, bool single, const RoomTouches& touches)
    : at_(at), field_(field), single_(single), touches_(touches) {
    set_name("room_" + std::to_string(get_yj_room_id(at)));
    set_anchor({0.5f, 0.5f});
    const bool wide = single && !field.mFieldBkg.empty();
    set_size(wide ? find_picture(field.get_floor_bkg()).size : Size{get_yj_icn_sz(), get_yj_icn_sz()});
    on_tap(*this, [this] { tapped(); });
}

/// The map gets the touch too, and a finger that has moved meant the map.
void QvJYMapICN::on_tap(Widget& widget, std::function<void()> tapped) {
    widget.set_swallow(false);
    widget.on_touch([this, tapped = std::move(tapped)](const Touch& touch) {
        if (touch.phase == TouchPhase::Began) moved_ = false;
        if (touch.phase == TouchPhase::Moved) moved_ = true;
        if (touch.phase == TouchPhase::Ended && !moved_) tapped();
    });
}

void QvJYMapICN::tapped() const {
    if (state_ == YJI_OP_LOCK) show_pop_tips(field_.mFieldDes);
    if (state_ == YJI_OP_OPEN || state_ == YJI_OP_RUN) touches_.enter(at_);
}

Image* QvJYMapICN::add_picture(const std::string& path, int z, std::string_view name) {
    return path.empty() ? nullptr : &add_centred(*this, make_node<Image>(path), middle(), z, name);
}

void QvJYMapICN::init_map_icon(RoomOption state) {
    if (std::exchange(state_, state) == state) return;
    remove_children();
    add_picture(field_.get_floor_bkg(), 1);
    if (state == YJI_OP_PASS) {
        picture_ = add_picture(icon_art("zhishi.png"), 10, "flag");
    } else if (state == YJI_OP_SKIP) {
        picture_ = add_picture(icon_art("feixu.png"), 10, "ruin");
    } else if (state != YJI_OP_RUN) {
        draw_room();
    }

    const bool out = state == YJI_OP_OUT1 || state == YJI_OP_OUT2;
    if (out || state == YJI_OP_SKIP || (state == YJI_OP_LOCK && !field_.is_gif_field())) {
        Image* shade = add_picture(icon_art("heisemengban.png"), 100, "shade");
        shade->set_size(size());
        shade->set_opacity(state == YJI_OP_LOCK ? 0.5f : 160 / 255.f);
    }
    if (state == YJI_OP_OUT1) {
        add_centred(*this, CreateSkeletonAnimation(icon_art("suo"), "kaishi"), middle(), 101, "IcnLockEf")
            .addAnimation(0, "xunhuan", true);
    }
    if (state == YJI_OP_OUT2) add_picture(icon_art("suo.png"), 101, "LockIcn3");
    if (state == YJI_OP_OPEN && field_.is_copy_field()) draw_enemy();
}

void QvJYMapICN::draw_room() {
    picture_ = add_picture(field_.get_floor_img(), 10, "CnyIcn1");
    if (!field_.is_gif_field()) return;
    sparks_ = &add_centred(*this, CreateSkeletonAnimation(field_.get_floor_gif(), field_.mFieldAni.mAnim, true),
                           middle(), 12, "CnyIcn2");
}

void QvJYMapICN::draw_enemy() {
    const RelicRun& run = relic_run();
    const double strength =
        run.levels().get_yij_coef() * field_.get_field_diff() * get_const_value(kShownDifficulty, 1);
    const Vec2 line{middle().x, size().h - 26};
    add_centred(*this, make_node<Image>(icon_art("zhanli.png")), line - Vec2{54, 0}, 110);
    add_centred(*this, make_node<Label>(get_num_show_by_type(strength, NUM_SHOW_TYPE4), "number"), line + Vec2{16, 0},
                120, "strength")
        .set_font_size(28);
    if (!run.can_fast_bat()) return;

    auto& quick =
        add_centred(*this, make_node<Button>("A01Btns/button_1_1.png", "快速挑战"), {middle().x, 54}, 160, "YJJumpBat");
    quick.title().set_font_size(56);
    quick.set_scale(single_ ? 0.6f : 0.52f);
    quick.on_click([this] { touches_.quick_challenge(at_); });
}

void QvJYMapICN::crumble() {
    for (const Weak<>& part : {picture_, sparks_}) {
        if (part) part->set_visible(false);
    }
}

void QvJYMapICN::stand_again() {
    for (const Weak<>& part : {picture_, sparks_}) {
        if (part) part->set_visible(!chest_);
    }
}

void QvJYMapICN::show_prize_box(bool shown) {
    if (shown == static_cast<bool>(chest_)) return;
    if (shown) {
        auto& chest = add_centred(*this, make_node<Panel>(size()), middle(), 100, "PrizeBoxEf");
        add_centred(chest, CreateSkeletonAnimation("atlres/uiskle/ui_baoxiang", "kelingqu", true), middle(), 0)
            .set_scale(0.8f);
        on_tap(chest, touches_.open_chest);
        chest_ = &chest;
    } else {
        chest_->remove();
    }
    stand_again();
}
