#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/geometry.h"

class Texture;

/// A picture that can be drawn: a piece of a texture. Cheap to copy; keeps its texture while anybody holds it.
struct Picture {
    std::shared_ptr<Texture> texture;
    Rect pixels;    // in the texture, from its upper-left corner
    Size size;      // in design units
    Insets insets;  // of a nine-slice, in design units
    /// A ground keeps its shape in a box of any other, and is cut. What lies at this part of its height, from the top,
    /// stays at that part of the box. Below 0 it is no ground, and is stretched.
    float hold = -1;

    explicit operator bool() const { return texture != nullptr; }
};

/// The picture that the game knows by this path, such as "icons/icnhero/10101.png": from the painted atlases, else
/// from a file of that name. Never none: a path that nobody painted costs one log line and gives a plain 64 × 64.
///
/// The atlases are listed in "pictures/pictures.csv": the path (`name`), the file beside the list that holds it
/// (`page`), its place there in pixels from the upper-left corner (`x,y,w,h`), its size in design units
/// (`width,height`), what a nine-slice keeps at its edges, in design units too (`left,top,right,bottom`), and the
/// `hold` of a ground. What is called "missing" there, or "missing/1" and so on, stands in for what nobody painted.
Picture find_picture(const std::string& path);
bool has_picture(std::string_view path);

/// Loads in the background what will be needed soon.
void preload_picture(const std::string& path);
/// The same for what the next frame shows and isn't there any more, since it was hidden for a while.
void preload_shown_pictures();
/// Whether all that has been asked for can be drawn at once. Whoever shows a new screen waits for it rather than let
/// the game stand still; each frame one more is handed to the graphics chip.
bool pictures_ready();
/// Drops the textures that nobody holds any more, at the end of the frame.
void drop_unused_pictures();
size_t picture_memory();  // in bytes
/// A package has brought other pictures: those found from now on come from the new index.
void reload_pictures();

/// For the frame loop.
void end_picture_frame();
bool is_glyph_texture(const Texture& texture);

/// The pixels of a picture, four bytes each from its upper-left corner, for maps that code reads by colour.
struct Pixels {
    int w = 0, h = 0;
    std::string rgba;
    Color at(int x, int y) const;
};
Pixels read_pixels(std::string_view path);  // 0 × 0 where there is none
