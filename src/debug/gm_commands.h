#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "protocol/bag.h"

inline constexpr int32_t GM_OFF_DAY = 999;  // the panel's own: an offset of the server's time, in days

/// One cell of the GM panel.
struct GmCell {
    std::string_view title;
    int32_t mCmdType = 0;
    std::string_view first, second;     // what it asks for; "": nothing
    bool (*knows)(int32_t) = nullptr;   // whether the tables have the first value
    bool (*allows)(int32_t) = nullptr;  // and the second one is in range
    int32_t mParam = 0;                 // of taxes: whose
};
std::span<const GmCell> gm_cells();

/// Checks what was written into a cell and sends its command. Gives the reason for a refusal; "" when it was sent.
std::string_view run_gm_cmd(const GmCell& cell, std::string_view first, std::string_view second);
