#include "common/kit/toast.h"

#include <algorithm>
#include <ranges>
#include <utility>
#include <vector>

#include "app/view.h"
#include "base/game_text.h"
#include "base/text.h"
#include "common/kit/game_words.h"
#include "common/kit/toast_room.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/theme.h"

namespace {

struct ToastLayout {
    static constexpr auto kLayout = "common/PopTipMSG";
    Image* ground;
    RichText* text;
    void bind(Binder& b) { b("bkg", ground)("msg", text); }
};

class Toast : public BaseNode {
public:
    explicit Toast(std::vector<RichElement> words) {
        set_name("toast");
        ui_ = load<ToastLayout>(Fit::Own);
        ui_.text->set(std::move(words));
        const Size least = ui_.ground->size();
        ui_.ground->set_size({least.w, std::max(least.h, ui_.text->size().h + 40)});
        const double to_read = 0.1 * static_cast<double>(count_utf8(ui_.text->text()));
        run(sequence({move_by(1, {0, 80}), wait(std::max(0.0, to_read - 1)), fade_to(0.5, 0), remove_self()}));
        listen(MIDDLE_IS_TAKEN, [this] { step_aside(); });
    }

    void step_aside() {
        const float below = ROOM_FOR_TOASTS.ask();
        set_position(position() + Vec2{0, std::exchange(below_, below) - below});
    }

    /// What was said before moves up and stays readable; the same words again take its place.
    void make_room() {
        std::vector<Toast*> earlier;
        for (const auto& sibling : parent()->children()) {
            auto* toast = dynamic_cast<Toast*>(sibling.get());
            if (toast && toast != this) earlier.push_back(toast);
        }
        float free = top();
        for (Toast* toast : std::views::reverse(earlier)) {
            if (toast->ui_.text->text() == ui_.text->text()) {
                toast->remove();
                continue;
            }
            const float hidden = free + 8 - (toast->top() - toast->ui_.ground->size().h);
            if (hidden > 0) toast->set_position(toast->position() + Vec2{0, hidden});
            free = toast->top();
        }
    }

private:
    float top() const { return position().y + ui_.ground->size().h / 2; }

    ToastLayout ui_{};
    float below_ = 0;  // the middle
};

/// The last gain that can still be read: the next one takes its place.
struct ShownGain {
    Weak<Node> words;
};

constexpr int kAboveBoxes = 100000, kAboveAll = 200000;

}  // namespace

void show_toast(std::vector<RichElement> words) {
    Toast* toast = show_view(Layer::Message, make_node<Toast>(std::move(words)), {.more_z = kAboveBoxes});
    if (!toast) return;
    toast->step_aside();
    toast->make_room();
}

void show_pop_tips(std::string_view text, std::string_view colour) {
    TextStyle style = theme_text("strong");
    style.color = theme_color(colour);
    show_toast(read_game_words(text, style));
}

void show_tips_pop(int32_t text, std::string_view fallback, std::string_view end) {
    const std::string words = get_game_text(text, fallback);
    if (!words.empty()) show_pop_tips(words + std::string(end));
}

void show_tips_no_bg(std::string_view text, float height) {
    TextStyle style = theme_text("name");
    style.size = 50;
    style.outline = 7;  // the only ground that it has, and behind it may be a fight
    style.color = theme_color("#8dff7a");
    auto label = make_node<Label>(text, style);
    label->set_anchor({0.5f, 0.5f});
    label->set_position({kDesignSize.w / 2, height});
    Node* shown = show_view(Layer::Message, std::move(label), {.place = Place::Own, .more_z = kAboveAll});
    if (!shown) return;
    if (const Weak<Node> before = std::exchange(session().get<ShownGain>().words, shown)) before->remove();
    // It can be read while it rises, and then goes fast.
    const Action fade = change(1, [](Node& words, float part) { words.set_opacity(1 - part * part * part * part); });
    shown->run(sequence({wait(0.5), parallel({move_by(0.7, {0, 150}), fade}), remove_self()}));
}
