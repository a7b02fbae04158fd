#pragma once

#include <map>

#include "engine/node.h"
#include "engine/rig.h"

/// A moving picture on the screen: glows, chests, fighters. Its place is the middle that its parts hang around.
///
/// Nobody waits for art. What an animation doesn't bring of the cues "next1", "next2" and "next" is told at once, each
/// once, and where the animation itself is missing, its end too: a screen that opens its reward at a cue opens it
/// anyway. "At once" is the next tick, so handlers may be set after the start. An animation that repeats tells only the
/// cues that it has.
///
/// Handlers may replace themselves, start another animation or remove the node.
class Skeleton : public Node {
public:
    /// `name` tells the parts whose pictures they wear. Without a rig nothing is seen.
    explicit Skeleton(std::shared_ptr<const Rig> rig = {}, const std::string& name = {});

    /// Starts an animation in place of the track's other one, and of those queued. Higher tracks move what lower ones
    /// have moved.
    void setAnimation(int track, const std::string& name, bool loop);
    /// Goes on with this one when the track's last has ended; after one that repeats, at the end of its round.
    void addAnimation(int track, const std::string& name, bool loop);

    void pause() { paused_ = true; }
    void resume() { paused_ = false; }
    void set_speed(float speed) { speed_ = speed; }
    bool has_animation(std::string_view name) const { return rig_ && rig_->find(name); }
    double duration(std::string_view name) const;     // in seconds; 0 where there is none
    const std::string& playing(int track = 0) const;  // its name; "" when it has ended

    /// A new handler replaces the old one; none takes it away. The end is told once a round.
    void on_complete(std::function<void(const std::string& animation)> handler) { on_complete_ = std::move(handler); }
    void on_cue(std::function<void(const std::string& cue)> handler) { on_cue_ = std::move(handler); }
    /// Removes the node a moment after the next end.
    void remove_at_end() { removes_ = true; }

    void tick(double dt) override;
    void draw(Canvas& canvas) override;

private:
    struct Play {
        std::string name;
        const Rig::Animation* animation = nullptr;
        bool loop = false;
    };
    struct Track {
        Play play;
        std::vector<Play> queue;
        double time = 0;
        int run = 0;  // a handler that starts another one ends this one
        bool started = false, ended = false;
    };
    struct Pose {  // of one part
        Vec2 at, scale;
        float turn, opacity;
        Color colour;
        int picture;
        Affine place;  // all of it, in the skeleton's space

        void move(const Rig::Move& move, float time);
    };

    Play find(const std::string& name, bool loop) const;
    void start(int number, Play play);
    bool go_on(int number, int run, double dt);
    bool tell(int number, int run, const std::function<void(const std::string&)>& handler, std::string text);
    std::vector<Pose> poses() const;

    std::shared_ptr<const Rig> rig_;
    std::vector<Picture> pictures_;
    std::vector<ParticleCloud> clouds_;  // one a part
    std::map<int, Track> tracks_;
    int runs_ = 0;
    float speed_ = 1;
    bool paused_ = false, removes_ = false;
    std::function<void(const std::string&)> on_complete_, on_cue_;
};

/// The moving picture that the game knows by this path, or none and one log line: decoration is left out then.
Owned<Skeleton> NtfCreateAtlasOf(const std::string& path);
/// Never none, for what somebody waits for: without a picture it tells its cues and its end at once.
Owned<Skeleton> make_skeleton(const std::string& path);
