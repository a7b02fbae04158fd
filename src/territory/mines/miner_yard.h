#pragma once

#include <map>
#include <string_view>

#include "engine/node.h"
#include "territory/mines/crew.h"

class JexNdCard;

/// Shows the crew of one mine at work, and follows who is sent there or away.
class MinerYard : public Node {
public:
    MinerYard(int32_t map, MinePlan plan);

    void tick(double dt) override;

private:
    struct Figure {
        JexNdCard* card = nullptr;
        std::string_view action;
    };
    void show(const MinerAniObj& miner);

    int32_t map_;
    MinerCrew crew_;
    std::map<int, Figure> figures_;  // by the miners' numbers
};
