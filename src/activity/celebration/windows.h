#pragma once

#include <string>

#include "engine/node.h"

/// The opening celebration joins the game: its record, its windows and its dots.
void add_celebration();
void add_celebration_reds();

inline bool has_celebration_art(int32_t period) { return period >= 1 && period <= 3; }
inline std::string celebration_picture(int32_t period, const std::string& part) {
    return "activity/kfAct/KF0" + std::to_string(period) + "_" + part + ".png";
}

/// How a period is announced outside its own windows; none for one without art.
struct KFQDActProp {
    int32_t text;
    const char *name, *res;  // the latter a banner
};
const KFQDActProp* getKFQDActProp(int32_t period);

bool has_celebration_tab();          // it runs, in a period with art
Owned<Node> make_celebration_tab();  // of the activity window
void createKFQDMainView();           // the same as a window of its own; no button leads to it

void createSthRewardView();
void createPyramidView();
void createNoviceGiftView();
void createHeroHelpView();
