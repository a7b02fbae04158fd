#pragma once

#include <cstdint>
#include <string>

/// The one player of the stand-in servers, who has enough of everything to try each feature. What a feature needs to
/// remember between two requests stands here, plain, so that tests can set it and look at it.
struct Account {
    int64_t user_id = 1001;
    int32_t server_id = 1;
    int64_t role_id = 1'000'001;  // the first role of the first server
    std::string nick = "小城主";
    int32_t level = 60;
    int32_t role_made = 1'740'000'000;
    int login_result = 1;  // what both servers answer to a login; other numbers refuse it
};
