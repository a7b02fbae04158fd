#pragma once

#include <deque>
#include <list>
#include <optional>
#include <vector>

#include "engine/geometry.h"
#include "tables/territory/mines.h"

/// Where the miners of one mine walk and dig. Road r leads to the points 2r and 2r + 1.
struct MinePlan {
    std::vector<float> roads;  // their heights
    std::vector<MinePoint> points;
    int32_t most = 0;  // miners

    static MinePlan of_the_town();
    static MinePlan of(const JXMineCsv& mine);
};

/// One miner who is seen, or waits to be.
struct MinerAniObj {
    enum State { ST_WAIT, ST_GO, ST_ING, ST_ING_END, ST_BACK, Leaving };

    /// A straight piece of his way.
    struct Leg {
        Vec2 to;
        double seconds = 0;  // that are left of it
        int z = 0;
        bool frees_road = false;  // at its end, which is the road's middle
    };

    int number = 0;
    State state = ST_WAIT;
    bool isExt = false;  // he has just come with the lift
    Vec2 at;
    int z = 0;
    double unseen = 0, work_left = 0;  // seconds
    std::deque<Leg> legs;
    std::optional<size_t> point, road_out, road_back;  // what he holds

    bool is_seen() const { return state != ST_WAIT && unseen <= 0; }
};

/// The miners of one mine, and who directs them: they walk out one by one, dig, and carry their load home. Nobody
/// shares a work point or the first half of a road. It knows nothing of pictures.
class MinerCrew {
public:
    /// At first some are at work already, and some on their way.
    MinerCrew(MinePlan plan, int32_t miners);

    /// So many work here now. Who has to go is idle, or else the one who is furthest in his round; `walks_off`: he is
    /// seen to leave.
    void set_count(int32_t miners, bool by_lift, bool walks_off);
    /// How many came home meanwhile.
    int step(double dt);

    const std::list<MinerAniObj>& miners() const { return miners_; }
    const MinePlan& plan() const { return plan_; }

private:
    using Holding = std::optional<size_t> MinerAniObj::*;

    bool is_held(Holding what, size_t which) const;
    std::optional<size_t> getCanUseRoadG() const;
    std::optional<size_t> getCanUsePoint(size_t from, size_t end) const;
    MinerAniObj* idle_one();
    void take_one_away(bool walks_off);

    void direct();
    void place(MinerAniObj& miner, bool digging);
    void send_out(MinerAniObj& miner, bool somewhere_on_the_way);
    void send_home(MinerAniObj& miner);
    bool move(MinerAniObj& miner, double dt);

    MinePlan plan_;
    std::list<MinerAniObj> miners_;
    int last_number_ = 0;
    int32_t to_place_digging_ = 0, to_place_walking_ = 0;
    double until_directing_ = 0;
};
