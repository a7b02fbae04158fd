#pragma once

/// Who leads, in anything that can be counted.
void add_ranking();
