#include "app/resources.h"

#include "engine/layout.h"
#include "engine/picture.h"
#include "engine/rig.h"
#include "engine/theme.h"

void reload_resources() {
    reload_pictures();
    reload_rigs();
    reload_theme();
    reload_kit();
}
