#include "battle/course/more_atr.h"

#include <cmath>

#include "base/numbers.h"
#include "engine/label.h"

void QvMoreAtr::update_more_atr(double base, double more, bool animate) {
    constexpr double kCounting = 1.5;  // seconds
    mDifAtr = animate ? more - mAtrMore : 0;
    mAtrBase = base;
    mAtrMore = more;
    mbAnima = animate;
    mfPerS = std::abs(mDifAtr) / kCounting;
    update_text_node();
    mNdDiff.set_color(Color::hex(mDifAtr > 0 ? 0x00ff00 : mDifAtr < 0 ? 0xff0000 : 0xffffff));
}

void QvMoreAtr::run_more_anima(double dt) {
    if (!mbAnima) return;
    const double step = mfPerS * dt;
    if (step >= std::abs(mDifAtr)) {
        finish_text_anima();
    } else {
        mDifAtr -= std::copysign(step, mDifAtr);
    }
    update_text_node();
}

void QvMoreAtr::finish_text_anima() {
    mDifAtr = 0;
    mbAnima = false;
}

void QvMoreAtr::update_text_node() {
    const auto number = [](double value) { return get_num_show_by_type(std::round(value), 0); };
    mNdShow.set_text(number(mAtrBase) + "(+" + number(mAtrMore - mDifAtr) + ")");
    mNdDiff.set_text((mDifAtr > 0 ? "+" : "-") + number(std::abs(mDifAtr)));
    mNdDiff.set_visible(mDifAtr != 0);
}
