#include "app/sounds.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "base/log.h"
#include "base/owner.h"
#include "device/settings.h"
#include "engine/audio.h"
#include "tables/sfx.h"

namespace {

struct Played {
    int32_t music = 0, music_before = 0;  // by their ids; 0: none yet
    int voice = 0;                        // what the loudspeaker calls it
    bool silent = false;                  // since a button began its work
};

Played& played() { return session().get<Played>(); }

std::string file_of(const std::string& name) { return "gamesfx/" + name + ".mp3"; }

const QvSfxCsv* find_sound(const char* asked_by, int32_t id) {
    const QvSfxCsv* sound = get_sfx_data(id);
    if (!sound) log_line(asked_by, {{"lostSfxID", id}});
    return sound;
}

int play_once(const QvSfxCsv& sound) {
    played().silent = false;
    const double volume = sound.mVolume * get_sound_vol();
    const int id = audio().play(file_of(sound.mSfx1), false, volume);
    if (!sound.mSfx2.empty()) audio().play(file_of(sound.mSfx2), false, volume);
    return id;
}

void start_music(const std::string& file, double volume) {
    if (file == audio().music().file) return;
    audio().play_music(file, volume);
    if (!is_music_on()) audio().pause(audio().music().id);
}

int32_t button_sound(std::string_view name) {
    std::string word;
    for (const char letter : name) {
        if (letter != '_') word += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    }
    for (const std::string_view kind : {"button", "btn"}) {
        if (const size_t at = word.find(kind); at != std::string::npos) word.erase(at, kind.size());
    }
    const auto is_one_of = [&word](std::initializer_list<std::string_view> words) {
        return std::ranges::find(words, word) != words.end();
    };
    const bool leads_out = is_one_of({"back", "close", "cancel", "no", "leave"});
    return leads_out ? 2030008 : is_one_of({"ok", "sure", "agree"}) ? 2012008 : 2010002;
}

}  // namespace

void play_sfx_audio(int32_t id) {
    const QvSfxCsv* sound = id > 0 ? find_sound("play_sfx_audio()", id) : nullptr;
    if (!sound) return;
    if (!sound->mbLoop) {
        if (is_sound_on()) play_once(*sound);
    } else if (!sound->mSfx1.empty()) {
        Played& now = played();
        if (id != now.music) now.music_before = std::exchange(now.music, id);
        start_music(file_of(sound->mSfx1), sound->mVolume * get_music_vol());
    }
}

void answer_button(const ButtonClick& click) {
    if (!click.done) {
        played().silent = true;
    } else if (played().silent && click.sound != "none") {
        play_sfx_audio(button_sound(click.sound));
    }
}

int32_t playing_music() { return played().music; }

void play_pre_music() { play_sfx_audio(played().music_before); }

bool sfx_stop_before_play(int32_t id, bool stop) {
    if (!is_sound_on() || id < 1) return false;
    if (!stop && audio().state(played().voice) != Audio::State::Ended) return false;
    stop_sfx_sound();
    if (const QvSfxCsv* sound = find_sound("sfx_stop_before_play()", id)) played().voice = play_once(*sound);
    return true;
}

void stop_sfx_sound() { audio().stop(std::exchange(played().voice, 0)); }

void play_sfx_music(const std::string& file) { start_music(file, get_music_vol()); }

void play_sfx_sound(const std::string& file) {
    played().silent = false;
    if (is_sound_on()) audio().play(file, false, get_sound_vol());
}

double get_music_vol() { return LCGetUserCfgDouble("VolMusic", 1, ""); }
double get_sound_vol() { return LCGetUserCfgDouble("VolSound", 1, ""); }

void update_music_vol(double volume) {
    LCSetUserCfgDouble("VolMusic", volume, "");
    audio().set_volume(audio().music().id, volume);
}
void update_sound_vol(double volume) { LCSetUserCfgDouble("VolSound", volume, ""); }

bool is_music_on() { return LCGetUserCfgBool("openMusic", true, ""); }
bool is_sound_on() { return LCGetUserCfgBool("openSound", true, ""); }

void PauseAudioEngine() { audio().pause(audio().music().id); }
void ResumeAudioEngine() {
    if (is_music_on()) audio().resume(audio().music().id);
}
