#include "engine/audio.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <map>
#include <vector>

#include "base/files.h"
#include "base/log.h"
#include "base/owner.h"

namespace {

constexpr int kChannels = 32;
constexpr size_t kMostMemory = 32 << 20;  // of decoded sounds that are kept for the next time

struct FreeSound {
    void operator()(Mix_Chunk* sound) const { Mix_FreeChunk(sound); }
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
using Sound = std::unique_ptr<Mix_Chunk, FreeSound>;
using Stream = std::unique_ptr<Mix_Music, FreeSound>;

int loudness(double volume) { return static_cast<int>(std::clamp(volume, 0.0, 1.0) * MIX_MAX_VOLUME); }

}  // namespace

struct Audio::Inside {
    Inside() {
        works = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
        if (works) {
            Mix_AllocateChannels(kChannels);
            players.resize(kChannels);
        } else {
            log_line("Audio", {{"Reason", SDL_GetError()}}, "noDevice");
        }
    }
    ~Inside() {
        if (!works) return;
        Mix_HaltMusic();
        Mix_HaltChannel(-1);
        stream = nullptr;
        sounds.clear();
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    /// The path, or "" for a sound that isn't there, which is told of once.
    std::string path_of(const std::string& file) {
        auto path = resource_files().find(file);
        if (!path) path = resource_files().find(file.substr(0, file.rfind('.')) + ".ogg");  // names say ".mp3"
        if (!path) complain(file, "noFile");
        return path ? path->string() : "";
    }
    void complain(const std::string& file, const char* reason) {
        if (std::ranges::find(missing, file) != missing.end()) return;
        missing.push_back(file);
        log_line("Audio", {{"File", file}}, reason);
    }

    Mix_Chunk* sound(const std::string& file) {
        if (const auto known = sounds.find(file); known != sounds.end()) return known->second.get();
        const std::string path = path_of(file);
        if (path.empty()) return nullptr;
        Sound sound(Mix_LoadWAV(path.c_str()));
        if (!sound) {
            complain(file, "noSound");
            return nullptr;
        }
        make_room(sound->alen);
        return (sounds[file] = std::move(sound)).get();
    }

    void make_room(size_t more) {
        memory += more;
        if (memory <= kMostMemory) return;
        std::erase_if(sounds, [this](const auto& entry) {
            for (int channel = 0; channel < kChannels; ++channel) {
                if (Mix_Playing(channel) && Mix_GetChunk(channel) == entry.second.get()) return false;
            }
            memory -= entry.second->alen;
            return true;
        });
    }

    bool start_stream(int id, const std::string& file, double volume) {
        const std::string path = path_of(file);
        if (path.empty()) return false;
        stream = Stream(Mix_LoadMUS(path.c_str()));
        if (!stream) complain(file, "noSound");
        if (!stream || Mix_PlayMusic(stream.get(), -1) != 0) return false;
        Mix_VolumeMusic(loudness(volume));
        streamed = id;
        return true;
    }

    /// The channel that plays this id, or none.
    int channel(int id) const {
        const auto player = std::ranges::find(players, id);
        const int number = static_cast<int>(player - players.begin());
        return player != players.end() && Mix_Playing(number) ? number : -1;
    }
    bool streams(int id) const { return works && id == streamed && Mix_PlayingMusic(); }

    bool works = false;
    int last_id = 0;
    std::vector<int> players;  // the id that each channel plays
    int streamed = -1;
    Stream stream;
    std::map<std::string, Sound> sounds;
    size_t memory = 0;
    std::vector<std::string> missing;
};

Audio::Audio() : inside_(std::make_unique<Inside>()) {}
Audio::~Audio() = default;
Audio& audio() { return app().get<Audio>(); }

int Audio::play(const std::string& file, bool loop, double volume) {
    const int id = ++inside_->last_id;
    if (!inside_->works) return id;
    if (loop && !Mix_PlayingMusic()) {
        inside_->start_stream(id, file, volume);
        return id;
    }
    Mix_Chunk* const sound = inside_->sound(file);
    const int channel = sound ? Mix_PlayChannel(-1, sound, loop ? -1 : 0) : -1;
    if (channel < 0) return id;
    Mix_Volume(channel, loudness(volume));
    inside_->players[static_cast<size_t>(channel)] = id;
    return id;
}

void Audio::stop(int id) {
    if (inside_->streams(id)) Mix_HaltMusic();
    if (const int channel = inside_->channel(id); channel >= 0) Mix_HaltChannel(channel);
}

void Audio::pause(int id) {
    if (inside_->streams(id)) Mix_PauseMusic();
    if (const int channel = inside_->channel(id); channel >= 0) Mix_Pause(channel);
}

void Audio::resume(int id) {
    if (inside_->streams(id)) Mix_ResumeMusic();
    if (const int channel = inside_->channel(id); channel >= 0) Mix_Resume(channel);
}

void Audio::set_volume(int id, double volume) {
    if (inside_->streams(id)) Mix_VolumeMusic(loudness(volume));
    if (const int channel = inside_->channel(id); channel >= 0) Mix_Volume(channel, loudness(volume));
}

Audio::State Audio::state(int id) const {
    if (inside_->streams(id)) return Mix_PausedMusic() ? State::Paused : State::Playing;
    const int channel = inside_->channel(id);
    if (channel < 0) return State::Ended;
    return Mix_Paused(channel) ? State::Paused : State::Playing;
}

const Audio::Music& Audio::play_music(const std::string& file, double volume) {
    if (file == music_.file && state(music_.id) != State::Ended) return music_;
    stop(music_.id);
    return music_ = {play(file, true, volume), file};
}
