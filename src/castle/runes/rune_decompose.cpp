#include "castle/runes/rune_decompose.h"

#include "app/layers.h"
#include "app/view.h"
#include "base/game_text.h"
#include "castle/runes/rune_parts.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"

namespace {

/// Unseen, and keeps fingers away until the server has answered, whatever it says, or has been given up.
class DecomposeWait : public QVBaseUI {
public:
    explicit DecomposeWait(RuneRef rune) {
        add_touch_layout(false);
        on_message(*this, [this](const JexRuneResolveMsgAck& done) {
            if (!rune_request_failed(done.kId, done.mRet)) tell_rune_decomposed();
            remove();
        });
        request_.send(JexRuneResolveMsg{rune.kind, rune.id, 1});
        every(0.25, [this](double) {
            if (!request_.waits()) remove();
        });
    }

private:
    RequestButton request_{std::vector<Button*>{}};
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
