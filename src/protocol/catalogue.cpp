#include "protocol/catalogue.h"

#include "net/heartbeat.h"
#include "protocol/artifact.h"
#include "protocol/bag.h"
#include "protocol/bond.h"
#include "protocol/building.h"
#include "protocol/formation.h"
#include "protocol/gained_items.h"
#include "protocol/gem.h"
#include "protocol/hero.h"
#include "protocol/hero_change.h"
#include "protocol/login.h"
#include "protocol/point.h"
#include "protocol/red_dot.h"
#include "protocol/rune.h"
#include "protocol/server_setting.h"
#include "protocol/statue.h"
#include "protocol/tavern.h"
#include "protocol/temple.h"
#include "protocol/training.h"

void add_all_messages(MessageCatalogue& all) {
    add_artifact_messages(all);
    add_bag_messages(all);
    add_bond_messages(all);
    add_building_messages(all);
    add_formation_messages(all);
    add_gained_item_messages(all);
    add_gem_messages(all);
    add_heart_messages(all);
    add_hero_messages(all);
    add_hero_change_messages(all);
    add_login_messages(all);
    add_point_messages(all);
    add_red_dot_messages(all);
    add_rune_messages(all);
    add_server_setting_messages(all);
    add_statue_messages(all);
    add_tavern_messages(all);
    add_temple_messages(all);
    add_training_messages(all);
}
