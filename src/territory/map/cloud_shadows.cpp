#include "territory/map/cloud_shadows.h"

#include <cmath>

#include "engine/canvas.h"

namespace {

constexpr double kSpeed = 22;
constexpr Size kApart{1700, 1150}, kCloud{900, 460};
constexpr Color kShade{0, 10, 30, 38};

}  // namespace

CloudShadows::CloudShadows(Size land) : cloud_(find_picture("fx/cloud.png")) { set_size(land); }

/// After one distance between two clouds the sky looks as before.
void CloudShadows::tick(double dt) { way_ = std::fmod(way_ + kSpeed * dt, kApart.w); }

void CloudShadows::draw(Canvas& canvas) {
    bool odd = false;
    for (float y = 0; y < size().h; y += kApart.h, odd = !odd) {
        for (float x = static_cast<float>(way_) - (odd ? 1.5f : 1) * kApart.w; x < size().w; x += kApart.w) {
            const Rect box{x, y, kCloud.w, kCloud.h};
            if (canvas.sees(box)) canvas.picture(cloud_, box, kShade);
        }
    }
}
