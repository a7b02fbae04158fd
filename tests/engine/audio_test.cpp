#include "engine/audio.h"

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <thread>

#include "base/files.h"
#include "base/log.h"

namespace {

/// A sound file of some silence.
std::string silence(uint32_t seconds) {
    const uint32_t rate = 8000, length = rate * seconds;
    const auto number = [](uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> 8 * i);
        return text;
    };
    return "RIFF" + number(36 + length, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(rate, 4) + number(rate, 4) + number(1, 2) + number(8, 2) + "data" + number(length, 4) +
           std::string(length, '\x80');
}

/// Sounds are unpacked beside the main thread.
void pass_frames(Audio& audio, int most, const std::function<bool()>& done) {
    for (; most > 0 && !done(); --most) {
        audio.end_frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

}  // namespace

TEST(Audio, PlaysPausesAndEnds) {
    const auto folder = std::filesystem::path(testing::TempDir()) / "audio_test";
    write_file(folder / "long.wav", silence(60));
    write_file(folder / "other.wav", silence(60));
    write_file(folder / "broken.wav", "no sound");
    resource_files().add_folder(folder);

    Audio audio;
    const LogCapture log;
    const int music = audio.play_music("long.wav").id, sound = audio.play("other.wav");
    EXPECT_GT(music, 0);
    EXPECT_NE(music, sound);
    audio.pause(music);
    EXPECT_EQ(audio.state(music), Audio::State::Paused);
    audio.pause(sound);  // before it is unpacked
    pass_frames(audio, 100, [] { return false; });
    EXPECT_EQ(audio.state(sound), Audio::State::Paused);
    audio.resume(sound);
    EXPECT_EQ(audio.state(sound), Audio::State::Playing);
    EXPECT_EQ(audio.play_music("long.wav").id, music);  // goes on
    const int next = audio.play_music("other.wav").id;
    EXPECT_EQ(audio.state(music), Audio::State::Ended);
    EXPECT_EQ(audio.state(next), Audio::State::Playing);
    EXPECT_EQ(audio.play("long.wav"), audio.play("long.wav"));  // at one moment: one sound
    audio.stop(sound);
    EXPECT_EQ(audio.state(sound), Audio::State::Ended);
    EXPECT_EQ(audio.state(0), Audio::State::Ended);
    EXPECT_EQ(log.lines(), 0);

    for (const char* file : {"broken.wav", "missing.wav", "../long.wav"}) {
        for (const bool loop : {false, true, false}) {
            const int id = audio.play(file, loop);
            pass_frames(audio, 5000, [&] { return audio.state(id) == Audio::State::Ended; });
            EXPECT_EQ(audio.state(id), Audio::State::Ended) << file;
        }
    }
    EXPECT_EQ(log.lines(), 3);
    resource_files().remove_folder(folder);
}
