#include "battle/wall/troop_slot.h"

#include <algorithm>

#include "battle/course/slot_images.h"
#include "battle/wall/manager.h"
#include "battle/world/world.h"
#include "common/cells/hero_cell.h"
#include "player/battle_bag.h"
#include "tables/race_job.h"

namespace {

constexpr float view_scl = 0.7f;  // of onlookers
constexpr int32_t kFile = 5, kMostSoldiers = 10;

// From the wall, round the treasure: the leader and the first army ahead of it, the others on its flanks.
constexpr Vec2 kLeaderPost{540, 612};
constexpr Vec2 kArmyPosts[MAX_ARMY] = {{540, 510}, {300, 400}, {780, 400}};
constexpr Vec2 kElbowRoom{56, 62};

}  // namespace

std::vector<Vec2> update_slot_position(int32_t count, const Rect& box) {
    std::vector<Vec2> places;
    const auto add_ranks = [&](std::initializer_list<float> heights, float left, float apart, int32_t file) {
        for (const float y : heights) {
            for (int32_t i = 0; i < file; ++i)
                places.push_back({box.x + left + apart * static_cast<float>(i), box.y + y});
        }
    };
    switch (count) {
        case 1: add_ranks({box.h / 2}, box.w / 2, 0, 1); break;
        case 2: add_ranks({box.h / 2}, box.w / 4, box.w / 2, 2); break;
        case 4: add_ranks({box.h * 3 / 4, box.h / 4}, box.w / 4, box.w / 2, 2); break;
        case 6: add_ranks({box.h - 27, box.h - 104}, 42, 79, 3); break;
        default: add_ranks({box.h - 27, box.h - 104}, 30, 43, kFile);
    }
    places.resize(static_cast<size_t>(std::clamp(count, 0, kMostSoldiers)));
    return places;
}

void TroopSlotWidgets::bind(Binder& b) {
    slot.bind(b);
    b("card", card);
}

TroopSlot::TroopSlot(QvBatMgr& manager, int32_t unit_kind, int32_t slot, const TroopSlotWidgets& ui, const Node& ranks)
    : WallSlot(manager, unit_kind, slot, ui.slot), ui_(ui), ranks_(ranks) {}

void TroopSlot::show_unit(const QvBagHERO* unit) { ui_.card->UpdateByBagHero(unit); }

Vec2 TroopSlot::post_of(int32_t member, int32_t count) const {
    const int32_t rank = member / kFile, beside = std::min(count - rank * kFile, kFile);
    const float across = static_cast<float>(member % kFile) - static_cast<float>(beside - 1) / 2;
    return (leads() ? kLeaderPost : kArmyPosts[slot() - 1]) +
           Vec2{across * kElbowRoom.x, mBatMgr.get_qv_main().get_wall_y() - static_cast<float>(rank) * kElbowRoom.y};
}

void TroopSlot::create_cpp_obj(const QvBagHERO& unit, BattleWorld& world) {
    const auto places = update_slot_position(leads() ? 1 : get_army_counts(unit.get_cfg_id()), box_of(ranks_));
    const auto count = static_cast<int32_t>(places.size());
    for (int32_t i = 0; i < count; ++i) {
        BattleObj* object = make(unit, world);
        if (!object) return;
        if (is_mode_bat()) {
            const Vec2 place = places[static_cast<size_t>(i)];
            object->updateScale(view_scl);
            object->update_shadow_scale(view_scl);
            object->add_temp_prop(PROP_SlotIdx, leads() ? view_lead : view_army + slot());
            object->initPosition(place);
            object->setLocalZOrder(MAX_Z_ORDER + 200 + i);  // before yard and wall
        } else {
            object->change_flag(true, BOF_RELIFE);  // who falls is soon back at his post
            object->enable_guaj_attack(true);
            if (leads()) object->set_mark(get_leader_mark(unit.get_hero_color()));
            object->initPosition(post_of(i, count));
        }
        object->apply_obj_init(is_mode_bat() ? OBJ_ST_VIEW : OBJ_ST_IDLE);
    }
}

/// The figures come up behind the editor, so the card has its own effect.
bool TroopSlot::show_enter_effect() {
    WallSlot::show_enter_effect();
    return false;
}

bool TroopSlot::takes_drop(Vec2 point) const { return box_of(get_my_node()).contains(point); }

Vec2 TroopSlot::carry(Vec2 way, Vec2 finger) {
    const QvBagHERO* army = get_battle_bag().get_bag_hero(get_bag_id());
    if (!carried_ && army) {
        carried_ = &mBatMgr.get_qv_main().get_battle_ui().add(create_empty_node_hero(), DRAG_Z_ORDER);
        carried_->UpdateByBagHero(*army);
        carried_->set_size(ui_.card->size());
        carried_->set_anchor({0.5f, 0.5f});
        carried_->set_position(centre());
        ui_.card->showMengBan(true);
    }
    if (carried_) carried_->set_position(carried_->position() + way);
    return finger;
}

void TroopSlot::on_move_back() {
    if (carried_) carried_->remove();
    ui_.card->showMengBan(false);
}
