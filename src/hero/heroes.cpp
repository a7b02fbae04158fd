#include "hero/heroes.h"

#include "hero/altar/altar.h"
#include "hero/gear/gear.h"
#include "hero/replies.h"

void add_heroes() {
    hear_hero_replies();
    add_gear();
    add_altar();
}
