#pragma once

#include <filesystem>
#include <future>
#include <vector>

#include "engine/picture.h"

/// The pixels of a PNG, with straight alpha; 0 × 0 and one log line where it holds no picture.
Pixels decode_picture(const std::filesystem::path& file);
/// Whether nothing shines through it anywhere, as far as the file's head tells.
bool is_opaque_picture(const std::filesystem::path& file);
bool write_png(const std::filesystem::path& file, const Pixels& pixels);

/// `read_pixels` beside the main thread: a large map takes longer than a frame.
std::future<Pixels> read_pixels_aside(std::string_view path);

/// The same as the graphics chip wants it: colours multiplied with their alpha.
Pixels multiplied(Pixels pixels);
/// A picture, and again and again half as large, for those who draw it small.
std::vector<Pixels> with_smaller_ones(Pixels pixels);

/// The multiplied pixels of a file, unpacked beside the main thread.
class UnpackedFile {
public:
    explicit UnpackedFile(std::filesystem::path file);
    bool ready() const;
    const Pixels& pixels();  // waits for them

private:
    std::future<Pixels> coming_;
    Pixels pixels_;
};
