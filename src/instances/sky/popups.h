#pragma once

#include <functional>
#include <string>

struct CopyCsvSky;

/// What a floor gives, and the way into it; or into the floor `quick`, where that isn't 0.
void open_floor_box(const std::string& title, const CopyCsvSky& floor, int32_t quick,
                    std::function<void(int32_t floor)> start);
