#include "castle/runes/rune_decompose.h"

#include "app/layers.h"
#include "app/on_message.h"
#include "base/game_text.h"
#include "castle/runes/rune_parts.h"
#include "common/kit/locks.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"

namespace {

/// Unseen, and no window: keeps fingers away for some seconds, and tells of the answer, also when that comes so late
/// that the player has gone on.
class DecomposeWait : public Node {
public:
    explicit DecomposeWait(RuneRef rune) {
        on_message(*this, [this](const JexRuneResolveMsgAck& done) {
            if (!rune_request_failed(done.kId, done.mRet)) tell_rune_decomposed();
            remove();
        });
        if (request_.send(JexRuneResolveMsg{rune.kind, rune.id, 1})) keep_fingers_away();
        every(0.25, [this](double) {
            if (!request_.waits()) remove();
        });
    }

private:
    void keep_fingers_away() {
        constexpr double kLongest = 5;  // seconds
        lock_global_touch(TouchLock::Battle);
        lock_ = when_ended([] { free_global_touch(TouchLock::Battle); });
        after(kLongest, [this] { lock_.end(); });
    }

    RequestButton request_{std::vector<Button*>{}};
    Subscription lock_;
};

}  // namespace

void decompose_one_rune(RuneRef rune, const std::string& question) {
    after_question(question, [rune] { add_to_main_center(make_node<DecomposeWait>(rune)); });
}

void after_question(const std::string& question, std::function<void()> then) {
    if (question.empty()) return then();
    popups().openTipBox({.text = question, .buttons = {{.on_click = std::move(then)}, {}}});
}

void tell_rune_decomposed() { show_tips_pop(get_game_text(44002055, "分解成功")); }
