#pragma once

#include <filesystem>
#include <future>
#include <optional>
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
    bool opaque();                                 // nothing shines through it anywhere, as its file says
    uint64_t version() const { return version_; }  // no two textures share one, nor does one before and after a change
    void write(int x, int y, int w, int h, const uint8_t* coverage);

    /// Gives the graphics chip's memory back, until it is drawn again.
    void release();
    int64_t last_frame() const { return last_frame_; }  // that wanted it
    void want();                                        // as if it were drawn, without a graphics chip

protected:
    /// A square for pictures that `complete` brings.
    struct Empty {
        int side;
    };
    explicit Texture(Empty room);
    /// It is bound and will be drawn from; `anew` when whatever it had is gone.
    virtual void complete(bool anew) { (void)anew; }
    void changed() { version_ = next_version(); }
    bool on_chip() const { return id_ != 0 && context_ == current_context(); }

private:
    static uint64_t next_version();
    void decoded();  // waits for it
    void upload();
    void measure();
    void count(size_t bytes);

    std::filesystem::path file_;
    std::future<std::vector<Pixels>> decoding_;
    std::optional<bool> opaque_;
    std::vector<Pixels> levels_;  // each half as large as the one before
    int w_ = 0, h_ = 0;
    bool glyphs_ = false;
    unsigned id_ = 0;
    int context_ = 0;  // in which it lives
    size_t memory_ = 0;
    int64_t last_frame_ = 0;
    uint64_t version_ = next_version();
};
