#pragma once

#include <functional>

#include "engine/widget.h"
#include "player/things.h"

class HeroHalf;
class Image;
class Skeleton;

/// A drawn hero, face down. The rare ones give themselves away by their glow.
class PubCard : public Widget {
public:
    explicit PubCard(const HeroDT& hero);

    const HeroDT& hero() const { return hero_; }
    bool isFinished() const { return finished_; }

    /// Turns it. `face` is called when the hero can be seen, `end` when the card lies still; each once.
    void addOpenAni(bool animated, std::function<void()> face, std::function<void()> end);
    void onDirectShow();  // cuts the turn short

private:
    Skeleton& play(const char* what, bool loop, int z);
    void show_face();
    void end();

    HeroDT hero_;
    const char* colour_;  // in the names of its animations; none for the common ones
    HeroHalf* face_;
    Image* paibei_;
    Weak<Skeleton> glow_, turn_;
    bool finished_ = false;
    std::function<void()> on_face_, on_end_;
};
