#include "engine/audio.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

#include "base/files.h"
#include "base/log.h"
#include "base/owner.h"
#include "engine/aside.h"

namespace {

constexpr int kChannels = 32;
constexpr uint32_t kAtOnce = 50;          // ms; equal sounds within it are heard as one that is too loud
constexpr int kMusicRises = 500;          // ms
constexpr size_t kMostMemory = 32 << 20;  // of decoded sounds that are kept for the next time

struct FreeSound {
    void operator()(Mix_Chunk* sound) const { Mix_FreeChunk(sound); }
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
using Sound = std::unique_ptr<Mix_Chunk, FreeSound>;

/// What somebody wants to hear as soon as it is unpacked.
struct Wish {
    int id = 0;
    bool loop = false, paused = false;
    double volume = 1;
};

/// What is heard often has several takes, "hit.ogg", "hit~2.ogg" and so on, which take turns.
struct Takes {
    std::vector<Sound> all;
    std::future<std::vector<Sound>> coming;  // until they are unpacked
    std::optional<Wish> wish;
    size_t next = 0;
    int id = 0;  // of the last one that was played, and when
    uint32_t started = 0;
};
using Stream = std::unique_ptr<Mix_Music, FreeSound>;

/// Opening files changes lists that the whole mixer shares, and nothing there guards them.
std::mutex opening;

std::vector<Sound> unpack(const std::vector<std::string>& paths) {
    std::vector<Sound> sounds;
    for (const std::string& path : paths) {
        const std::lock_guard alone(opening);
        Sound sound(Mix_LoadWAV(path.c_str()));
        if (!sound) break;
        sounds.push_back(std::move(sound));
    }
    return sounds;
}

int loudness(double volume) { return static_cast<int>(std::clamp(volume, 0.0, 1.0) * MIX_MAX_VOLUME); }

/// Where many sounds meet, the sum is bent softly instead of cut off, which would crackle.
void bend(void*, Uint8* stream, int bytes) {
    constexpr float kStraight = 0.6f, kRest = 0.4f;
    auto* const samples = reinterpret_cast<float*>(stream);
    for (float& sample : std::span(samples, static_cast<size_t>(bytes) / sizeof(float))) {
        const float size = std::abs(sample);
        if (size > kStraight) sample = std::copysign(kStraight + kRest * std::tanh((size - kStraight) / kRest), sample);
    }
}

}  // namespace

struct Audio::Inside {
    Inside() {
        works = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, AUDIO_F32SYS, 2, 1024) == 0;
        if (works) {
            Mix_AllocateChannels(kChannels);
            Mix_SetPostMix(bend, nullptr);
            players.resize(kChannels);
        } else {
            log_line("Audio", {{"Reason", SDL_GetError()}}, "noDevice");
        }
    }
    ~Inside() {
        if (!works) return;
        for (const auto& [file, takes] : sounds) {
            if (takes.coming.valid()) takes.coming.wait();
        }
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

    /// None where there is no such sound.
    Takes* takes(const std::string& file) {
        if (const auto known = sounds.find(file); known != sounds.end()) return &known->second;
        std::vector<std::string> paths;
        for (std::string take = path_of(file); !take.empty(); take = next_take(file, paths.size() + 1)) {
            paths.push_back(take);
        }
        if (paths.empty()) return nullptr;
        Takes& takes = sounds[file];
        takes.coming = aside([paths = std::move(paths)] { return unpack(paths); });
        unpacking.push_back(file);
        return &takes;
    }
    /// False while the sound is still being unpacked.
    bool keep_unpacked(const std::string& file) {
        if (!is_there(sounds[file].coming)) return false;
        Takes takes = std::move(sounds[file]);
        takes.all = takes.coming.get();
        sounds.erase(file);
        if (takes.all.empty()) {
            complain(file, "noSound");
            return true;
        }
        for (const Sound& sound : takes.all) make_room(sound->alen);
        Takes& kept = sounds[file] = std::move(takes);
        if (const auto wish = std::exchange(kept.wish, {})) {
            begin(kept, *wish);
            if (const int number = channel(wish->id); wish->paused && number >= 0) Mix_Pause(number);
        }
        return true;
    }
    Wish* wish(int id) {
        const auto wanted = std::ranges::find_if(
            sounds, [&](const auto& entry) { return entry.second.wish && entry.second.wish->id == id; });
        return wanted == sounds.end() ? nullptr : &*wanted->second.wish;
    }
    void forget(int id) {
        for (auto& [file, takes] : sounds) {
            if (takes.wish && takes.wish->id == id) takes.wish.reset();
        }
    }
    void begin(Takes& takes, const Wish& wish) {
        const int number = Mix_PlayChannel(-1, takes.all[takes.next].get(), wish.loop ? -1 : 0);
        if (number < 0) return;
        takes.next = (takes.next + 1) % takes.all.size();
        takes.id = wish.id;
        takes.started = SDL_GetTicks();
        Mix_Volume(number, loudness(wish.volume));
        players[static_cast<size_t>(number)] = wish.id;
    }
    static std::string next_take(const std::string& file, size_t number) {
        const auto path =
            resource_files().find(file.substr(0, file.rfind('.')) + "~" + std::to_string(number) + ".ogg");
        return path ? path->string() : "";
    }

    void make_room(size_t more) {
        memory += more;
        if (memory <= kMostMemory) return;
        std::erase_if(sounds, [this](const auto& entry) {
            const auto& all = entry.second.all;
            if (entry.second.coming.valid()) return false;
            for (int channel = 0; channel < kChannels; ++channel) {
                const Mix_Chunk* const played = Mix_Playing(channel) ? Mix_GetChunk(channel) : nullptr;
                if (played && std::ranges::find(all, played, &Sound::get) != all.end()) return false;
            }
            for (const Sound& sound : all) memory -= sound->alen;
            return true;
        });
    }

    bool start_stream(int id, const std::string& file, double volume) {
        const std::string path = path_of(file);
        if (path.empty()) return false;
        {
            const std::lock_guard alone(opening);
            stream = Stream(Mix_LoadMUS(path.c_str()));
        }
        if (!stream) complain(file, "noSound");
        if (!stream || Mix_FadeInMusic(stream.get(), -1, kMusicRises) != 0) return false;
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
    std::map<std::string, Takes> sounds;
    std::vector<std::string> unpacking;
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
    Takes* const takes = inside_->takes(file);
    if (!takes) return id;
    if (takes->coming.valid()) {
        if (!takes->wish) takes->wish = {.id = id, .loop = loop, .volume = volume};
        return takes->wish->id;
    }
    if (!loop && SDL_GetTicks() - takes->started < kAtOnce && inside_->channel(takes->id) >= 0) return takes->id;
    inside_->begin(*takes, {.id = id, .loop = loop, .volume = volume});
    return id;
}

void Audio::end_frame() {
    std::erase_if(inside_->unpacking, [this](const std::string& file) { return inside_->keep_unpacked(file); });
}

void Audio::stop(int id) {
    if (inside_->streams(id)) Mix_HaltMusic();
    if (const int channel = inside_->channel(id); channel >= 0) Mix_HaltChannel(channel);
    inside_->forget(id);
}

void Audio::pause(int id) {
    if (inside_->streams(id)) Mix_PauseMusic();
    if (const int channel = inside_->channel(id); channel >= 0) Mix_Pause(channel);
    if (Wish* wish = inside_->wish(id)) wish->paused = true;
}

void Audio::resume(int id) {
    if (inside_->streams(id)) Mix_ResumeMusic();
    if (const int channel = inside_->channel(id); channel >= 0) Mix_Resume(channel);
    if (Wish* wish = inside_->wish(id)) wish->paused = false;
}

void Audio::set_volume(int id, double volume) {
    if (inside_->streams(id)) Mix_VolumeMusic(loudness(volume));
    if (const int channel = inside_->channel(id); channel >= 0) Mix_Volume(channel, loudness(volume));
    if (Wish* wish = inside_->wish(id)) wish->volume = volume;
}

Audio::State Audio::state(int id) const {
    if (inside_->streams(id)) return Mix_PausedMusic() ? State::Paused : State::Playing;
    if (const Wish* wish = inside_->wish(id)) return wish->paused ? State::Paused : State::Playing;
    const int channel = inside_->channel(id);
    if (channel < 0) return State::Ended;
    return Mix_Paused(channel) ? State::Paused : State::Playing;
}

const Audio::Music& Audio::play_music(const std::string& file, double volume) {
    if (file == music_.file && state(music_.id) != State::Ended) return music_;
    stop(music_.id);
    return music_ = {play(file, true, volume), file};
}
