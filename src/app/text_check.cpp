#include "app/text_check.h"

#include "app/root_node.h"
#include "device/text_filter.h"
#include "engine/touch_catcher.h"

namespace {

constexpr double kPatience = 1;  // seconds

/// One question, with its lock over the screen. Several can be under way, and each hears its own answer.
class QvSafeText : public TouchCatcher {
public:
    QvSafeText(std::string text, FilterAnswer callback) : callback_(std::move(callback)) {
        after(kPatience, [this, text = std::move(text)] { answer(false, text); });
    }

    void answer(bool dirty, const std::string& text) {
        const FilterAnswer callback = std::move(callback_);
        remove();
        if (callback) callback(dirty, text);
    }

private:
    FilterAnswer callback_;
};

}  // namespace

void text_safe_check(const std::string& text, FilterAnswer callback, bool replace) {
    DORoruSCN* root = get_dororu_scene();
    if (!root) return;
    const Weak<QvSafeText> check = &root->add(make_node<QvSafeText>(text, std::move(callback)), 90001);
    const FilterAnswer answer = [check](bool dirty, const std::string& answered) {
        if (check) check->answer(dirty, answered);
    };
    replace ? ReplaceSafeText(text, "*", answer) : IsSafeText(text, answer);
}
