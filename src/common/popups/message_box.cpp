#include "common/popups/message_box.h"

#include <algorithm>

#include "app/remind_once.h"
#include "app/view.h"
#include "common/hub/new_day.h"
#include "common/kit/game_words.h"
#include "common/kit/locks.h"
#include "common/kit/view_slot.h"
#include "common/popups/box_body.h"
#include "device/settings.h"
#include "engine/button.h"
#include "engine/check_box.h"
#include "engine/list.h"
#include "engine/theme.h"

namespace {

struct CommonWindowLayout {
    static constexpr auto kLayout = "common/CommonWindow";
    Node *frame, *content, *said, *mark, *body, *remember;
    Label *title, *remember_text;
    List* text;
    CheckBox* tick;
    Button *ok, *cancel, *cross;
    Node* buttons;

    void bind(Binder& b) {
        b("Panel_4", frame)("txt_title", title)("btn_close", cross)("content", content);
        b("said", said)("subTip", mark)("txt_content", text)("d_panel", body)("rmbDesc", remember);
        b("txt_remember", remember_text)("CheckBox_gou", tick)("buttons", buttons)("btn_ok", ok)("btn_cancel", cancel);
    }
};

constexpr float kLeastText = 120, kMostText = 900;  // longer ones scroll
constexpr float kFrame = 116, kBoxFoot = 150;       // what the frame needs around its content, and for its buttons

class CommonWindow : public BaseTip {
public:
    CommonWindow(MessageBox box, BoxBody body)
        : BaseTip(box.locked ? Lock::Yes : Lock::No), box_(std::move(box)), ui_(load<CommonWindowLayout>()) {
        set_name("CommonWindow");
        if (!box_.title.empty()) ui_.title->set_text(box_.title);
        show_text();
        show_body(std::move(body));
        show_memory();
        show_buttons();
        // What was asked about may be gone since 04:00: prices, goods, free tries.
        if (box_.buttons.size() > 1 && !box_.stays) listen(EVN_NEW_DAY, [this] { remove(); });
        const float foot = box_.buttons.empty() ? 0 : kBoxFoot;
        const float width = std::max(ui_.content->size().w + 80, ui_.buttons->size().w + 100);
        ui_.frame->set_size({std::max(ui_.frame->size().w, width), kFrame + ui_.content->size().h + foot});
    }

    /// The second button, the cross, or a touch outside.
    void onClose() override {
        if (box_.buttons.size() > 1 && box_.buttons[1].on_click) box_.buttons[1].on_click();
        remove();
    }

private:
    /// What fits into one line stands in the middle, also where it holds several; a longer text begins at the left.
    void show_text() {
        ui_.said->set_visible(!box_.text.empty());
        ui_.mark->set_visible(box_.isSub);
        auto text = make_node<RichText>();
        TextStyle style = theme_text(box_.isSub ? "strong" : "body");
        style.size = 34;
        text->set(read_game_words(box_.text, style));
        const float width = box_.isSub ? std::min(ui_.text->size().w, text->size().w) : ui_.text->size().w;
        if (text->size().w <= width) text->set_align(AlignX::Centre);
        text->set_wrap(width, true);
        const float height = text->size().h, shown = std::clamp(height, kLeastText, kMostText);
        text->set_size({width, height});
        ui_.text->set_size({width, shown});
        ui_.text->set_margin(std::max(0.f, shown - height) / 2, 0);
        ui_.text->set_scrolling(height > shown);
        ui_.text->push(std::move(text));
    }

    void show_body(BoxBody body) {
        auto middle = make_box_body(body, count_);
        ui_.body->set_visible(middle != nullptr);
        if (!middle) return;
        ui_.body->set_size(middle->size());
        middle->set_anchor({});
        middle->set_position({});
        ui_.body->add(std::move(middle));
        if (auto* purchase = std::get_if<BoxPurchase>(&body)) {
            buy_ = [this, on_buy = std::move(purchase->on_buy)] {
                if (on_buy) on_buy(count_);
            };
        }
    }

    void show_memory() {
        ui_.remember->set_visible(box_.memory && !box_.memory->text.empty());
        if (!box_.memory) return;
        ui_.remember_text->set_text(box_.memory->text);
        ui_.tick->set_selected(box_.memory->ticked);
    }

    void show_buttons() {
        ui_.buttons->set_visible(!box_.buttons.empty());
        ui_.cancel->set_visible(box_.buttons.size() > 1);
        ui_.cross->set_visible(box_.cross.has_value());
        ui_.ok->on_click([this] { confirm(); });
        ui_.cancel->on_click([this] { onClose(); });
        ui_.cross->on_click([this] {
            if (!box_.cross->on_click) return onClose();
            box_.cross->on_click();
            remove();
        });
        if (!box_.buttons.empty()) set_up(*ui_.ok, box_.buttons[0]);
        if (box_.buttons.size() > 1) set_up(*ui_.cancel, box_.buttons[1]);
    }

    static void set_up(Button& button, const BoxButton& wanted) {
        if (!wanted.name.empty()) button.set_title(wanted.name);
        if (wanted.delay > 0) count_down(button, button.title_text(), wanted.delay);
        const float needed = button.title().size().w + 50;
        if (needed > button.size().w) button.set_size({needed, button.size().h});
    }

    /// Gives the player time to read what he is about to confirm.
    static void count_down(Button& button, const std::string& name, int seconds) {
        const auto show = [&button, name](int left) {
            button.set_title(left < 0 ? name : name + "(" + std::to_string(left) + "s)");
            button.set_touch_enabled(left < 0);
            button.set_dimmed(left >= 0);
        };
        show(seconds);
        button.every(
            1,
            [&button, show, left = seconds](double) mutable {
                show(--left);
                if (left < 0) button.stop_timer("delay");
            },
            "delay");
    }

    void confirm() {
        const auto& callback = buy_ ? buy_ : box_.buttons[0].on_click;
        if (callback) {
            keep_choice();
            callback();
        }
        remove();
    }

    void keep_choice() const {
        if (!box_.memory || box_.memory->key.empty()) return;
        const bool ticked = ui_.tick->selected();
        if (box_.memory->this_run_only)
            set_tip_skip(box_.memory->key, ticked);
        else
            LCSetUserCfgInt(box_.memory->key, ticked);
    }

    MessageBox box_;
    int64_t count_ = 1;  // of what is bought
    std::function<void()> buy_;
    CommonWindowLayout ui_;
};

struct OpenBoxes {
    ViewSlot<CommonWindow> text, staying, typed;
};
OpenBoxes& open_boxes() { return session().get<OpenBoxes>(); }

}  // namespace

void open_text_box(MessageBox box) {
    free_global_touch(TouchLock::Battle);
    EndWaitLock();
    close_text_box();
    ViewSlot<CommonWindow>& slot = box.stays ? open_boxes().staying : open_boxes().text;
    slot.open(Layer::Message, [&] { return make_node<CommonWindow>(std::move(box), BoxBody()); });
    free_global_touch(TouchLock::Moment);
    free_global_touch(TouchLock::Channel);
}

void close_text_box() { open_boxes().text.close(); }

bool is_text_box_open() {
    const auto* boxes = session().find<OpenBoxes>();
    return boxes && (boxes->text.get() || boxes->staying.get());
}

void openFuncBox(MessageBox box, BoxBody body) {
    if (std::holds_alternative<std::monostate>(body)) return popups().openTipBox(std::move(box));
    free_global_touch(TouchLock::Battle);
    open_boxes().typed.open(Layer::Main, [&] { return make_node<CommonWindow>(std::move(box), std::move(body)); });
    free_global_touch(TouchLock::Moment);
}

void closeFuncBox() { open_boxes().typed.close(); }

bool is_func_box_open() { return open_boxes().typed.get() != nullptr; }
