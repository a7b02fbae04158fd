#pragma once

#include <cstdint>
#include <optional>
#include <span>

struct SystemCsv;

/// Where a jump to some place in the module tree leads: to the feature that all pages there belong to.
struct Jump {
    int32_t module = 0, sub = 0;  // sub 0: everything in that module
    int32_t feature = 0;          // 0: leads nowhere
    int32_t first_page = 0;       // for who names none
};
std::span<const Jump> all_jumps();

/// The feature that shows this system, or none.
std::optional<Jump> find_jump(const SystemCsv& system);

/// The main screen's tab that a feature lies behind, 0 for none. It is switched to first.
int32_t get_tab_of_module(int32_t module);
