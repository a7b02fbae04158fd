#include "activity/events/patrol/road.h"

#include <algorithm>
#include <cmath>

#include "activity/kit/burst.h"
#include "app/sounds.h"
#include "base/random.h"
#include "engine/action.h"
#include "engine/skeleton.h"
#include "tables/events/patrol.h"

namespace {

constexpr double kReachedAt = 0.8;  // of a step
constexpr float kSwayWay = 80, kSwayTurn = 8;
constexpr int32_t kFirstChest = 2;  // where he stands before any step

double wrapped(double value, double period) { return value - std::floor(value / period) * period; }

double expo_in_out(double part) {
    if (part <= 0 || part >= 1) return std::clamp(part, 0.0, 1.0);
    return part < 0.5 ? std::exp2(20 * part - 10) / 2 : 1 - std::exp2(10 - 20 * part) / 2;
}

/// One time in `odds` for each of the five kinds of cloud; else the sky stays clear for as long.
void send_cloud(Skeleton& cloud, int64_t odds) {
    constexpr int64_t kKinds = 5;
    const int64_t kind = LCRandAB(1, odds);
    cloud.set_position({kDesignSize.w / 2, static_cast<float>(LCRandAB(500, 2'100))});
    cloud.set_opacity(kind <= kKinds ? 1 : 0);
    cloud.setAnimation(0, "yun" + std::to_string(kind <= kKinds ? kind : 1), false);
}

}  // namespace

namespace road {

float strip_y(int strip, double steps, float height) {
    return static_cast<float>(wrapped((strip + 1) * height - steps * kStep, 2 * height)) - height;
}

int32_t chest_reached(int32_t count) { return (count + kFirstChest - 1) % kChests + 1; }

bool is_chest_taken(int32_t chest, int32_t count) {
    return chest == chest_reached(count) || chest % kChests + 1 == chest_reached(count);
}

float chest_ahead(int32_t chest, double steps) {
    constexpr double kBehind = 5;  // steps, after which it comes round
    return static_cast<float>(wrapped(chest - kFirstChest - steps + kBehind, kChests) - kBehind) * kStep;
}

float sway(double steps) {
    const double part = wrapped(steps, 1);
    const double lean = part < kReachedAt ? part / kReachedAt : (1 - part) / (1 - kReachedAt);
    return static_cast<float>(wrapped(steps, 2) >= 1 ? lean : -lean);
}

}  // namespace road

struct PatrolMapLayout {
    static constexpr auto kLayout = "events/ActXunShiMap";
    std::array<Widget*, 2> soil, mountains, sky;
    std::array<Widget*, road::kChests> boxes;
    std::array<Skeleton*, road::kChests> chests;
    std::array<Skeleton*, 6> clouds;
    Widget* marker;
    Skeleton *lord, *stars;
    void bind(Binder& b) {
        b("tudi{n}", soil)("Panel_mon{n}", mountains)("sky{n}", sky)("box{n}", boxes)("boxAnim{n}", chests);
        b("cloud{n}", clouds)("hero_node", marker)("lord", lord)("stars", stars);
    }
};

ActXunShiMapView::ActXunShiMapView() : ui_(std::make_unique<PatrolMapLayout>(load<PatrolMapLayout>(Fit::Own))) {
    for (Skeleton* cloud : ui_->clouds) {
        cloud->set_cascade_opacity(true);
        cloud->on_complete([cloud](const std::string&) { send_cloud(*cloud, 15); });
        send_cloud(*cloud, 25);
    }
    ui_->stars->on_cue([stars = ui_->stars](const std::string& cue) {
        if (cue == "next" && stars->visible())
            stars->setAnimation(0, stars->playing() == "play1" ? "play2" : "play1", false);
    });
    updateView(0);
}

ActXunShiMapView::~ActXunShiMapView() = default;

void ActXunShiMapView::updateView(int32_t count) {
    count_ = count;
    place(count);
}

void ActXunShiMapView::place(double steps) {
    constexpr float kChestAside = 105, kOutOfSight = 2'000;
    for (size_t strip = 0; strip < 2; ++strip) {
        const Vec2 start{0, road::strip_y(static_cast<int>(strip), steps)};
        for (Widget* layer : {ui_->soil[strip], ui_->mountains[strip], ui_->sky[strip]}) layer->set_position(start);
    }
    const Vec2 lord = ui_->marker->position();
    for (int32_t chest = 1; chest <= road::kChests; ++chest) {
        const auto at = static_cast<size_t>(chest - 1);
        const float ahead = road::chest_ahead(chest, steps);
        ui_->boxes[at]->set_position(lord + Vec2{chest % 2 == 0 ? kChestAside : -kChestAside, ahead + 50});
        ui_->chests[at]->set_visible(!road::is_chest_taken(chest, count_) && ahead < kOutOfSight);
    }
    ui_->lord->set_position({road::sway(steps) * kSwayWay, 0});
    ui_->lord->set_rotation(road::sway(steps) * kSwayTurn);
}

void ActXunShiMapView::walk_to(double steps) {
    while (count_ + kReachedAt <= steps) {
        ++count_;
        burst_over(*ui_->boxes[static_cast<size_t>(road::chest_reached(count_) - 1)]);
        play_sfx_audio(2040001);
    }
    place(steps);
}

void ActXunShiMapView::showOneAnim(int32_t steps, std::function<void()> arrived) {
    const bool slow = steps == 1;
    steps = std::clamp(steps, 0, MAX_PROG);
    ui_->lord->setAnimation(0, "pb_shang", true);
    ui_->stars->set_visible(!slow);
    if (!slow) ui_->stars->setAnimation(0, "star", false);
    const auto walk = [this, from = count_, steps, slow](Node&, float part) {
        walk_to(from + steps * (slow ? expo_in_out(part) : part));
    };
    const auto rest = [this] {
        ui_->lord->setAnimation(0, "DJ_renwu", true);
        ui_->stars->set_visible(false);
    };
    run(sequence({change(slow ? 1.5 : 0.3 * steps, walk), call(rest), call(std::move(arrived))}));
}
