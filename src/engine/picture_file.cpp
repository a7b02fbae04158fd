#include "engine/picture_file.h"

#include <SDL2/SDL_image.h>

#include <cstring>
#include <fstream>

#include "base/log.h"
#include "engine/aside.h"

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

constexpr int kLargest = 8192;  // on a side: larger files are broken, or made to fill the memory

/// What a PNG says of its size, before anybody makes room for it; 0 × 0 for other files.
std::pair<int, int> size_in_header(const std::filesystem::path& file) {
    unsigned char head[24] = {};
    std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head);
    if (std::memcmp(head, "\x89PNG\r\n\x1a\n", 8) != 0) return {};
    const auto number = [&](size_t at) {
        const uint32_t value = uint32_t{head[at]} << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
        return static_cast<int>(std::min<uint32_t>(value, INT32_MAX));
    };
    return {number(16), number(20)};
}

/// The same picture half as large, each pixel out of four.
Pixels halved(const Pixels& whole) {
    Pixels half{std::max(1, whole.w / 2), std::max(1, whole.h / 2), {}};
    half.rgba.resize(static_cast<size_t>(half.w) * static_cast<size_t>(half.h) * 4);
    const auto* from = reinterpret_cast<const uint8_t*>(whole.rgba.data());
    const ptrdiff_t line = static_cast<ptrdiff_t>(whole.w) * 4, right = whole.w > 1 ? 4 : 0,
                    below = whole.h > 1 ? line : 0;
    char* to = half.rgba.data();
    for (int y = 0; y < half.h; ++y) {
        const uint8_t* at = from + 2 * y * line;
        for (int x = 0; x < half.w; ++x, at += 8) {
            for (int k = 0; k < 4; ++k) {
                *to++ = static_cast<char>((at[k] + at[k + right] + at[k + below] + at[k + right + below] + 2) / 4);
            }
        }
    }
    return half;
}

}  // namespace

Pixels decode_picture(const std::filesystem::path& file) {
    const auto [w, h] = size_in_header(file);
    const bool sound = w > 0 && h > 0 && w <= kLargest && h <= kLargest;
    Surface read(sound ? IMG_Load(file.c_str()) : nullptr);
    if (!read) {
        log_line("decode_picture", {{"File", file.filename().string()}}, w > 0 && !sound ? "tooLarge" : "noPicture");
        return {};
    }
    if (read->format->format != SDL_PIXELFORMAT_RGBA32) {
        read.reset(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
        if (!read) return {};
    }
    const auto line = static_cast<size_t>(read->w) * 4;
    Pixels pixels{read->w, read->h, {}};
    pixels.rgba.reserve(line * static_cast<size_t>(read->h));
    for (int y = 0; y < read->h; ++y) {
        pixels.rgba.append(static_cast<const char*>(read->pixels) + static_cast<ptrdiff_t>(y) * read->pitch, line);
    }
    return pixels;
}

bool write_png(const std::filesystem::path& file, const Pixels& pixels) {
    std::string copy = pixels.rgba;
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(copy.data(), pixels.w, pixels.h, 32, pixels.w * 4, SDL_PIXELFORMAT_RGBA32));
    return surface && IMG_SavePNG(surface.get(), file.c_str()) == 0;
}

Pixels multiplied(Pixels pixels) {
    std::string& rgba = pixels.rgba;
    for (size_t i = 0; i + 3 < rgba.size(); i += 4) {
        const auto alpha = static_cast<uint8_t>(rgba[i + 3]);
        if (alpha == 255) continue;
        for (size_t k = 0; k < 3; ++k) {
            rgba[i + k] = static_cast<char>((static_cast<uint8_t>(rgba[i + k]) * alpha + 127) / 255);
        }
    }
    return pixels;
}

std::vector<Pixels> with_smaller_ones(Pixels pixels) {
    std::vector<Pixels> levels;
    levels.push_back(std::move(pixels));
    while (levels.back().w > 1 || levels.back().h > 1) levels.push_back(halved(levels.back()));
    return levels;
}

UnpackedFile::UnpackedFile(std::filesystem::path file)
    : coming_(aside([file = std::move(file)] { return multiplied(decode_picture(file)); })) {}

bool UnpackedFile::ready() const { return !coming_.valid() || is_there(coming_); }

const Pixels& UnpackedFile::pixels() {
    if (coming_.valid()) pixels_ = coming_.get();
    return pixels_;
}
