#include "common/hub/hall_needs.h"

HallNeeds::Call HallNeeds::soon(const char* name) {
    return [name] { show_coming_soon(name); };
}
