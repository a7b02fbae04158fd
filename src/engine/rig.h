#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/particles.h"

/// What a moving picture consists of and how it moves: a text that a person writes, "animations/chest.json" say.
///
///     {
///       // A chest that jumps, and opens with a burst of light.
///       "parts": [
///         {"name": "light", "picture": "fx/light.png", "at": [0, 40], "opacity": 0, "glow": true},
///         {"name": "chest"},
///         {"name": "box", "in": "chest", "picture": "fx/box.png", "pivot": [0.5, 0]},
///         {"name": "lid", "in": "chest", "picture": "fx/lid.png", "pivot": [0, 0], "at": [-50, 60]}],
///       "animations": {
///         "open|chufa": {"cues": {"next": 0.5}, "parts": {
///           "chest": {"scale": [[0, 1], [0.1, 1.2, 0.8, "out"], [0.3, 1, "elastic"]]},
///           "lid":   {"turn":  [[0.3, 0], [0.5, -70, "back"]]},
///           "light": {"opacity": [[0.3, 0], [0.5, 1]]}}},
///         "*": {"parts": {"chest": {"at": [[0, 0, 0], [0.5, 0, 10, "out"], [1, 0, 0, "in"]]}}}}
///     }
///
/// **Parts** are drawn in their order. One hangs in another, or in the middle of the whole; one without a picture only
/// carries others. `at`, `turn` (clockwise, in degrees), `scale`, `opacity` and `colour` say how it rests, `pivot` the
/// point of the picture that it hangs and turns by. `size` stretches the picture. Instead of a picture, a part can have
/// `particles`, whose number follows its opacity.
///
/// **Animations** move parts by keys: the time, the value, and how it gets there (linear, in, out, both, back, elastic,
/// bounce, hold). `at` is added to the rest, `turn` too, `scale` multiplied; `opacity`, `colour` and `picture` replace.
/// An animation is as long as its last key or its `length`. An alternative name follows after "|"; "*" stands for any
/// letters, so the last animation can answer for whatever else is asked for.
///
/// **Cues** tell those who wait when it is time for the next thing.
///
/// "animations/names.json" tells which file stands behind a name of the game, as a list of pairs where the first match
/// holds: `[["atlres/uiskle/ui_baoxiang", "chest"], ["figure/*", "unit"]]`. In such a file "{name}" stands for the last
/// piece of the name: "figure/{name}.png" gives each unit its own picture.
struct Rig {
    enum class Channel { At, Turn, Scale, Opacity, Colour, Picture };

    struct Key {
        float time = 0;
        Vec2 value;  // x and y; or x alone; or in x the number of a picture
        Color colour;
        double (*ease)(double) = nullptr;  // on the way to this key; see engine/ease.h
    };
    struct Move {
        size_t part = 0;
        Channel channel = Channel::At;
        std::vector<Key> keys;  // by time
    };
    struct Cue {
        float time = 0;
        std::string name;
    };
    struct Animation {
        std::string names;
        float length = 0;
        std::vector<Move> moves;
        std::vector<Cue> cues;  // by time
    };
    struct Part {
        std::string name;
        int in = -1;  // an earlier part
        int picture = -1;
        Vec2 at, scale{1, 1}, pivot{0.5f, 0.5f};
        Size size;  // 0 × 0: the picture's own
        float turn = 0, opacity = 1;
        Color colour;
        bool glow = false;
        std::optional<ParticleKind> particles;
    };

    std::vector<Part> parts;
    std::vector<std::string> pictures;  // their names
    std::vector<Animation> animations;

    const Animation* find(std::string_view name) const;
};

/// The rig behind a name of the game, or none. Each file is read once.
std::shared_ptr<const Rig> find_rig(const std::string& name);
void reload_rigs();  // an update brought others
/// None where the text isn't JSON; anything else that is wrong in it costs one log line and is left out.
std::shared_ptr<const Rig> read_rig(std::string_view text, std::string_view file);
