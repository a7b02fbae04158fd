#include "common/guide/guide_view.h"

#include <array>
#include <cmath>
#include <numbers>
#include <optional>
#include <vector>

#include "app/screen.h"
#include "base/text.h"
#include "common/cells/hero_half.h"
#include "common/guide/target.h"
#include "common/kit/guide_widget.h"
#include "engine/canvas.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "engine/touch_catcher.h"

struct GuideLayout {
    static constexpr auto kLayout = "common/Guide";
    Skeleton *finger, *goal;
    Node* talk;
    HeroHalf* speaker;
    Label *name, *text;
    void bind(Binder& b) {
        b("finger", finger)("goal", goal)("talk", talk)("speaker", speaker)("speaker_name", name)("guide_words", text);
    }
};

namespace {

constexpr float kRoom = 14, kSoft = 46;  // around the target: free, and until it is dark
constexpr float kLeastHole = 110;
constexpr int kOverAll = 3000;  // the finger also lies on a hero whom a screen has put before the darkness
constexpr double kLettersPerSecond = 45, kDragSeconds = 1.6, kDarkens = 0.15;

}  // namespace

/// Keeps every touch, but for those on the target: the hole in it is a little wider.
class GuideView::Darkness : public Widget {
public:
    std::function<void()> on_hole, on_dark;

    Darkness() {
        set_size(kDesignSize);
        on_click([this] {
            if (on_dark) on_dark();
        });
        ear_ = &add(make_node<Ear>(*this));
        ear_->on_touch([this](const Touch& touch) { hear(touch.phase); });
    }

    bool is_pressed() const { return pressed_; }
    void set_seen(bool seen) { seen_ = seen; }
    void set_hole(std::optional<Rect> hole, Rect target = {}) { hole_ = hole, open_ = target; }
    void dress_for(const GuideCsv& step) {
        depth_ = static_cast<float>(step.mBgOpacity) / 255;
        ear_->set_swallow(!step.mbNdTchON);
        counts_at_once_ = step.mAutoToEnded;
        counts_unmoved_ = step.mbSkipMoveEvent;
        mask_ = step.mMaskIMG.empty() ? Picture{} : find_picture(step.mMaskIMG);
    }
    bool is_open(Vec2 world) const { return hole_ && open_.contains(from_world(world)); }
    bool hit(Vec2 world) const override { return !is_open(world); }
    void tick(double dt) override { dark_ = std::min(1.f, dark_ + static_cast<float>(dt / kDarkens)); }
    void set_visible(bool visible) override {
        if (!visible) dark_ = 0;
        Widget::set_visible(visible);
    }

    void draw(Canvas& canvas) override {
        if (!seen_) return;
        const Color night{8, 5, 18, static_cast<uint8_t>(255 * depth_ * dark_)};
        const Size all = screen().whole();
        if (!hole_) {
            return canvas.fill({-all.w, -all.h, 3 * all.w, 3 * all.h}, night);
        }
        if (mask_) {
            draw_masked(canvas, night, all);
        } else {
            draw_around(canvas, night, all);
        }
    }

private:
    /// Hears touches on the target, and lets it have them.
    class Ear : public TouchCatcher {
    public:
        explicit Ear(const Darkness& dark) : TouchCatcher(Then::PassOn), dark_(dark) {}
        bool hit(Vec2 world) const override { return dark_.is_open(world); }

    private:
        const Darkness& dark_;
    };

    void hear(TouchPhase phase) {
        pressed_ = phase == TouchPhase::Began || phase == TouchPhase::Moved;
        moved_ = phase == TouchPhase::Moved || (moved_ && phase != TouchPhase::Began);
        const bool counts = phase == (counts_at_once_ ? TouchPhase::Began : TouchPhase::Ended);
        if (counts && !(moved_ && counts_unmoved_) && on_hole) on_hole();
    }

    /// The hole has the shape of a picture, which says where it is dark.
    void draw_masked(Canvas& canvas, Color night, Size all) const {
        const Rect seen{hole_->x - kSoft, hole_->y - kSoft, hole_->w + 2 * kSoft, hole_->h + 2 * kSoft};
        const float far = all.w + all.h, right = seen.x + seen.w, top = seen.y + seen.h;
        canvas.picture(mask_, seen, night);
        canvas.fill({seen.x - far, seen.y, far, seen.h}, night);
        canvas.fill({right, seen.y, far, seen.h}, night);
        canvas.fill({seen.x - far, top, seen.w + 2 * far, far}, night);
        canvas.fill({seen.x - far, seen.y - far, seen.w + 2 * far, far}, night);
    }

    /// Three rings of corners around the hole: its edge, where it has become dark, and far beyond the screen.
    void draw_around(Canvas& canvas, Color night, Size all) const {
        constexpr int kCorners = 48;
        const Vec2 middle{hole_->x + hole_->w / 2, hole_->y + hole_->h / 2};
        const auto corner = [&](int at, float wider) {
            const double turn = 2 * std::numbers::pi * at / kCorners;
            const auto bent = [](double part) {  // a box with round corners
                return static_cast<float>(std::copysign(std::pow(std::abs(part), 0.35), part));
            };
            return middle +
                   Vec2{bent(std::cos(turn)) * (hole_->w / 2 + wider), bent(std::sin(turn)) * (hole_->h / 2 + wider)};
        };
        const float far = all.w + all.h;
        const Color clear{night.r, night.g, night.b, 0};
        std::vector<Canvas::Corner> corners;
        const auto ring = [&](int at, float from, Color inner, float to, Color outer) {
            const Canvas::Corner a{corner(at, from), {}, inner}, b{corner(at + 1, from), {}, inner},
                c{corner(at, to), {}, outer}, d{corner(at + 1, to), {}, outer};
            corners.insert(corners.end(), {a, b, c, b, d, c});
        };
        for (int at = 0; at < kCorners; ++at) {
            ring(at, 0, clear, kSoft, night);
            ring(at, kSoft, night, far, night);
        }
        canvas.triangles({}, corners);
    }

    Ear* ear_ = nullptr;
    std::optional<Rect> hole_;
    Rect open_{};
    Picture mask_;
    float depth_ = 0.5f, dark_ = 0;
    bool seen_ = true, pressed_ = false, moved_ = false, counts_at_once_ = false, counts_unmoved_ = false;
};

GuideView::GuideView() {
    set_name("GuideInst");
    set_size(kDesignSize);
    darkness_ = &add(make_node<Darkness>());
    ui_ = std::make_unique<GuideLayout>(load<GuideLayout>());
    layout().set_z(kOverAll);
    darkness_->on_hole = [this] {
        if (has_target_ && calls_.done) calls_.done();
    };
    darkness_->on_dark = [this] { touched_anywhere(); };
    hide_step();
}
GuideView::~GuideView() = default;

bool GuideView::is_pressed() const { return darkness_->is_pressed(); }

void GuideView::show_step(const GuideCsv& step, Node* target, Node* goal, int32_t talk) {
    step_ = step.mGuideID;
    target_ = target;
    goal_ = goal;
    has_target_ = target != nullptr;
    dragging_ = 0;
    darkness_->dress_for(step);
    follow_target();
    finger_ = step.mFingerName.empty() ? "shouzhi" : step.mFingerName;
    ui_->finger->set_visible(has_target_);
    ui_->finger->setAnimation(0, finger_, true);
    place_finger();
    speak(talk);
    if (talk > 0) place_talk({static_cast<float>(step.mTaskPos.x), static_cast<float>(step.mTaskPos.y)});
    if (Node* mark = find("ExpandNode")) mark->remove();
    create_expand_node(*this, step.mExpandNum);
}

void GuideView::hide_step() {
    step_ = 0;
    has_target_ = false;
    target_ = {};
    ui_->finger->set_visible(false);
    ui_->goal->set_visible(false);
    ui_->talk->set_visible(false);
    if (Node* mark = find("ExpandNode")) mark->remove();
    darkness_->set_hole({});
}

void GuideView::tick(double dt) {
    if (calls_.tick) calls_.tick(dt);
    darkness_->set_visible(shows_step() || lock_ != Lock::Off);
    darkness_->set_seen(lock_ != Lock::Unseen);
    darkness_->set_opacity(1);
    if (!shows_step()) return;
    follow_target();
    write_on(dt);
    point(dt);
}

void GuideView::follow_target() {
    const Node* target = target_.get();
    if (!target) return darkness_->set_hole({});
    const Rect box = box_on_screen(*target);
    const Vec2 low = darkness_->from_world({box.x, box.y}),
               high = darkness_->from_world({box.x + box.w, box.y + box.h});
    const Vec2 middle = (low + high) * 0.5f;
    const float w = std::max(kLeastHole, high.x - low.x + 2 * kRoom),
                h = std::max(kLeastHole, high.y - low.y + 2 * kRoom);
    darkness_->set_hole(Rect{middle.x - w / 2, middle.y - h / 2, w, h},
                        Rect{low.x, low.y, high.x - low.x, high.y - low.y});
}

/// The tip of the finger lies inside the target's edge even while it swings, but beside the words of a button; nearer
/// to the middle where only that can be touched. The hand comes from where the screen has room for it.
void GuideView::place_finger() {
    const Node* target = target_.get();
    if (!target) return;
    constexpr float kHand = 170, kWide = 130, kFurthest = 60;
    const Rect box = box_on_screen(*target);
    const float scale = screen().scale;
    const float inside = std::clamp(0.6f * box.h - 50 * scale, 34 * scale, 70 * scale);
    const float edge = std::clamp(box.h / 2 - inside, 0.f, kFurthest * scale);
    const float side = box.y < kHand * scale ? 1.f : -1.f;
    const Vec2 middle = middle_of(*target);
    const bool at_right = middle.x + kWide * scale > screen().frame.w;
    ui_->finger->set_scale(Vec2{at_right ? -1.f : 1.f, -side});
    const Node* wanted = touched_at(*target, middle);
    for (const float part : {1.f, 0.8f, 0.6f, 0.3f, 0.f}) {
        aside_ = {0, side * part * edge};
        if (touched_at(*target, middle + aside_) == wanted) return;
    }
}

/// On a drag it shows the way, again and again.
void GuideView::point(double dt) {
    const Node *target = target_.get(), *goal = goal_.get();
    if (!target) return;
    Vec2 at = middle_of(*target) + aside_;
    ui_->goal->set_visible(goal != nullptr);
    if (goal) {
        ui_->goal->set_position(ui_->goal->parent()->from_world(middle_of(*goal)));
        dragging_ = std::fmod(dragging_ + dt, kDragSeconds);
        const double part = std::clamp(dragging_ / kDragSeconds * 1.5 - 0.25, 0.0, 1.0);
        at = at + (middle_of(*goal) + aside_ - at) * static_cast<float>(part);
    }
    ui_->finger->set_position(ui_->finger->parent()->from_world(at));
}

// Words ---------------------------------------------------------------------------------------------------------------

void GuideView::speak(int32_t id) {
    const SubTalkCsv* talk = get_sub_talk_cfg(id);
    ui_->talk->set_visible(talk != nullptr);
    words_.clear(), written_ = 0;
    if (!talk) return;
    ui_->speaker->updateView({.mCfgID = talk->mHeroID, .mHideLv = true});
    ui_->speaker->showLv(false);
    ui_->speaker->set_touch_enabled(false);
    ui_->name->set_text(talk->mName);
    ui_->text->set_text("");
    words_ = talk->mDesc;
    written_ = 0, writing_ = 0;
}

/// Its middle is where the step says; else it lies at the foot of the screen, or at its head where the target is at the
/// foot.
void GuideView::place_talk(Vec2 wanted) {
    constexpr float kFoot = 205, kHead = 250, kBetween = 195;
    Node& talk = *ui_->talk;
    const Size room = talk.parent()->size(), size = talk.size();
    const Node* target = target_.get();
    const float up = target ? talk.parent()->from_world(middle_of(*target)).y : room.h;
    const bool at_foot = up > kFoot + size.h + kBetween;
    Vec2 middle{room.w / 2, at_foot ? kFoot + size.h / 2 : room.h - kHead - size.h / 2};
    if (const Node* title = at_foot ? nullptr : find_on_screen("title")) {  // of the window below; not cut in half
        const float top = talk.parent()->from_world(title->to_world({0, title->size().h})).y;
        if (top < middle.y) middle.y = std::max(middle.y, top + size.h / 2);
    }
    if (wanted != Vec2{}) {
        const float usual = middle.y;
        middle = wanted + Vec2{room.w - kDesignSize.w, room.h - kDesignSize.h} * 0.5f;
        if (wanted.y > kDesignSize.h / 2) middle.y = std::max(middle.y, usual);  // a tall screen has room above
    }
    talk.set_position(middle + Vec2{(talk.anchor().x - 0.5f) * size.w, (talk.anchor().y - 0.5f) * size.h});
}

void GuideView::write_on(double dt) {
    if (written_ >= words_.size()) return;
    writing_ += dt * kLettersPerSecond;
    Utf8Reader reader(words_);
    std::string seen;
    for (int letter = 0; letter < static_cast<int>(writing_) && !reader.at_end(); ++letter)
        append_utf8(seen, reader.next());
    if (seen.size() == written_) return;
    written_ = seen.size();
    ui_->text->set_text(seen);
}

/// What still appears is there at once; then a touch goes on, or the finger winks.
void GuideView::touched_anywhere() {
    if (!shows_step()) return;
    if (written_ < words_.size()) {
        written_ = words_.size();
        return ui_->text->set_text(words_);
    }
    if (!has_target_ && calls_.done) return calls_.done();
    ui_->finger->setAnimation(0, finger_, true);
}
