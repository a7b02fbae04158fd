#include "base/random.h"
#include "bench.h"
#include "blind_canvas.h"
#include "engine/image.h"
#include "engine/node_tree.h"
#include "engine/texture.h"

namespace {

constexpr size_t kCount = 20'000;
constexpr Size kSize{24, 24};

struct Flight {
    Vec2 at, speed;
};

void fly(Flight& one) {
    one.at = one.at + one.speed;
    if (one.at.x < 0 || one.at.x > 1080) one.speed.x = -one.speed.x;
    if (one.at.y < 0 || one.at.y > 1920) one.speed.y = -one.speed.y;
}

std::vector<Flight> flights() {
    Random random(1);
    std::vector<Flight> all(kCount);
    for (Flight& one : all) {
        const auto some = [&](double most) { return static_cast<float>(random.fraction() * most); };
        one = {{some(1080), some(1920)}, {some(4) - 2, some(4) - 2}};
    }
    return all;
}

struct Sky {
    Sky() {
        const auto atlas = std::make_shared<Texture>(Pixels{64, 64, std::string(64 * 64 * 4, '\xff')});
        for (size_t i = 0; i < kCount; ++i) {
            const Picture picture{atlas, {static_cast<float>(i % 8) * 8, 0, 8, 8}, kSize, {}};
            sprites.push_back(&tree.root().add(make_node<Image>(picture)));
        }
    }

    NodeTree tree;
    BlindCanvas canvas;
    std::vector<Image*> sprites;
    std::vector<Flight> flying = flights();
};

void draw_nodes() {
    static Sky sky;
    for (size_t i = 0; i < kCount; ++i) {
        fly(sky.flying[i]);
        sky.sprites[i]->set_position(sky.flying[i].at);
    }
    sky.canvas.begin();
    sky.tree.draw(sky.canvas);
    sky.canvas.flush();
}

void fill_quads() {
    static std::vector<Flight> flying = flights();
    static std::vector<Canvas::Vertex> corners(kCount * 4);
    Canvas::Vertex* to = corners.data();
    for (size_t i = 0; i < kCount; ++i) {
        fly(flying[i]);
        const float left = flying[i].at.x - kSize.w / 2, low = flying[i].at.y - kSize.h / 2;
        const float pixel = static_cast<float>(i % 8) * 8;
        *to++ = {left, low, pixel, 8, {}, 0, 0, 0, 0};
        *to++ = {left + kSize.w, low, pixel + 8, 8, {}, 0, 0, 0, 0};
        *to++ = {left, low + kSize.h, pixel, 0, {}, 0, 0, 0, 0};
        *to++ = {left + kSize.w, low + kSize.h, pixel + 8, 0, {}, 0, 0, 0, 0};
    }
    keep(corners.data());
}

const bool added = add_figure("20,000 moving sprites / a loop of quads", 10, draw_nodes, fill_quads);

}  // namespace
