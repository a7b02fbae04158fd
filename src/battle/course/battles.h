#pragma once

/// What every battle goes through, from its start to its result.
void add_battle_course();
