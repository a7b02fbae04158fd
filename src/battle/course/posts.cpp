#include "battle/course/posts.h"

#include "battle/world/world.h"

void dismiss(std::vector<Weak<BattleObj>>& objects, BattleWorld* world) {
    for (const Weak<BattleObj>& object : std::exchange(objects, {})) {
        if (!object || !world) continue;
        world->clear_call_group(object->get_obj_id());
        world->remove_battle_obj(object->get_obj_id());
    }
}

void stand_on_wall(BattleObj& object, Vec2 place, float line, int32_t number) {
    object.change_flag(true, BOF_GOD);
    object.set_place_slot(number);
    object.setMoveOffset({0, line - place.y});
    object.initPosition(place);
    object.apply_obj_init(OBJ_ST_IDLE);
}
