#pragma once

#include "app/view.h"
#include "common/kit/request_button.h"

struct JXTchOBJ;
struct TalentTipsLayout;

/// Where one talent stands in its tree.
struct TalentState {
    int32_t points = 0;
    bool open = false;  // it takes points
};

/// What a talent does now and with one more point, and the button that spends it. Its page tells it what has changed.
class BuildTalentTips : public BaseTip {
public:
    explicit BuildTalentTips(int32_t tech);
    ~BuildTalentTips() override;

    int32_t tech() const { return tech_; }
    void show(TalentState state, int32_t points_left);

private:
    void press();

    const int32_t tech_;
    std::unique_ptr<TalentTipsLayout> ui_;
    RequestButton request_;
    bool open_ = false, affordable_ = false;
};
