#include "engine/picture_file.h"

#include <SDL2/SDL_image.h>
#include <png.h>

#include <algorithm>
#include <fstream>

#include "base/log.h"
#include "engine/aside.h"
#include "engine/outside_picture.h"
#include "engine/texture.h"

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

constexpr int kLargest = 8192;  // on a side: larger files are broken, or made to fill the memory

struct PixelSize {
    int w = 0, h = 0;
    bool is_within(int most) const { return w > 0 && h > 0 && w <= most && h <= most; }
};

int number_at(std::string_view bytes, size_t at, size_t length) {
    uint64_t value = 0;
    for (const char byte : bytes.substr(std::min(at, bytes.size()), length))
        value = value << 8 | static_cast<uint8_t>(byte);
    return static_cast<int>(std::min<uint64_t>(value, INT32_MAX));
}

/// What a PNG says of its size, before anybody makes room for it; 0 × 0 for other files.
PixelSize size_of_png(std::string_view bytes) {
    if (!bytes.starts_with("\x89PNG\r\n\x1a\n")) return {};
    return {number_at(bytes, 16, 4), number_at(bytes, 20, 4)};
}

/// The same of a JPEG: it stands in one of its first segments.
PixelSize size_of_jpeg(std::string_view bytes) {
    if (!bytes.starts_with("\xff\xd8")) return {};
    for (size_t at = 2; at + 9 < bytes.size() && bytes[at] == '\xff';) {
        const int kind = number_at(bytes, at + 1, 1);
        const bool begins_frame = kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc;
        if (begins_frame) return {number_at(bytes, at + 7, 2), number_at(bytes, at + 5, 2)};
        at += 2 + static_cast<size_t>(number_at(bytes, at + 2, 2));
    }
    return {};
}

Pixels pixels_of(Surface read) {
    if (read && read->format->format != SDL_PIXELFORMAT_RGBA32) {
        read.reset(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    }
    if (!read) return {};
    const auto line = static_cast<size_t>(read->w) * 4;
    Pixels pixels{read->w, read->h, {}};
    pixels.rgba.reserve(line * static_cast<size_t>(read->h));
    for (int y = 0; y < read->h; ++y) {
        pixels.rgba.append(static_cast<const char*>(read->pixels) + static_cast<ptrdiff_t>(y) * read->pitch, line);
    }
    return pixels;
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

/// Straight into its place: a start unpacks a hundred million pixels.
Pixels decode_picture(const std::filesystem::path& file) {
    png_image image{.version = PNG_IMAGE_VERSION};
    const bool is_png = png_image_begin_read_from_file(&image, file.c_str()) != 0;
    const PixelSize size{static_cast<int>(image.width), static_cast<int>(image.height)};
    Pixels pixels;
    if (is_png && size.is_within(kLargest)) {
        image.format = PNG_FORMAT_RGBA;
        pixels = {size.w, size.h, std::string(PNG_IMAGE_SIZE(image), '\0')};
        if (!png_image_finish_read(&image, nullptr, pixels.rgba.data(), 0, nullptr)) pixels = {};
    }
    if (pixels.w == 0) {
        const bool too_large = is_png && !size.is_within(kLargest);
        log_line("decode_picture", {{"File", file.filename().string()}}, too_large ? "tooLarge" : "noPicture");
    }
    png_image_free(&image);
    return pixels;
}

bool is_opaque_picture(const std::filesystem::path& file) {
    std::string head(26, '\0');
    std::ifstream(file, std::ios::binary).read(head.data(), static_cast<std::streamsize>(head.size()));
    constexpr char kColours = 2;  // without alpha
    return size_of_png(head).w > 0 && head[25] == kColours;
}

Picture read_outside_picture(const std::string& bytes, int largest) {
    if (!size_of_png(bytes).is_within(largest) && !size_of_jpeg(bytes).is_within(largest)) return {};
    Pixels pixels =
        pixels_of(Surface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1)));
    if (pixels.w == 0) return {};
    const Size size{static_cast<float>(pixels.w), static_cast<float>(pixels.h)};
    return {std::make_shared<Texture>(std::move(pixels)), {0, 0, size.w, size.h}, size, {}};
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
