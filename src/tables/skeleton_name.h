#pragma once

#include <string>

/// Where a moving picture lies and which of its animations plays. Tables only name it; views make the node.
struct SkeletonName {
    std::string path;  // without ending
    std::string animation;

    explicit operator bool() const { return !path.empty(); }
};
