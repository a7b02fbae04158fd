#include "benchmarks/plain_work.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace {

constexpr int kPiecesOfAFrame = 200;  // on the desk where the limits were set
constexpr size_t kThings = 300;

struct Thing {
    std::string name;
    float x = 0, y = 0;
    std::vector<std::unique_ptr<Thing>> parts;
};

float do_a_piece(unsigned number) {
    std::map<std::string, std::unique_ptr<Thing>> all;
    std::vector<const Thing*> in_order;
    for (size_t i = 0; i < kThings; ++i) {
        number = number * 1'664'525 + 1'013'904'223;
        const std::string name = "the name of a thing: " + std::to_string(number >> 16);
        std::unique_ptr<Thing>& thing = all[name];
        thing = std::make_unique<Thing>(name.substr(name.find(':') + 1));
        for (int part = 0; part < 3; ++part) thing->parts.push_back(std::make_unique<Thing>());
    }
    float sum = 0;
    for (auto& [name, thing] : all) {
        const float turn = static_cast<float>(name.back());
        for (const auto& part : thing->parts) {
            part->x = std::sin(turn) * 100 + thing->x, part->y = std::cos(turn) * 100 + thing->y;
            thing->x += part->x, thing->y += part->y;
        }
        in_order.push_back(thing.get());
    }
    std::ranges::sort(in_order, {}, [](const Thing* thing) { return thing->y; });
    for (const Thing* thing : in_order) sum += thing->x / (1 + std::abs(sum));
    return sum;
}

}  // namespace

void do_plain_work(double frames) {
    volatile float kept = 0;
    const int pieces = std::max(1, static_cast<int>(std::lround(frames * kPiecesOfAFrame)));
    for (int i = 0; i < pieces; ++i) kept = do_a_piece(static_cast<unsigned>(i));
    static_cast<void>(kept);
}
