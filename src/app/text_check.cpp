#include "app/text_check.h"

#include "app/root_node.h"
#include "engine/touch_catcher.h"

namespace {

constexpr double kPatience = 1;  // seconds

/// One question, with its lock over the screen. Several can be under way, and each hears its own answer.
class QvSafeText : public TouchCatcher {
public:
    explicit QvSafeText(std::string text) {
        after(kPatience, [this, text = std::move(text)] { answer(false, text); });
    }

    Subscription on_answer(FilterAnswer callback) { return asker_.add(std::move(callback)); }
    void answer(bool dirty, std::string text) {  // a copy: the timer that may hold it ends with the node
        remove();
        asker_.call(dirty, text);
        asker_.end_all();
    }

private:
    Listeners<bool, const std::string&> asker_;
};

}  // namespace

Subscription text_safe_check(const std::string& text, FilterAnswer callback, bool replace) {
    DORoruSCN* root = get_dororu_scene();
    if (!root) return {};
    const Weak<QvSafeText> check = &root->add(make_node<QvSafeText>(text), 90001);
    const FilterAnswer answer = [check](bool dirty, const std::string& answered) {
        if (check) check->answer(dirty, answered);
    };
    if (replace) {
        ReplaceSafeText(text, "*", answer);
    } else {
        IsSafeText(text, answer);
    }
    return check->on_answer(std::move(callback));
}
