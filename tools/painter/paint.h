#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

/// Pixels with straight alpha: red, green, blue, opacity.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> bytes;

    Pixels() = default;
    Pixels(int w, int h) : width(w), height(h), bytes(static_cast<size_t>(w) * h * 4) {}
    /// Four bytes a pixel.
    uint8_t* row(int y) { return bytes.data() + static_cast<size_t>(y) * width * 4; }
    const uint8_t* row(int y) const { return bytes.data() + static_cast<size_t>(y) * width * 4; }
};

/// Paints a drawing of the given size in its own units. Empty, and `fault` says why, where it can't be read.
Pixels paint_svg(const std::string& drawing, double width, double height, double scale, std::string& fault);

Pixels read_png(const std::filesystem::path& file);
bool write_png(const std::filesystem::path& file, const Pixels& pixels);
