#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/event.h"

struct CopyCsvSky;

/// The floors whose extra rewards have been taken, in the tower that is being climbed.
inline constexpr EventKey<std::vector<int32_t>> ADD_REWARD_DATA{"updateAddRewardData"};

/// What a floor gives, and the way into it; or into the floor `quick`, where that isn't 0.
void open_floor_box(const std::string& title, const CopyCsvSky& floor, int32_t quick,
                    std::function<void(int32_t floor)> start);
