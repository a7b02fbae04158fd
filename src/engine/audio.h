#pragma once

#include <memory>
#include <string>

/// Everything that is heard. Files are found like all resources, "gamesfx/click.mp3" say.
///
/// A sound that isn't there costs one log line, once, and a device without loudspeaker nothing at all: whoever plays
/// gets an id in any case, of something that has ended already. One that is heard for the first time begins a few frames
/// later, since it is unpacked beside the main thread.
class Audio {
public:
    enum class State { Playing, Paused, Ended };

    Audio();
    ~Audio();

    /// Returns an id above 0. Volumes go from 0 to 1. What loops is music and is read while it plays. The same sound
    /// twice at one moment is played once, and both have its id.
    int play(const std::string& file, bool loop = false, double volume = 1);
    void stop(int id);
    void pause(int id);
    void resume(int id);
    void set_volume(int id, double volume);
    State state(int id) const;

    /// Begins what has been unpacked meanwhile. The stage does it once a frame.
    void end_frame();

    /// The one background music. Starting the file that plays already lets it go on; another one takes its place.
    struct Music {
        int id = 0;  // 0: none yet
        std::string file;
    };
    const Music& play_music(const std::string& file, double volume = 1);
    const Music& music() const { return music_; }

private:
    struct Inside;
    std::unique_ptr<Inside> inside_;
    Music music_;
};

Audio& audio();
