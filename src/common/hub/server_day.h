#pragma once

#include <cstdint>

/// How long the server has been open: events, gifts and new features count their days from there. A day of the server
/// begins at four in the morning by the device's clock.
struct ServerOpening {
    int64_t time = 0;  // server time; 0: not known yet
    int32_t day = 0;   // as the server counted it when it was asked, from 1
};
ServerOpening& server_opening();

int32_t get_server_day();  // 1 on the opening day; 0 where nobody knows
