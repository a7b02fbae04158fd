#include "profile/profile.h"

void add_profile() {}
