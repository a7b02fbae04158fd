#pragma once

#include <string_view>
#include <vector>

/// What reads things from outside. None of it may crash, hang or eat memory, whatever it is given.
///
/// `tools/fuzz messages 60` makes up inputs for a minute. One that breaks something goes to inputs/messages, under a
/// name that says what it is; the test `fuzz` tries all of those again.
struct FuzzTarget {
    std::string_view name;
    void (*read)(std::string_view input);
};

const std::vector<FuzzTarget>& fuzz_targets();
