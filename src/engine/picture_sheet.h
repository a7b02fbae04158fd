#pragma once

#include <array>
#include <bitset>
#include <optional>

#include "engine/texture.h"

class UnpackedFile;

/// A file with many small pictures, of which a screen shows a few, or with a large one.
struct PictureFile {
    std::filesystem::path path;
    std::weak_ptr<UnpackedFile> unpacked;  // while somebody waits for small ones
    std::weak_ptr<Texture> whole;          // for large ones
};

/// The small pictures that are in use, side by side on one texture: a screen is drawn in few batches, and only what it
/// shows takes memory.
class PictureSheet : public Texture, public std::enable_shared_from_this<PictureSheet> {
public:
    PictureSheet();

    static constexpr float kLargest = 240;  // of a picture's sides; larger ones have textures of their own

    struct Placed {
        std::shared_ptr<Texture> texture;  // this sheet; the room is free again when nobody holds the pointer any more
        Rect pixels;
    };
    /// Makes room for a piece of a file; none where it doesn't fit.
    std::optional<Placed> place(const std::shared_ptr<PictureFile>& file, const Rect& pixels);

    void preload() override;
    bool decoding() override;
    bool waits() const override;

private:
    static constexpr int kSide = 1024;
    /// Cells begin and end at such pixels, so that smaller versions don't mix neighbours.
    static constexpr int kStep = 8;
    static constexpr size_t kSteps = kSide / kStep;

    struct Cell;
    struct Room {
        size_t x, y, w, h;  // in steps
    };

    void complete(bool anew) override;
    void forget();  // the chip has lost it all
    std::optional<Room> find_room(size_t w, size_t h);
    void mark(const Room& room, bool taken);

    std::array<std::bitset<kSteps>, kSteps> taken_;  // row by row
    static constexpr Room kNone{0, 0, kSteps + 1, kSteps + 1};
    Room refused_ = kNone;  // as large found no place since something went: no need to look again
    std::vector<Cell*> cells_;
    bool complete_ = true;  // all cells are written
};
