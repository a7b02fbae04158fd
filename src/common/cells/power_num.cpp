#include "common/cells/power_num.h"

#include <cmath>

#include "app/view.h"
#include "base/numbers.h"
#include "base/text.h"
#include "common/cells/arrange.h"
#include "common/kit/view_slot.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "engine/theme.h"

namespace {

std::string digit_picture(char32_t digit) {
    std::string name = "A02Com/wz_common_zhanli_";
    if (digit == U'万')
        name += "wan";
    else if (digit == U'亿')
        name += "yi";
    else
        append_utf8(name, digit);
    return name + ".png";
}

/// Counts from the last round number, so that a large change rolls as long as a small one.
Owned<Label> make_change(double change) {
    const double value = std::floor(std::abs(change));
    const double round = value < 1 ? 1 : std::pow(10, std::floor(std::log10(value)));
    const double from = std::floor(value / round) * round;
    const auto text = [change, from, value](float part) {
        return (change < 0 ? "-" : "+") + std::to_string(std::llround(from + (value - from) * part));
    };
    TextStyle style = theme_text("number");
    style.size = 50;
    style.color = theme_color(change < 0 ? "#ff6a55" : "#6fe36a");
    auto label = make_node<Label>(text(1), style);
    label->run(::change(0.8, [text](Node& node, float part) { static_cast<Label&>(node).set_text(text(part)); }));
    return label;
}

}  // namespace

Owned<Node> show_power_num(double power) {
    std::vector<Owned<Node>> digits;
    const std::string text = get_num_show_by_type(power, NUM_SHOW_TYPE2);
    for (Utf8Reader reader(text); !reader.at_end();) {
        digits.push_back(make_node<Image>(digit_picture(reader.next())));
    }
    return line_up(Way::Across, std::move(digits), 0);
}

Node& showBatNum(Node& parent, double power, std::optional<double> change) {
    std::vector<Owned<Node>> parts;
    parts.push_back(make_node<Image>("icons/icnAttr/HY_zhanli.png"));
    parts.push_back(show_power_num(power));
    if (change) parts.push_back(make_change(*change));
    if (Node* before = parent.child("batNd")) before->remove();
    Node& number = parent.add(line_up(Way::Across, std::move(parts), 12));
    number.set_name("batNd");
    number.set_anchor({0.5f, 0.5f});
    return number;
}

namespace {

constexpr double kShown = 2.5;  // seconds
constexpr Vec2 kPlace{0, 550};  // from the middle of the screen, where panels and floating words tell what has grown

class ShowBatPowerAni : public BaseNode {
public:
    ShowBatPowerAni() : light_(add(make_skeleton("atlres/uiskle/zhanli"))) { light_.set_position(kPlace); }

    void playAni(double power, double change) {
        if (number_) number_->remove();
        light_.on_cue([this, power, change](const std::string& cue) {
            if (cue != "next" || number_) return;
            number_ = &showBatNum(*this, power, change);
            number_->set_position(kPlace);
        });
        light_.setAnimation(0, "zhanlistart", false);
        light_.addAnimation(0, "zhanlixunhuan", true);
        stop_actions();
        set_opacity(1);
        run(sequence({wait(kShown - 0.2), fade_to(0.2, 0), remove_self()}));
    }

private:
    Skeleton& light_;
    Weak<> number_;
};

struct PowerSlot {
    ViewSlot<ShowBatPowerAni> view;
};

}  // namespace

void showBatAni(double power, double change) {
    auto& slot = session().get<PowerSlot>().view;
    ShowBatPowerAni* view =
        slot.get() ? slot.get() : slot.open(Layer::Tip, [&] { return make_node<ShowBatPowerAni>(); });
    if (view) view->playAni(std::floor(power), std::floor(change));
}

void hideBatAni() { session().get<PowerSlot>().view.close(); }
