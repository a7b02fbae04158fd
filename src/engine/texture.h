#pragma once

#include <filesystem>
#include <future>
#include <vector>

#include "engine/picture.h"

/// A picture file, or something that code has painted, as the graphics chip holds it.
///
/// A file is decoded beside the main thread and handed over when it is first drawn. Its pixels go then; should the
/// window be made anew, they are read again.
class Texture {
public:
    explicit Texture(std::filesystem::path file);
    explicit Texture(Pixels painted);  // straight alpha
    /// A sheet of glyphs: one byte a pixel, written piece by piece.
    Texture(int w, int h);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    void preload();                                              // begins to decode
    bool decoding();                                             // and isn't done
    bool waits() const { return id_ == 0 && !levels_.empty(); }  // for the graphics chip
    void bind(int unit);
    Size size();  // in pixels; waits for the decoding
    bool glyphs() const { return glyphs_; }
    void write(int x, int y, int w, int h, const uint8_t* coverage);
    size_t memory() const { return memory_; }

private:
    void decoded();  // waits for it
    void upload();
    void measure();
    void count(size_t bytes);

    std::filesystem::path file_;
    std::future<std::vector<Pixels>> decoding_;
    std::vector<Pixels> levels_;  // each half as large as the one before
    int w_ = 0, h_ = 0;
    bool glyphs_ = false;
    unsigned id_ = 0;
    int context_ = 0;  // in which it lives
    size_t memory_ = 0;
};

/// The pixels of a PNG, with straight alpha; 0 × 0 and one log line where it holds no picture.
Pixels decode_picture(const std::filesystem::path& file);
bool write_png(const std::filesystem::path& file, const Pixels& pixels);

/// Counts the windows' graphics contexts, since what belonged to an old one is gone; 0 while there is none.
int current_context();
void begin_context();
void end_context();
