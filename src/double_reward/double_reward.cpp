#include "double_reward/double_reward.h"

void add_double_reward() {}
