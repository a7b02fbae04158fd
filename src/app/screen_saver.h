#pragma once

#include <string_view>
#include <vector>

#include "engine/touch_catcher.h"

/// Lies over everything and sees every touch without keeping it: each leaves a small glow. It also does what has to be
/// done for as long as the app runs, whatever is open: tells the web service now and then that the player is online,
/// keeps the screen lit, looks for news on every return to the app, takes in the parts of the client that come later,
/// and asks before the back key leaves the game.
class QvUIScreen : public TouchCatcher {
public:
    QvUIScreen();
    void tick(double dt) override;

private:
    void show_touch(Vec2 point);

    std::vector<const char*> mAnimas;  // the glows in turn, the next one last
};

void add_screen_saver();  // to the root node

/// Whether the device stays lit while nobody touches it. Either way the news before the login close.
void ntf_keep_screen(bool keep);

void NtfApplyKeyBackEvn();                      // the back key: asks whether to leave
void OnClickExitGame(std::string_view reason);  // ends the app; the reason is for the reports
