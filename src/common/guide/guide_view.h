#pragma once

#include <functional>
#include <string>

#include "app/view.h"
#include "tables/guide.h"

struct GuideLayout;

/// The guide on the screen: all is dark but for a hole over what is to be touched, a finger points there, and somebody
/// speaks. Touches get through the hole and nowhere else.
class GuideView : public BaseNode {
public:
    GuideView();
    ~GuideView() override;

    /// Called 60 times a second; when the target has been touched; and when words alone have been read.
    struct Calls {
        std::function<void(double dt)> tick;
        std::function<void()> done;
    };
    void set_calls(Calls calls) { calls_ = std::move(calls); }

    /// Without a target a touch anywhere goes on. `goal`: where the target is to be dragged. `talk`: what is said, 0
    /// for nothing.
    void show_step(const GuideCsv& step, Node* target, Node* goal, int32_t talk);
    void hide_step();
    Node* target() const { return target_.get(); }
    bool shows_step() const { return step_ != 0; }

    /// Touches are kept away: in the dark while the next target is about to come, unseen where there is something to see.
    enum class Lock { Off, Dark, Unseen };
    void set_lock(Lock lock) { lock_ = lock; }
    bool is_pressed() const;  // a finger is on the target

    void tick(double dt) override;

private:
    class Darkness;

    void speak(int32_t talk);
    void write_on(double dt);
    void place_talk(Vec2 wanted);
    void follow_target();
    void place_finger();
    void point(double dt);
    void touched_anywhere();

    Calls calls_;
    std::unique_ptr<GuideLayout> ui_;
    Darkness* darkness_ = nullptr;
    int32_t step_ = 0;
    Weak<Node> target_, goal_;
    Vec2 aside_;  // where the finger is, from the target's middle
    bool has_target_ = false;
    Lock lock_ = Lock::Off;
    std::string words_, finger_;
    size_t written_ = 0;  // of the words, in bytes
    double writing_ = 0, dragging_ = 0;
};
