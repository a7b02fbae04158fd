#pragma once

#include <atomic>
#include <filesystem>
#include <future>
#include <vector>

#include "engine/picture.h"

/// Counts the windows' graphics contexts, since what belonged to an old one is gone; 0 while there is none.
int current_context();
void begin_context();
void end_context();

/// Counts the frames, so that pictures know how long nobody has drawn them.
int64_t current_frame();
void next_frame();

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
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    virtual void preload();                                              // begins to decode what isn't there
    virtual bool decoding();                                             // and isn't done
    virtual bool waits() const { return id_ == 0 && !levels_.empty(); }  // for the graphics chip
    void bind(int unit);
    Size size();  // in pixels; waits for the decoding
    bool glyphs() const { return glyphs_; }
    bool opaque() const { return *opaque_; }  // nothing shines through it anywhere; false until it is decoded
    void write(int x, int y, int w, int h, const uint8_t* coverage);

    /// Gives the graphics chip's memory back, until it is drawn again.
    void release();
    int64_t last_frame() const { return last_frame_; }  // that it was drawn in

protected:
    /// A square for pictures that `complete` brings.
    struct Empty {
        int side;
    };
    explicit Texture(Empty room);
    /// It is bound and will be drawn from; `anew` when whatever it had is gone.
    virtual void complete(bool anew) { (void)anew; }
    bool on_chip() const { return id_ != 0 && context_ == current_context(); }

private:
    void decoded();  // waits for it
    void upload();
    void measure();
    void count(size_t bytes);

    std::filesystem::path file_;
    std::future<std::vector<Pixels>> decoding_;
    std::shared_ptr<std::atomic<bool>> opaque_ = std::make_shared<std::atomic<bool>>(false);
    std::vector<Pixels> levels_;  // each half as large as the one before
    int w_ = 0, h_ = 0;
    bool glyphs_ = false;
    unsigned id_ = 0;
    int context_ = 0;  // in which it lives
    size_t memory_ = 0;
    int64_t last_frame_ = 0;
};
