#include "engine/picture_sheet.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "engine/picture_file.h"

namespace {

constexpr int kEdge = 2;  // pixels repeated around a picture, so that neighbours never shine through

/// Starts to unpack the file, unless somebody else waits for it already.
std::shared_ptr<UnpackedFile> unpack(PictureFile& file) {
    auto unpacked = file.unpacked.lock();
    if (!unpacked) file.unpacked = unpacked = std::make_shared<UnpackedFile>(file.path);
    return unpacked;
}

/// A box of a picture with its edges repeated around it, up to the given size. What lies outside the picture is empty.
Pixels cut(const Pixels& whole, const Rect& box, int width, int height) {
    Pixels cell{width, height, std::string(static_cast<size_t>(width) * static_cast<size_t>(height) * 4, '\0')};
    const int left = static_cast<int>(box.x), top = static_cast<int>(box.y);
    const int right = std::min(left + static_cast<int>(box.w), whole.w) - 1;
    const int low = std::min(top + static_cast<int>(box.h), whole.h) - 1;
    if (left > right || top > low) return cell;
    char* to = cell.rgba.data();
    for (int y = 0; y < height; ++y) {
        const char* line =
            whole.rgba.data() + static_cast<ptrdiff_t>(std::clamp(top + y - kEdge, top, low)) * whole.w * 4;
        for (int x = 0; x < width; ++x, to += 4) {
            std::memcpy(to, line + static_cast<ptrdiff_t>(std::clamp(left + x - kEdge, left, right)) * 4, 4);
        }
    }
    return cell;
}

}  // namespace

struct PictureSheet::Cell {
    Cell(std::shared_ptr<PictureSheet> sheet, std::shared_ptr<PictureFile> file, const Rect& source, const Room& room)
        : sheet(std::move(sheet)), file(std::move(file)), source(source), room(room) {
        this->sheet->mark(room, true);
        this->sheet->cells_.push_back(this);
    }
    ~Cell() {
        sheet->mark(room, false);
        std::erase(sheet->cells_, this);
    }
    Cell(const Cell&) = delete;
    Cell& operator=(const Cell&) = delete;

    void write();

    std::shared_ptr<PictureSheet> sheet;
    std::shared_ptr<PictureFile> file;
    Rect source;  // in the file
    Room room;
    std::shared_ptr<UnpackedFile> unpacked;  // until it's written
    bool written = false;
};

/// The smallest versions lie only roughly where they should; nobody sees pictures that small.
void PictureSheet::Cell::write() {
    const auto pixels = [](size_t steps) { return static_cast<int>(steps) * kStep; };
    int x = pixels(room.x), y = pixels(room.y), level = 0;
    for (const Pixels& part : with_smaller_ones(cut(unpacked->pixels(), source, pixels(room.w), pixels(room.h)))) {
        glTexSubImage2D(GL_TEXTURE_2D, level++, x, y, part.w, part.h, GL_RGBA, GL_UNSIGNED_BYTE, part.rgba.data());
        x /= 2;
        y /= 2;
    }
    written = true;
    unpacked = nullptr;
}

PictureSheet::PictureSheet() : Texture(Empty{kSide}) {}

std::optional<PictureSheet::Placed> PictureSheet::place(const std::shared_ptr<PictureFile>& file, const Rect& pixels) {
    const auto steps = [](float length) { return static_cast<size_t>(std::ceil((length + 2 * kEdge) / kStep)); };
    const auto room = find_room(steps(pixels.w), steps(pixels.h));
    if (!room) return std::nullopt;
    const auto cell = std::make_shared<Cell>(shared_from_this(), file, pixels, *room);
    if (current_context() != 0) cell->unpacked = unpack(*file);  // who asks for a picture will draw it soon
    complete_ = false;
    const auto place = [](size_t step) { return static_cast<float>(step * kStep + kEdge); };
    return Placed{{cell, this}, {place(room->x), place(room->y), pixels.w, pixels.h}};
}

std::optional<PictureSheet::Room> PictureSheet::find_room(size_t w, size_t h) {
    if (w >= refused_.w && h >= refused_.h) return std::nullopt;
    for (size_t y = 0; y + h <= kSteps; ++y) {
        std::bitset<kSteps> taken = taken_[y];
        for (size_t i = 1; i < h && !taken.all(); ++i) taken |= taken_[y + i];
        if (taken.all()) continue;
        std::bitset<kSteps> starts = ~taken;  // of so many free steps in a row
        for (size_t row = 1, more; row < w && starts.any(); row += more) {
            more = std::min(row, w - row);
            starts &= starts >> more;
        }
        for (size_t x = 0; starts.any() && x + w <= kSteps; ++x) {
            if (starts[x]) return Room{x, y, w, h};
        }
    }
    if (w * h < refused_.w * refused_.h) refused_ = {0, 0, w, h};
    return std::nullopt;
}

void PictureSheet::mark(const Room& room, bool taken) {
    if (!taken) refused_ = kNone;
    for (size_t y = room.y; y < room.y + room.h; ++y) {
        for (size_t x = room.x; x < room.x + room.w; ++x) taken_[y][x] = taken;
    }
}

void PictureSheet::forget() {
    for (Cell* cell : cells_) cell->written = false;
    complete_ = false;
}

void PictureSheet::preload() {
    if (!on_chip()) forget();
    for (Cell* cell : cells_) {
        if (!cell->written && !cell->unpacked) cell->unpacked = unpack(*cell->file);
    }
}

bool PictureSheet::decoding() {
    return std::ranges::any_of(cells_, [](Cell* cell) { return cell->unpacked && !cell->unpacked->ready(); });
}

bool PictureSheet::waits() const {
    return !complete_ && std::ranges::any_of(cells_, [](Cell* cell) { return cell->unpacked != nullptr; });
}

void PictureSheet::complete(bool anew) {
    if (anew) forget();
    if (std::exchange(complete_, true)) return;
    preload();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (Cell* cell : cells_) {
        if (!cell->written) cell->write();
    }
    changed();
}
