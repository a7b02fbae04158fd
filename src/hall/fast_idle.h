#pragma once

class MainCtrl;

/// The pop-up that brings two hours of idling at once: once a day for nothing, then for diamonds.
void showFastTip();
void add_fast_idle(MainCtrl& hub);
