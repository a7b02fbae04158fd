#include "territory/mines/crew.h"

#include <algorithm>

#include "base/random.h"
#include "tables/battle_config.h"

namespace {

constexpr float kRoadStart = 800, kRoadMiddle = 600, kRoadEnd = 400, kWayBackAbove = 20;
constexpr float speedG1 = 125, speedG2 = 75, speedB1 = 75, speedB2 = 60;
constexpr double kDirectEvery = 0.1, maxWorkTime = 10, kLiftRide = 2.5;
constexpr int32_t MINER_MAX = 10;

std::optional<size_t> draw_one(const std::vector<size_t>& choice) {
    if (choice.empty()) return std::nullopt;
    return choice[static_cast<size_t>(LCRandAB(0, std::ssize(choice) - 1))];
}

int32_t draw_up_to(int64_t most) { return static_cast<int32_t>(LCRandAB(1, std::max<int64_t>(most, 1))); }

/// Only the way across takes time.
void add_leg(MinerAniObj& miner, Vec2 to, float speed, int z, bool frees_road = false) {
    const Vec2 from = miner.legs.empty() ? miner.at : miner.legs.back().to;
    miner.legs.push_back({to, std::abs(to.x - from.x) / speed, z, frees_road});
}

Vec2 place_of_point(const MinePoint& point) {
    return {static_cast<float>(point.point.x), static_cast<float>(point.point.y)};
}

}  // namespace

MinePlan MinePlan::of_the_town() {
    return {.roads = {5, 4, 4, 3, 2, 6},
            .points = {{{220, 108}, FACE_TO_FL},
                       {{344, 126}, FACE_TO_BB},
                       {{99, 20}, FACE_TO_FF},
                       {{224, 74}, FACE_TO_BB},
                       {{280, 54}, FACE_TO_FL},
                       {{108, 16}, FACE_TO_FF},
                       {{360, 120}, FACE_TO_FL},
                       {{180, 40}, FACE_TO_FR},
                       {{294, 60}, FACE_TO_FR},
                       {{80, 4}, FACE_TO_FR},
                       {{350, 108}, FACE_TO_FL},
                       {{90, 16}, FACE_TO_FR}},
            .most = MINER_MAX};
}

MinePlan MinePlan::of(const JXMineCsv& mine) {
    MinePlan plan{.points = mine.mMPData, .most = mine.mMinerNum};
    for (const double height : mine.mRoadY) plan.roads.push_back(static_cast<float>(height / 10));
    return plan;
}

MinerCrew::MinerCrew(MinePlan plan, int32_t miners) : plan_(std::move(plan)) {
    set_count(miners, false, false);
    const int64_t shown = std::min(miners, plan_.most);
    if (shown == 1) {
        place(miners_.back(), LCRandAB(0, 1) == 1);
    } else if (shown > 1) {
        const int64_t may_dig = std::min(shown, std::ssize(plan_.points));
        to_place_digging_ = draw_up_to(may_dig);
        to_place_walking_ = draw_up_to(std::min(miners - may_dig, std::ssize(plan_.roads)));
    }
}

void MinerCrew::set_count(int32_t miners, bool by_lift, bool walks_off) {
    const auto staying = [this] {
        return std::ranges::count_if(miners_,
                                     [](const MinerAniObj& miner) { return miner.state != MinerAniObj::Leaving; });
    };
    const int32_t wanted = std::clamp(miners, 0, std::max(plan_.most, 0) + 1);
    while (staying() < wanted) miners_.push_back({.number = ++last_number_, .isExt = by_lift});
    while (staying() > wanted) take_one_away(walks_off);
}

void MinerCrew::take_one_away(bool walks_off) {
    const auto goes = std::ranges::max_element(miners_, {}, [](const MinerAniObj& miner) -> int {
        return miner.state == MinerAniObj::Leaving ? -1 : miner.state == MinerAniObj::ST_WAIT ? 100 : miner.state;
    });
    if (!walks_off || !goes->is_seen()) return void(miners_.erase(goes));
    goes->state = MinerAniObj::Leaving;
    goes->point = goes->road_out = goes->road_back = std::nullopt;
    goes->legs = {{{kRoadStart, 0}, std::min(2.0, std::abs(goes->at.x - kRoadStart) / speedB1 * 0.5), goes->z}};
}

// Who holds what is written with the miners alone, so nobody can free what another one has taken since.

bool MinerCrew::is_held(Holding what, size_t which) const {
    return std::ranges::any_of(miners_, [&](const MinerAniObj& miner) { return miner.*what == which; });
}

std::optional<size_t> MinerCrew::getCanUsePoint(size_t from, size_t end) const {
    std::vector<size_t> free;
    for (size_t point = from; point < end; ++point) {
        if (!is_held(&MinerAniObj::point, point)) free.push_back(point);
    }
    return draw_one(free);
}

std::optional<size_t> MinerCrew::getCanUseRoadG() const {
    std::vector<size_t> free;
    for (size_t road = 0; road < std::min(plan_.roads.size(), plan_.points.size() / 2); ++road) {
        if (!is_held(&MinerAniObj::road_out, road) && getCanUsePoint(2 * road, 2 * road + 2)) free.push_back(road);
    }
    return draw_one(free);
}

MinerAniObj* MinerCrew::idle_one() {
    const auto idle = std::ranges::find(miners_.rbegin(), miners_.rend(), MinerAniObj::ST_WAIT, &MinerAniObj::state);
    return idle == miners_.rend() ? nullptr : &*idle;
}

int MinerCrew::step(double dt) {
    for (until_directing_ -= dt; until_directing_ <= 0; until_directing_ += kDirectEvery) direct();
    int home = 0;
    for (MinerAniObj& miner : miners_) home += move(miner, dt);
    miners_.remove_if(
        [](const MinerAniObj& miner) { return miner.state == MinerAniObj::Leaving && miner.legs.empty(); });
    return home;
}

/// One at most sets out each time, which keeps them apart on the roads.
void MinerCrew::direct() {
    MinerAniObj* idle = idle_one();
    if (!idle) {
        to_place_digging_ = to_place_walking_ = 0;
    } else if (to_place_digging_ > 0) {
        --to_place_digging_, place(*idle, true);
    } else if (to_place_walking_ > 0) {
        --to_place_walking_, place(*idle, false);
    } else {
        send_out(*idle, false);
    }
    for (MinerAniObj& miner : miners_) {
        if (miner.state == MinerAniObj::ST_ING_END) send_home(miner);
    }
}

void MinerCrew::place(MinerAniObj& miner, bool digging) {
    if (!digging || miner.isExt) return send_out(miner, true);
    miner.point = getCanUsePoint(0, std::min(plan_.points.size(), 2 * plan_.roads.size()));  // one with a way home
    if (!miner.point) return;
    miner.state = MinerAniObj::ST_ING;
    miner.at = place_of_point(plan_.points[*miner.point]);
    miner.z = static_cast<int>(*miner.point) + 1;
    miner.work_left = static_cast<double>(LCRandAB(1, 10));
}

void MinerCrew::send_out(MinerAniObj& miner, bool somewhere_on_the_way) {
    const std::optional<size_t> road = getCanUseRoadG();
    if (!road) return;
    const float y = plan_.roads[*road];
    const int z = static_cast<int>(*road) * 3 + 2;
    miner.state = MinerAniObj::ST_GO;
    miner.point = getCanUsePoint(2 * *road, 2 * *road + 2);
    miner.at = {somewhere_on_the_way ? static_cast<float>(LCRandAB(kRoadEnd, kRoadStart)) : kRoadStart, y};
    const bool by_lift = std::exchange(miner.isExt, false);
    if (miner.at.x > kRoadMiddle) {
        miner.road_out = road;
        miner.unseen = by_lift ? kLiftRide : 0;
        add_leg(miner, {kRoadMiddle, y}, speedG1, z, true);
    }
    add_leg(miner, {kRoadEnd, y}, speedG1, z);
    add_leg(miner, place_of_point(plan_.points[*miner.point]), speedG2, static_cast<int>(*miner.point) + 1);
}

/// He waits at his point while somebody is on the first half of his road.
void MinerCrew::send_home(MinerAniObj& miner) {
    const size_t road = *miner.point / 2;
    if (is_held(&MinerAniObj::road_back, road)) return;
    const float y = plan_.roads[road] + kWayBackAbove;
    const int z = static_cast<int>(road) * 3 + 1;
    miner.state = MinerAniObj::ST_BACK;
    miner.road_back = road;
    miner.point.reset();
    add_leg(miner, {kRoadEnd, y}, speedB2, miner.z);
    add_leg(miner, {kRoadMiddle, y}, speedB1, z, true);
    add_leg(miner, {kRoadStart, y}, speedB1, z);
}

/// Whether he has come home.
bool MinerCrew::move(MinerAniObj& miner, double dt) {
    if (miner.unseen > 0) return miner.unseen -= dt, false;
    if (miner.state == MinerAniObj::ST_ING && (miner.work_left -= dt) <= 0) miner.state = MinerAniObj::ST_ING_END;
    if (miner.legs.empty()) return false;

    MinerAniObj::Leg& leg = miner.legs.front();
    miner.z = leg.z;
    miner.at = leg.seconds > dt ? miner.at + (leg.to - miner.at) * static_cast<float>(dt / leg.seconds) : leg.to;
    if ((leg.seconds -= dt) > 0) return false;
    if (leg.frees_road) miner.road_out = miner.road_back = std::nullopt;
    miner.legs.pop_front();
    if (!miner.legs.empty()) return false;

    if (miner.state == MinerAniObj::ST_GO) miner.state = MinerAniObj::ST_ING, miner.work_left = maxWorkTime;
    if (miner.state != MinerAniObj::ST_BACK) return false;
    miner.state = MinerAniObj::ST_WAIT;
    return true;
}
