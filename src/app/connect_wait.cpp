#include "app/connect_wait.h"

#include <array>

#include "app/in_battle.h"
#include "app/view.h"
#include "engine/label.h"

namespace {

constexpr int kBelowBoxes = 399;
constexpr std::array kDots = {".", "..", "...", ""};

struct ConnectLayout {
    static constexpr auto kLayout = "logins/QvConnect";
    Label* dots;
    void bind(Binder& b) { b("txt_dots", dots); }
};

/// Lies right on the root node, above every layer but that of the boxes: those want an answer.
class QvUIConnect : public BaseNode {
public:
    QvUIConnect() {
        set_name("NetRecon");
        const ConnectLayout ui = load<ConnectLayout>();
        NtfScaleDFMin(*this);
        add_touch_layout(false);
        ui.dots->set_text(kDots[0]);
        every(1,
              [dots = ui.dots, shown = size_t{0}](double) mutable { dots->set_text(kDots[++shown % kDots.size()]); });
    }
};

Node* find_overlay() {
    DORoruSCN* root = get_dororu_scene();
    return root ? root->child("NetRecon") : nullptr;
}

}  // namespace

void create_connect_wait() {
    DORoruSCN* root = get_dororu_scene();
    if (root && !is_battle_run() && !find_overlay()) root->add(make_node<QvUIConnect>(), kBelowBoxes);
}

bool is_connect_wait_shown() { return find_overlay() != nullptr; }

void remove_connect_wait() {
    if (Node* overlay = find_overlay()) overlay->remove();
}
