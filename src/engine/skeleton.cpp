#include "engine/skeleton.h"

#include <array>
#include <cmath>
#include <numbers>

#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/canvas.h"
#include "engine/cover.h"

namespace {

constexpr std::array<std::string_view, 3> kAwaitedCues = {"next1", "next2", "next"};
constexpr double kShortest = 0.001;  // what is shorter doesn't repeat

/// What the keys say at a time: the two around it, and how far the way from one to the other is gone.
struct Moment {
    const Rig::Key& from;
    const Rig::Key& to;
    float part;

    Vec2 value() const { return from.value + (to.value - from.value) * part; }
    Color colour() const {
        const auto mix = [this](uint8_t a, uint8_t b) {
            return static_cast<uint8_t>(
                std::clamp(static_cast<float>(a) + static_cast<float>(b - a) * part, 0.f, 255.f));
        };
        return {mix(from.colour.r, to.colour.r), mix(from.colour.g, to.colour.g), mix(from.colour.b, to.colour.b), 255};
    }
};

Moment moment_of(const std::vector<Rig::Key>& keys, float time) {
    const auto next = std::ranges::upper_bound(keys, time, {}, &Rig::Key::time);
    if (next == keys.begin()) return {keys.front(), keys.front(), 0};
    if (next == keys.end()) return {keys.back(), keys.back(), 0};
    const Rig::Key& from = next[-1];
    return {from, *next, static_cast<float>(next->ease((time - from.time) / (next->time - from.time)))};
}

/// Cues that somebody may wait for and the animation doesn't bring.
std::vector<std::string> missing_cues(const Rig::Animation* animation) {
    std::vector<std::string> missing;
    for (const std::string_view cue : kAwaitedCues) {
        const bool comes =
            animation && std::ranges::find(animation->cues, cue, &Rig::Cue::name) != animation->cues.end();
        if (!comes) missing.emplace_back(cue);
    }
    return missing;
}

/// Those on the way from one time to another; one at the very start belongs to the first step.
std::vector<std::string> cues_between(const Rig::Animation& animation, double from, double to) {
    std::vector<std::string> cues;
    for (const Rig::Cue& cue : animation.cues) {
        const bool passed = cue.time > from || (from == 0 && cue.time == 0);
        if (passed && cue.time <= to) cues.push_back(cue.name);
    }
    return cues;
}

bool is_light(const Rig& rig) {
    return std::ranges::all_of(rig.parts,
                               [](const Rig::Part& part) { return part.particles ? part.particles->glow : part.glow; });
}

/// How far decoration has to go that shines and then pauses, as its cue "rest" says: all of it begins its rounds by the
/// same clock. Else a list of precious things would never rest as a whole, and the screen would be drawn all the time.
double way_in_step(const Rig::Animation& animation, double time, double speed) {
    const double round = std::fmod(game_clock().steady(), animation.length) * speed;
    const double way = std::min(round, animation.length - kShortest) - time;
    return way < -kShortest ? way + animation.length : std::max(way, 0.0);
}

/// A screen has dozens of skeletons and poses them 60 times a second, one after the other, in the same memory.
template <class T>
std::vector<T>& spare_memory() {
    static std::vector<T> spare;
    return spare;
}
template <class T>
void give_back(std::vector<T> used) {
    used.clear();
    spare_memory<T>() = std::move(used);
}

Affine placed(Vec2 at, float turn, Vec2 scale) {
    const float angle = -turn * std::numbers::pi_v<float> / 180;
    const float cos = std::cos(angle), sin = std::sin(angle);
    return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, at.x, at.y};
}

}  // namespace

Skeleton::Skeleton(std::shared_ptr<const Rig> rig, const std::string& name) : rig_(std::move(rig)) {
    if (!rig_) return;
    const std::string last = name.substr(name.find_last_of('/') + 1);
    for (const std::string& picture : rig_->pictures) {
        pictures_.push_back(find_picture(replace_all(picture, "{name}", last)));
    }
    clouds_.resize(rig_->parts.size());
}

// Playing ------------------------------------------------------------------------------------------------------------

Skeleton::Play Skeleton::find(const std::string& name, bool loop) const {
    const Rig::Animation* animation = rig_ ? rig_->find(name) : nullptr;
    if (rig_ && !animation) log_line("Skeleton", {{"Animation", name}}, "notThere");
    return {name, animation, loop};
}

void Skeleton::start(int number, Play play) {
    Track& track = tracks_[number];
    track.play = std::move(play);
    track.time = 0;
    track.run = ++runs_;
    track.started = track.ended = false;
}

void Skeleton::setAnimation(int track, const std::string& name, bool loop) {
    tracks_[track].queue.clear();
    start(track, find(name, loop));
}

void Skeleton::addAnimation(int track, const std::string& name, bool loop) {
    const auto found = tracks_.find(track);
    if (found == tracks_.end() || found->second.ended) return setAnimation(track, name, loop);
    found->second.queue.push_back(find(name, loop));
}

double Skeleton::duration(std::string_view name) const {
    const Rig::Animation* animation = rig_ ? rig_->find(name) : nullptr;
    return animation ? animation->length : 0;
}

const std::string& Skeleton::playing(int track) const {
    static const std::string none;
    const auto found = tracks_.find(track);
    return found == tracks_.end() || found->second.ended ? none : found->second.play.name;
}

void Skeleton::tick(double dt) {
    if (paused_ || speed_ <= 0 || std::ranges::find(covered_lights, this) != covered_lights.end()) return;
    static std::vector<std::pair<int, int>> runs;  // kept for its memory
    runs.clear();
    for (const auto& [number, track] : tracks_) runs.emplace_back(number, track.run);
    for (const auto& [number, run] : runs) go_on(number, run, dt * speed_);

    if (!rig_) return;
    const bool any = std::ranges::any_of(rig_->parts, [](const Rig::Part& part) { return part.particles.has_value(); });
    if (!any) return;
    std::vector<Pose> now = poses();
    for (size_t i = 0; i < now.size(); ++i) {
        const auto& particles = rig_->parts[i].particles;
        if (particles) clouds_[i].go_on(*particles, static_cast<float>(dt), now[i].place, now[i].opacity);
    }
    give_back(std::move(now));
}

/// Calls a handler that may do anything. Returns whether the run goes on after it.
bool Skeleton::tell(int number, int run, const std::function<void(const std::string&)>& handler, std::string text) {
    if (const auto kept = handler) kept(text);  // it may replace itself
    const auto found = tracks_.find(number);
    return running() && found != tracks_.end() && found->second.run == run;
}

bool Skeleton::go_on(int number, int run, double dt) {
    const auto found = tracks_.find(number);
    if (found == tracks_.end() || found->second.run != run || found->second.ended) return false;
    Track& track = found->second;  // stays where it is as long as the run goes on
    const Rig::Animation* const animation = track.play.animation;
    const auto tell_cues = [&](const std::vector<std::string>& cues) {
        return std::ranges::all_of(cues, [&](const std::string& cue) { return tell(number, run, on_cue_, cue); });
    };

    const bool repeats = track.play.loop && animation;
    if (!std::exchange(track.started, true) && !repeats && !tell_cues(missing_cues(animation))) return false;
    const double length = animation ? animation->length : 0;
    const bool pauses = repeats && length > kShortest &&
                        std::ranges::any_of(animation->cues, [](const Rig::Cue& cue) { return cue.name == "rest"; });
    if (pauses) dt = way_in_step(*animation, track.time, speed_);
    while (true) {
        const double before = track.time;
        track.time = std::min(before + dt, length);
        dt -= track.time - before;
        if (animation && !tell_cues(cues_between(*animation, before, track.time))) return false;
        if (track.time < length) return true;

        track.ended = !track.play.loop || length < kShortest || !track.queue.empty();
        if (removes_) after(0.02, [this] { remove(); });
        if (!tell(number, run, on_complete_, track.play.name)) return false;
        if (!track.queue.empty()) {
            Play next = std::move(track.queue.front());
            track.queue.erase(track.queue.begin());
            start(number, std::move(next));
            return dt <= 0 || go_on(number, track.run, dt);
        }
        if (track.ended) return true;
        track.time = 0;
        if (dt <= 0) return true;
    }
}

// Drawing ------------------------------------------------------------------------------------------------------------

std::vector<Skeleton::Pose> Skeleton::poses() const {
    std::vector<Pose> poses = std::exchange(spare_memory<Pose>(), {});
    for (const Rig::Part& part : rig_->parts) {
        poses.push_back({part.at, part.scale, part.turn, part.opacity, part.colour, part.picture, {}});
    }
    for (const auto& [number, track] : tracks_) {
        if (!track.play.animation) continue;
        for (const Rig::Move& move : track.play.animation->moves) {
            poses[move.part].move(move, static_cast<float>(track.time));
        }
    }
    for (size_t i = 0; i < poses.size(); ++i) {
        Pose& pose = poses[i];
        pose.place = placed(pose.at, pose.turn, pose.scale);
        if (rig_->parts[i].in < 0) continue;
        const Pose& outer = poses[static_cast<size_t>(rig_->parts[i].in)];
        pose.place = outer.place * pose.place;
        pose.opacity *= outer.opacity;
    }
    return poses;
}

void Skeleton::Pose::move(const Rig::Move& move, float time) {
    const Moment moment = moment_of(move.keys, time);
    const Vec2 value = moment.value();
    switch (move.channel) {
        case Rig::Channel::At: at = at + value; break;
        case Rig::Channel::Turn: turn += value.x; break;
        case Rig::Channel::Scale: scale = {scale.x * value.x, scale.y * value.y}; break;
        case Rig::Channel::Opacity: opacity = std::clamp(value.x, 0.f, 1.f); break;
        case Rig::Channel::Colour: colour = moment.colour(); break;
        case Rig::Channel::Picture: picture = static_cast<int>(moment.from.value.x); break;
    }
}

void Skeleton::draw(Canvas& canvas) {
    if (!rig_) return;
    const Vec2 middle = canvas.look.transform({0, 0});
    if (std::ranges::any_of(boards_ahead, [&](const BoardAhead& ahead) { return ahead.hides.contains(middle); }) &&
        !on_cue_ && !on_complete_ && is_light(*rig_) &&
        std::ranges::all_of(tracks_, [](const auto& track) { return track.second.play.loop; })) {
        covered_lights.push_back(this);
    }
    std::vector<Pose> now = poses();
    for (size_t i = 0; i < now.size(); ++i) {
        const Rig::Part& part = rig_->parts[i];
        const Pose& pose = now[i];
        if (pose.picture < 0) continue;
        const Picture& picture = pictures_[static_cast<size_t>(pose.picture)];
        if (part.particles) {
            clouds_[i].draw(*part.particles, picture, canvas);
            continue;
        }
        if (pose.opacity <= 0) continue;
        const Size size = part.size.w > 0 ? part.size : picture.size;
        const float left = -part.pivot.x * size.w, low = -part.pivot.y * size.h;
        const auto tinted = [](uint8_t one, uint8_t other) { return static_cast<uint8_t>(one * other / 255); };
        const Color tint{tinted(pose.colour.r, color().r), tinted(pose.colour.g, color().g),
                         tinted(pose.colour.b, color().b), static_cast<uint8_t>(pose.opacity * 255)};
        canvas.quad(picture,
                    {pose.place({left, low}), pose.place({left + size.w, low}), pose.place({left, low + size.h}),
                     pose.place({left + size.w, low + size.h})},
                    tint, part.glow);
    }
    give_back(std::move(now));
}

Owned<Skeleton> NtfCreateAtlasOf(const std::string& path) {
    const auto rig = find_rig(path);
    return rig ? make_node<Skeleton>(rig, path) : nullptr;
}

Owned<Skeleton> make_skeleton(const std::string& path) { return make_node<Skeleton>(find_rig(path), path); }
