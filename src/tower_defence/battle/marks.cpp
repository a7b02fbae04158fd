#include "tower_defence/battle/marks.h"

#include "app/shared_values.h"
#include "battle/world/card.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/skeleton.h"
#include "tables/unit.h"

namespace {

constexpr auto kClickPicture = "batres/tower/tdclick.png", kCrossPicture = "batres/tower/TF_cuowu.png";
constexpr int kSoldiersZ = 9200, kTouchFlagZ = 9700, kMarkerZ = 9900;

template <class T>
void take_away(Weak<T>& mark) {
    if (mark) mark->remove();
}

}  // namespace

void add_td_scale_action(Node& node, bool repeat) {
    const Action dip = sequence({wait(0.5), scale_to(0.1, 0.9f), wait(0.3), scale_to(0.1, 1.f), wait(0.5)});
    node.run(repeat ? repeat_forever(dip) : sequence({dip, remove_self()}));
}

Image& put_td_picture(Node& parent, const std::string& path, Vec2 place, int z) {
    Image& picture = parent.add(make_node<Image>(path), z);
    picture.set_anchor({0.5f, 0.5f});
    picture.set_position(place);
    return picture;
}

Image& put_td_ring(Node& parent, float radius, Color colour) {
    Image& ring = put_td_picture(parent, "battle/area.png", {}, -1);
    ring.set_size({2 * radius, 2 * radius});
    ring.set_color(colour);
    return ring;
}

TdMarks::TdMarks(Node& field)
    : field_(field),
      marker_(field.add(make_node<Node>(), kMarkerZ)),
      allowed_(put_td_picture(marker_, kClickPicture, {})),
      refused_(put_td_picture(marker_, kCrossPicture, {})),
      ring_(marker_.add(make_skeleton("batCnvey/cvyicon/zsq_yuan01"))) {
    marker_.set_name("NdSafe");
    add_td_scale_action(allowed_, true);
    add_td_scale_action(refused_, true);
    hide_safe_rang();
}

void TdMarks::clear() {
    hide_safe_rang();
    take_away(touch_flag_);
    remove_move_target();
    remove_grave();
    remove_drag_role();
}

void TdMarks::show_safe_rang(Vec2 place, bool allowed, bool ring) {
    marker_.set_visible(true);
    marker_.set_position(place);
    allowed_.set_visible(!ring && allowed);
    refused_.set_visible(!ring && !allowed);
    ring_.set_visible(ring);
    const char* animation = allowed ? "lan" : "hong";
    if (ring && ring_.playing() != animation) ring_.setAnimation(0, animation, true);
}

void TdMarks::show_touch_flag(TdMark mark, Vec2 place) {
    if (mark == TdMark::none) return;
    take_away(touch_flag_);
    const char* picture = mark == TdMark::cross    ? kCrossPicture
                          : mark == TdMark::gather ? "batres/tower/TF_jianzhujijiedian.png"
                                                   : kClickPicture;
    Image& flag = put_td_picture(field_, picture, place, kTouchFlagZ);
    flag.set_name("Tchflag");
    add_td_scale_action(flag, false);
    touch_flag_ = &flag;
}

void TdMarks::show_move_target(Vec2 place) {
    if (!move_flag_) move_flag_ = &field_.add(make_skeleton("batres/tower/tdui/tdeff/TF_lingjunjijie"));
    move_flag_->set_name("Moveflag");
    move_flag_->set_position(place);
    move_flag_->set_z(cal_scn_z_by(place.y));
    move_flag_->setAnimation(0, "luoxia", false);
    move_flag_->addAnimation(0, "xunhuan", true);
}

void TdMarks::remove_move_target() { take_away(move_flag_); }

void TdMarks::show_grave(Vec2 place) {
    remove_grave();
    grave_ = &put_td_picture(field_, "batres/tower/tdui/TF_lingjunsw.png", place, cal_scn_z_by(place.y));
    grave_->set_name("ljunsw");
}

void TdMarks::remove_grave() { take_away(grave_); }

void TdMarks::show_drag_role(Vec2 place, float opacity, int32_t unit) {
    if (!soldiers_) {
        const JXUnitDT* row = unit > 0 ? get_td_unit_data(unit) : nullptr;
        if (!row) return;
        soldiers_ = &field_.add(make_node<Node>(), kSoldiersZ);
        soldiers_->set_name("RoleND");
        soldiers_->set_cascade_opacity(true);
        for (const Vec2 offset : kTdArmyOffsets) {
            JexNdCard& soldier = soldiers_->add(make_card(row->mUnitResID));
            soldier.updatePosition(offset);
            soldier.play_dir_anim(true, {0, 1}, ANI_DJ);
        }
    }
    soldiers_->set_opacity(opacity);
    soldiers_->set_position(place);
}

void TdMarks::remove_drag_role() { take_away(soldiers_); }

void TdMarks::show_add_golds_eff(int32_t gold, Vec2 place) {
    if (gold < 1) return;
    DigitImage& number = field_.add(make_node<DigitImage>("batres/numbers/BH", "+" + std::to_string(gold)), kMarkerZ);
    number.set_anchor({0.5f, 0.5f});
    number.set_position(place + Vec2{0, number.size().h});
    number.run(
        sequence({scale_to(0.1, 1.5f), wait(0.2), scale_to(0.1, 1.f), wait(0.5), fade_to(0.3, 0), remove_self()}));
}
