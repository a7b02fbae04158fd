#include "social/social.h"

void add_social() {}
