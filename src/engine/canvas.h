#pragma once

#include <memory>
#include <vector>

#include "engine/geometry.h"
#include "engine/picture.h"

/// Where nodes draw themselves. It gathers what has the same texture into one call, and clips and tints on the way.
///
/// Coordinates are the drawing node's own; who walks the tree sets the transform, the opacity and the grey before.
class Canvas {
public:
    virtual ~Canvas() = default;

    struct Look {
        Affine transform;
        float opacity = 1;
        bool grey = false;
    };
    Look look;

    /// The whole picture stretched over a box; one with insets keeps its edges.
    void picture(const Picture& picture, const Rect& box, Color tint = {});
    /// A part of a picture, for bars that fill: `part` is in fractions of it, from the lower-left corner.
    void picture_part(const Picture& picture, const Rect& box, const Rect& part, Color tint = {});
    void fill(const Rect& box, Color color);
    void fill_polygon(const std::vector<Vec2>& corners, Color color);  // convex
    void line(Vec2 from, Vec2 to, float width, Color color);
    void ellipse(Vec2 centre, Vec2 radii, Color color);

    /// Any triangles of one picture: skeletons, radial bars, ribbons. Three corners a triangle.
    struct Corner {
        Vec2 at;
        Vec2 part;  // of the picture, 0 to 1 from its lower-left corner
        Color tint;
    };
    void triangles(const Picture& picture, const std::vector<Corner>& corners, bool glow = false);

    /// Until `unclip`, nothing is drawn outside this box of the current space. Clips lie in each other.
    virtual void clip(const Rect& box) = 0;
    /// Until `unclip`, only where this picture has something.
    virtual void clip(const Picture& stencil, const Rect& box) = 0;
    virtual void unclip() = 0;
    /// Whether a box of the current space can be seen at all; what can't needn't be drawn.
    virtual bool sees(const Rect& box) const = 0;

protected:
    struct Vertex {
        float x, y, u, v;
        Color tint;
        float grey;
    };
    /// Room for so many corners of triangles that use this texture (none: plain colour).
    virtual Vertex* reserve(const Texture* texture, size_t corners, bool glow) = 0;
};
