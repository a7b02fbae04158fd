#pragma once

#include <string>
#include <vector>

#include "tables/attribute.h"

/// One line of an attribute list, as tips of items and relics show it.
struct PropShown {
    int32_t mPropID = 0;
    std::string mPropName;
    double mAttVal = 0;
    int32_t mMethod = 0;
};

/// The operations in their order, up to the first whose property no player is to see.
std::vector<PropShown> shown_properties(const AttrOperations& operations);
