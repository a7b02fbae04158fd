#pragma once

struct SdkEvent;

/// What the shop's SDK tells besides logins: it is ready, the player left it, a payment has ended.
void on_sdk_event(const SdkEvent& event);

/// Nobody can log in: a box leads back to the start.
void show_sdk_failure();
