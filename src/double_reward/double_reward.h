#pragma once

/// Days on which a feature pays twice.
void add_double_reward();
