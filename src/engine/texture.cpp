#include "engine/texture.h"

#include <GLES2/gl2.h>
#include <SDL2/SDL_image.h>
#include <chrono>

#include <atomic>
#include <cstring>
#include <fstream>

#include "base/log.h"

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

std::atomic<size_t> all_memory = 0;
int context = 0;
bool context_lives = false;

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

void multiply_with_alpha(std::string& rgba) {
    for (size_t i = 0; i + 3 < rgba.size(); i += 4) {
        const auto alpha = static_cast<uint8_t>(rgba[i + 3]);
        if (alpha == 255) continue;
        for (size_t k = 0; k < 3; ++k) {
            rgba[i + k] = static_cast<char>((static_cast<uint8_t>(rgba[i + k]) * alpha + 127) / 255);
        }
    }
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

/// Multiplied with alpha, and again and again half as large, for those who draw it small.
std::vector<Pixels> prepared(Pixels pixels) {
    if (pixels.w == 0) pixels = {1, 1, std::string(4, '\0')};  // draws nothing
    multiply_with_alpha(pixels.rgba);
    std::vector<Pixels> levels;
    levels.push_back(std::move(pixels));
    while (levels.back().w > 1 || levels.back().h > 1) levels.push_back(halved(levels.back()));
    return levels;
}

/// Whether the device can keep smaller versions of a texture, for pictures that are drawn much smaller than painted.
bool may_shrink(int w, int h) {
    static const bool any_size = [] {
        const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        return extensions && std::strstr(extensions, "GL_OES_texture_npot");
    }();
    return any_size || ((w & (w - 1)) == 0 && (h & (h - 1)) == 0);
}

}  // namespace

int current_context() { return context_lives ? context : 0; }
void begin_context() {
    ++context;
    context_lives = true;
}
void end_context() { context_lives = false; }

size_t picture_memory() { return all_memory; }
bool is_glyph_texture(const Texture& texture) { return texture.glyphs(); }

Pixels decode_picture(const std::filesystem::path& file) {
    const auto [w, h] = size_in_header(file);
    const bool sound = w > 0 && h > 0 && w <= kLargest && h <= kLargest;
    const Surface read(sound ? IMG_Load(file.c_str()) : nullptr);
    if (!read) {
        log_line("decode_picture", {{"File", file.filename().string()}}, w > 0 && !sound ? "tooLarge" : "noPicture");
        return {};
    }
    const Surface plain(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!plain) return {};
    const auto line = static_cast<size_t>(plain->w) * 4;
    Pixels pixels{plain->w, plain->h, std::string(line * static_cast<size_t>(plain->h), '\0')};
    for (int y = 0; y < plain->h; ++y) {
        std::memcpy(pixels.rgba.data() + line * static_cast<size_t>(y),
                    static_cast<const char*>(plain->pixels) + static_cast<ptrdiff_t>(y) * plain->pitch, line);
    }
    return pixels;
}

bool write_png(const std::filesystem::path& file, const Pixels& pixels) {
    std::string copy = pixels.rgba;
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(copy.data(), pixels.w, pixels.h, 32, pixels.w * 4, SDL_PIXELFORMAT_RGBA32));
    return surface && IMG_SavePNG(surface.get(), file.c_str()) == 0;
}

Texture::Texture(std::filesystem::path file) : file_(std::move(file)) {}

Texture::Texture(Pixels painted) : levels_(prepared(std::move(painted))) { measure(); }

Texture::Texture(int w, int h) : glyphs_(true) {
    levels_.push_back({w, h, std::string(static_cast<size_t>(w) * static_cast<size_t>(h), '\0')});
    measure();
}

Texture::~Texture() {
    if (id_ != 0 && context_ == current_context()) glDeleteTextures(1, &id_);
    count(0);
}

void Texture::measure() {
    w_ = levels_[0].w;
    h_ = levels_[0].h;
    size_t bytes = 0;
    for (const Pixels& level : levels_) bytes += level.rgba.size();
    count(bytes);
}

void Texture::count(size_t bytes) {
    all_memory += bytes - memory_;
    memory_ = bytes;
}

void Texture::preload() {
    if (w_ != 0 || decoding_.valid()) return;
    decoding_ = std::async(std::launch::async, [file = file_] { return prepared(decode_picture(file)); });
}

bool Texture::decoding() {
    if (!decoding_.valid()) return false;
    if (decoding_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return true;
    decoded();
    return false;
}

void Texture::decoded() {
    if (!levels_.empty()) return;
    levels_ = decoding_.valid() ? decoding_.get() : prepared(decode_picture(file_));
    measure();
}

Size Texture::size() {
    if (w_ == 0) decoded();
    return {static_cast<float>(w_), static_cast<float>(h_)};
}

void Texture::bind(int unit) {
    glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));
    if (id_ == 0 || context_ != current_context()) return upload();
    glBindTexture(GL_TEXTURE_2D, id_);
}

void Texture::upload() {
    decoded();
    context_ = current_context();
    glGenTextures(1, &id_);
    glBindTexture(GL_TEXTURE_2D, id_);
    const bool shrinks = !glyphs_ && may_shrink(w_, h_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrinks ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    }
    const GLenum format = glyphs_ ? GL_ALPHA : GL_RGBA;
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (size_t i = 0; i < (shrinks ? levels_.size() : 1); ++i) {
        const Pixels& level = levels_[i];
        glTexImage2D(GL_TEXTURE_2D, static_cast<GLint>(i), static_cast<GLint>(format), level.w, level.h, 0, format,
                     GL_UNSIGNED_BYTE, level.rgba.data());
    }
    if (!file_.empty()) levels_.clear();  // can be read again
}

void Texture::write(int x, int y, int w, int h, const uint8_t* coverage) {
    for (int row = 0; row < h; ++row) {
        std::memcpy(
            levels_[0].rgba.data() + static_cast<size_t>(y + row) * static_cast<size_t>(w_) + static_cast<size_t>(x),
            coverage + static_cast<ptrdiff_t>(row) * w, static_cast<size_t>(w));
    }
    if (id_ == 0 || context_ != current_context()) return;
    glActiveTexture(GL_TEXTURE0 + 7);  // a unit that no batch uses
    glBindTexture(GL_TEXTURE_2D, id_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, w, h, GL_ALPHA, GL_UNSIGNED_BYTE, coverage);
}
