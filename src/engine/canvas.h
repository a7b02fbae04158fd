#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <vector>

#include "engine/geometry.h"
#include "engine/picture.h"

/// Where nodes draw themselves. It gathers quads and hands them on in few, large batches, and clips and tints on the
/// way.
///
/// Coordinates are the drawing node's own; who walks the tree sets `look` before.
class Canvas {
public:
    explicit Canvas(Size frame);
    virtual ~Canvas() = default;
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    struct Look {
        Affine transform;  // from the node's space to frame pixels
        float opacity = 1;
        bool grey = false;
        float white = 0;  // how far everything is bleached: 1 leaves only the shape
    };
    Look look;

    /// The whole picture stretched over a box; one with insets keeps its edges, and a ground its shape.
    void picture(const Picture& picture, const Rect& box, Color tint = {});
    /// A part of a picture, for bars that fill: `part` is in fractions of it, from the lower-left corner.
    void picture_part(const Picture& picture, const Rect& box, const Rect& part, Color tint = {});
    void fill(const Rect& box, Color color);
    void fill_polygon(std::span<const Vec2> corners, Color color);  // convex
    void line(Vec2 from, Vec2 to, float width, Color color);
    void ellipse(Vec2 centre, Vec2 radii, Color color);

    /// The whole picture between any four corners: lower left, lower right, upper left, upper right. `glow` adds light
    /// instead of covering what lies below.
    void quad(const Picture& picture, const std::array<Vec2, 4>& corners, Color tint = {}, bool glow = false);

    /// Any triangles of one picture: radial bars, ribbons. Three corners a triangle.
    struct Corner {
        Vec2 at;
        Vec2 part;  // of the picture, 0 to 1 from its lower-left corner
        Color tint;
    };
    void triangles(const Picture& picture, std::span<const Corner> corners, bool glow = false);

    /// Until `unclip`, nothing is drawn outside this box of the current space. Clips lie in each other.
    void clip(const Rect& box);
    /// Until `unclip`, only where this picture has something.
    void clip(const Picture& stencil, const Rect& box);
    void unclip();
    /// Whether a box of the current space can be seen at all; what can't needn't be drawn.
    bool sees(const Rect& box) const;

    /// How many real pixels a unit of the current space covers, for texts that want to be crisp.
    float pixels_per_unit() const;
    float usual_pixels_per_unit() const;                // of what isn't zoomed: the frame shows 1080 × 1920 units
    float frame_pixel() const { return 1 / density_; }  // the size of a real pixel in the frame

    /// Hands on what has been gathered. Needed only before a texture changes that may be in use.
    void flush();

    // What a batch is made of; for those who draw it, and for texts, which fill it on their own ---------------------

    struct Vertex {
        float x, y, u, v;  // frame pixels; pixels of the texture
        Color tint;        // multiplied with its alpha, so that alpha 0 with a colour glows
        uint8_t source, grey, white, spare;
    };
    static constexpr size_t kPages = 7;  // textures of one batch; with the glyphs as many as every chip has room for
    static constexpr uint8_t kGlyphs = kPages, kPlain = kPages + 1;  // sources after the pages
    static constexpr size_t kMostQuads = 16384;                      // corners are numbered with 16 bits

    /// Room for so many quads of this texture (none: plain colour), at most `kMostQuads`. Corners come in the order
    /// lower left, lower right, upper left, upper right. The caller fills all of it, `source` included.
    struct Room {
        Vertex* corners;
        uint8_t source;
    };
    Room reserve(const std::shared_ptr<Texture>& texture, size_t quads);
    Color mixed(Color tint, bool glow = false) const;  // with the current opacity
    Vertex stamp(Color mixed, uint8_t source) const;
    Vertex vertex(Vec2 at, Vec2 pixel, Color mixed, uint8_t source) const;

    struct Batch {
        std::span<const Vertex> corners;  // four a quad
        const std::array<std::shared_ptr<Texture>, kPages + 1>& textures;
    };

protected:
    enum class Stencil { Ignore, Carve, Fill, Keep };  // carve deeper, fill again, draw only where carved

    virtual void submit(const Batch& batch) = 0;
    virtual void set_scissor(const Rect& frame_box) = 0;
    virtual void set_stencil(Stencil stencil, int depth) = 0;

    void start_frame(Size real_pixels);
    Size frame() const { return frame_; }

private:
    struct Clip {
        Rect box;  // in frame pixels
        Picture stencil;
        Rect stencil_box;
        Affine transform;
    };

    uint8_t source_of(const std::shared_ptr<Texture>& texture);
    void piece(const Picture& picture, const Rect& box, const Rect& pixels, Color mixed);
    void carve(const Clip& clip, Stencil how, int depth);

    Size frame_;
    float density_ = 1;  // real pixels a frame pixel
    std::vector<Vertex> vertices_;
    size_t used_ = 0;
    std::array<std::shared_ptr<Texture>, kPages + 1> textures_;
    size_t pages_ = 0;
    const Texture* last_texture_ = nullptr;  // most quads use the one before's
    uint8_t last_source_ = 0;
    std::vector<Clip> clips_;
    int stencils_ = 0;
};
