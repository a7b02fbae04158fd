#pragma once

#include <vector>

#include "engine/node.h"

class BattleObj;
class WallScene;

/// The castle's archers, in two companies behind its battlements. Their level says how many they are and what they
/// wear; nobody edits them.
class WallArchers {
public:
    void create_cpp_archer(const WallScene& scene);  // in place of those who stood there

private:
    std::vector<Weak<BattleObj>> objects_;
};
