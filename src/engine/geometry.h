#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

/// Distances are design units (the screen is 1080 × 1920 and whatever margin its shape adds); y points up.
struct Vec2 {
    float x = 0, y = 0;

    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float by) { return {a.x * by, a.y * by}; }
    friend bool operator==(Vec2, Vec2) = default;
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float w = 0, h = 0;
    friend bool operator==(Size, Size) = default;
};

inline constexpr Size kDesignSize{1080, 1920};  // fitted into the frame, whatever its shape

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;

    bool contains(Vec2 p) const { return p.x >= x && p.x < x + w && p.y >= y && p.y < y + h; }
    Rect meet(const Rect& other) const {
        const float left = std::max(x, other.x), low = std::max(y, other.y);
        return {left, low, std::max(0.f, std::min(x + w, other.x + other.w) - left),
                std::max(0.f, std::min(y + h, other.y + other.h) - low)};
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

/// What a nine-slice keeps unstretched at its edges.
struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool any() const { return left > 0 || top > 0 || right > 0 || bottom > 0; }
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    static constexpr Color hex(uint32_t rgb, uint8_t alpha = 255) {
        return {static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8), static_cast<uint8_t>(rgb), alpha};
    }
    friend bool operator==(Color, Color) = default;
};

/// Turns points of one space into points of another: x' = a·x + c·y + tx, y' = b·x + d·y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }

    /// First `inner`, then this.
    Affine operator*(const Affine& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }

    /// The way back; a picture scaled to nothing leads nowhere and gives the origin.
    Affine inverse() const {
        const float det = a * d - b * c;
        if (std::abs(det) < 1e-12f) return {0, 0, 0, 0, 0, 0};
        const float k = 1 / det;
        return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
    }
};
