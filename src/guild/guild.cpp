#include "guild/guild.h"

void add_guild() {}
