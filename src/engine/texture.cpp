#include "engine/texture.h"

#include <GLES2/gl2.h>

#include <atomic>
#include <cstring>

#include "engine/aside.h"
#include "engine/picture_file.h"

namespace {

std::atomic<size_t> all_memory = 0;
int64_t frame = 0;
int context = 0;
bool context_lives = false;

/// Multiplied with alpha, for any size that it may be drawn at.
std::vector<Pixels> prepared(Pixels pixels) {
    if (pixels.w == 0) pixels = {1, 1, std::string(4, '\0')};  // draws nothing
    return with_smaller_ones(multiplied(std::move(pixels)));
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

int64_t current_frame() { return frame; }
void next_frame() { ++frame; }

int current_context() { return context_lives ? context : 0; }
void begin_context() {
    ++context;
    context_lives = true;
}
void end_context() { context_lives = false; }

size_t picture_memory() { return all_memory; }
bool is_glyph_texture(const Texture& texture) { return texture.glyphs(); }

Texture::Texture(std::filesystem::path file) : file_(std::move(file)) {}

Texture::Texture(Pixels painted) : levels_(prepared(std::move(painted))) { measure(); }

Texture::Texture(int w, int h) : glyphs_(true) {
    levels_.push_back({w, h, std::string(static_cast<size_t>(w) * static_cast<size_t>(h), '\0')});
    measure();
}

Texture::Texture(Empty room) {
    for (int side = room.side; side > 0; side /= 2) levels_.push_back({side, side, {}});
    measure();
}

Texture::~Texture() { release(); }

void Texture::release() {
    if (on_chip()) glDeleteTextures(1, &id_);
    id_ = 0;
    if (!file_.empty()) levels_.clear();
    count(0);
}

void Texture::measure() {
    w_ = levels_[0].w;
    h_ = levels_[0].h;
    size_t bytes = 0;
    for (const Pixels& level : levels_) {
        bytes += static_cast<size_t>(level.w) * static_cast<size_t>(level.h) * (glyphs_ ? 1 : 4);
    }
    count(bytes);
}

void Texture::count(size_t bytes) {
    all_memory += bytes - memory_;
    memory_ = bytes;
}

void Texture::preload() {
    if (on_chip() || !levels_.empty() || decoding_.valid()) return;
    decoding_ = aside([file = file_] { return prepared(decode_picture(file)); });
}

void Texture::want() {
    last_frame_ = frame;
    if (context_lives) preload();
}

bool Texture::opaque() {
    if (!opaque_) opaque_ = !file_.empty() && is_opaque_picture(file_);
    return *opaque_;
}

uint64_t Texture::next_version() {
    static uint64_t versions = 0;
    return ++versions;
}

bool Texture::decoding() {
    if (!decoding_.valid()) return false;
    if (!is_there(decoding_)) return true;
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
    last_frame_ = frame;
    glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));
    const bool anew = !on_chip();
    if (anew) {
        upload();
    } else {
        glBindTexture(GL_TEXTURE_2D, id_);
    }
    complete(anew);
}

void Texture::upload() {
    decoded();
    measure();
    changed();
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
                     GL_UNSIGNED_BYTE, level.rgba.empty() ? nullptr : level.rgba.data());
    }
    if (!file_.empty()) levels_.clear();  // can be read again
}

void Texture::write(int x, int y, int w, int h, const uint8_t* coverage) {
    for (int row = 0; row < h; ++row) {
        std::memcpy(
            levels_[0].rgba.data() + static_cast<size_t>(y + row) * static_cast<size_t>(w_) + static_cast<size_t>(x),
            coverage + static_cast<ptrdiff_t>(row) * w, static_cast<size_t>(w));
    }
    changed();
    if (!on_chip()) return;
    glActiveTexture(GL_TEXTURE0 + 7);  // a unit that no batch uses
    glBindTexture(GL_TEXTURE_2D, id_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, w, h, GL_ALPHA, GL_UNSIGNED_BYTE, coverage);
}
