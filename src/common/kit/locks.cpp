#include "common/kit/locks.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/connect_wait.h"
#include "app/view.h"
#include "base/log.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/touch_catcher.h"
#include "player/popups.h"

namespace {

// Above everything of the game, message boxes too.
constexpr int kBattleZ = 999000, kTouchZ = 9999990, kWaitZ = 9999999;
constexpr double kUnseen = 0.6;  // seconds: a quick answer leaves no flicker

/// Says in the middle of the screen that the player waits, and for what; but not over the news that the line is away.
Label& add_wait_plate(Node& lock, const std::string& text) {
    Image& plate = lock.add(make_node<Image>("kit/plate.png"));
    Label& label = plate.add(make_node<Label>(text, "name"));
    plate.set_size({label.size().w + 120, label.size().h + 50});
    label.set_position({plate.size().w / 2, plate.size().h / 2});
    const Size frame = screen().frame;
    plate.set_position({frame.w / 2, frame.h / 2 + 100 * screen().scale});
    NtfScaleDFMin(plate);
    const auto make_way = [&plate](double = 0) { plate.set_visible(!is_connect_wait_shown()); };
    plate.every(0.1, make_way);
    make_way();
    return label;
}

class JexWaitLock : public BaseNode {
public:
    explicit JexWaitLock(WaitLock lock) : lock_(std::move(lock)), left_(lock_.seconds) {
        set_name("JexWaitLock");
        set_size(screen().frame);
        add_touch_layout(false);
        after(kUnseen, [this] {
            if (lock_.dimmed) add_mask_touch(false);
            if (!lock_.text.empty()) text_ = &add_wait_plate(*this, time_text());
        });
    }

    void tick(double dt) override {
        left_ -= dt;
        if (left_ > 0) {
            if (text_) text_->set_text(time_text());
            if (lock_.progress) lock_.progress(left_, lock_.seconds);
            return;
        }
        // It may start another lock, which then takes this one's place and isn't ended with it.
        if (const auto late = std::exchange(lock_.late, nullptr)) late();
        remove();
    }

    void onExit() override {
        lock_.late = nullptr;
        if (const auto progress = std::exchange(lock_.progress, nullptr)) progress(0, lock_.seconds);
    }

private:
    std::string time_text() const { return lock_.text + " " + std::to_string(static_cast<int>(std::ceil(left_))); }

    WaitLock lock_;
    double left_;
    Label* text_ = nullptr;
};

struct LockKind {
    const char* name;
    int z;
    double release;  // seconds from freeing it until touches work again
    double longest;  // then it ends by itself: a lost reply must not freeze the game
};
constexpr std::array kLocks{
    LockKind{"GlobalTouch", kTouchZ, 0.5, 0},
    LockKind{"ChannelTouch", kTouchZ, 0.1, 60},
    LockKind{"GlobalBatTch", kBattleZ, 0, 30},
};

const LockKind& kind_of(TouchLock lock) { return kLocks[static_cast<size_t>(lock)]; }

void end_after(Node& catcher, double seconds, std::string_view reason = {}) {
    const auto end = [&catcher, reason] {
        if (!reason.empty()) log_line("TouchLock", {{"lock", catcher.name()}}, reason);
        catcher.remove();
    };
    if (seconds > 0) {
        catcher.after(seconds, end, "end");
    } else {
        end();
    }
}

}  // namespace

void RunWaitLock(WaitLock lock) {
    popups().closeTipBox();
    EndWaitLock();
    if (DORoruSCN* root = get_dororu_scene()) root->add(make_node<JexWaitLock>(std::move(lock)), kWaitZ);
}

void EndWaitLock() {
    DORoruSCN* root = get_dororu_scene();
    if (Node* running = root ? root->child("JexWaitLock") : nullptr) running->remove();
}

void lock_world_touch(double seconds, std::function<void()> late) {
    RunWaitLock({.seconds = seconds, .text = {}, .late = std::move(late), .progress = {}, .dimmed = false});
}

void lock_global_touch(TouchLock lock, double seconds) {
    DORoruSCN* root = get_dororu_scene();
    if (!root) return;
    const LockKind& kind = kind_of(lock);
    Node* catcher = root->child(kind.name);
    if (!catcher) {
        catcher = &root->add(make_node<TouchCatcher>(), kind.z);
        catcher->set_name(kind.name);
    }
    if (lock == TouchLock::Moment) return end_after(*catcher, seconds);
    end_after(*catcher, kind.longest, "nobodyFreedIt");
    if (lock != TouchLock::Battle || !catcher->children().empty()) return;
    catcher->after(
        kUnseen, [catcher] { add_wait_plate(*catcher, "请稍候"); }, "seen");
}

void free_global_touch(TouchLock lock) {
    DORoruSCN* root = get_dororu_scene();
    const LockKind& kind = kind_of(lock);
    if (Node* catcher = root ? root->child(kind.name) : nullptr) end_after(*catcher, kind.release);
}

bool is_touch_locked() {
    const DORoruSCN* root = get_dororu_scene();
    const auto holds = [root](const LockKind& kind) { return root->child(kind.name) != nullptr; };
    return root && (root->child("JexWaitLock") || std::ranges::any_of(kLocks, holds));
}
