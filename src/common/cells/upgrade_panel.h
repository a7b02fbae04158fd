#pragma once

#include <array>
#include <functional>
#include <string>

#include "app/view.h"
#include "common/kit/request_button.h"
#include "tables/castle/upgrade_step.h"

class Button;
struct UpgradePanelLayout;

/// A step, and the words in which a screen offers it.
struct UpgradeOffer {
    UpgradeStep step;
    std::string action;                        // on the button
    std::function<void(RequestButton&)> send;  // the request, through this
    std::string top_words;                     // the answer to a touch when there is no next level
    std::string limit_words;                   // "城堡达到%s可继续升级"
    std::string short_words;                   // "": the missing item is named
    /// For a limit that no other window lifts: the button stays and answers this, and `limit_words` stand as they are.
    std::string capped_words;
    bool short_beside_limit = false;  // while something is missing too, the button stays beside the way there
    bool sends_when_held = false;     // after a second, instead of when the finger lifts
    std::function<void()> on_leave;   // the player goes to where the limit is lifted
    std::string top_action = "MAX";   // on the button when there is no next level
};

/// The foot of every page on which something grows: what the next level costs and the button that buys it, or what has
/// to grow first and the way there. It follows the bag by itself, and the button is off until the server has answered.
///
///     UpgradePanel& step_ = add_upgrade_panel(*ui_.step);  // an empty panel of the layout, 220 high
///     step_.show({.step = castle_step(level), .action = "升级", .send = [](RequestButton& b) {
///     b.send(JexCastleUpMsg{}); }});
class UpgradePanel : public BaseNode {
public:
    explicit UpgradePanel(Size size);
    ~UpgradePanel() override;

    void show(UpgradeOffer offer);
    Button& button();  // where a red dot may hang

private:
    void refresh();
    void show_limit(bool shown);
    void touch_button(const Touch& touch);
    void press();
    void go_to_limit();

    std::unique_ptr<UpgradePanelLayout> ui_;
    UpgradeOffer offer_;
    RequestButton request_;
    bool touch_spent_ = false;  // the finger that is down has had its answer
};

UpgradePanel& add_upgrade_panel(Node& place);

/// The golden look of a button that will do something, or the pale one of a button that will say why not.
void show_button_ready(Button& button, bool ready);
