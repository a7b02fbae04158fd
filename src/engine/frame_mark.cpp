#include "engine/frame_mark.h"

#include <cstring>

#include "engine/texture.h"

/// The same corners may show something else: another picture, or one that has changed.
void FrameMark::add(const Canvas::Batch& batch) {
    static_assert(sizeof(Canvas::Vertex) % sizeof(uint64_t) == 0);
    const auto* at = reinterpret_cast<const char*>(batch.corners.data());
    for (const char* const end = at + batch.corners.size_bytes(); at < end; at += sizeof(uint64_t)) {
        uint64_t word = 0;
        std::memcpy(&word, at, sizeof word);
        add(word);
    }
    for (const auto& texture : batch.textures) add(texture ? texture->version() : 0);
}

void FrameMark::add(const Rect& clip) {
    for (const float side : {clip.x, clip.y, clip.w, clip.h}) add(std::bit_cast<uint32_t>(side));
}
