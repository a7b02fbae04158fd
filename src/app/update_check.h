#pragma once

#include <functional>

/// New resources can come out while people play. Whenever they come back to the app, the client looks in silence; when
/// there is something, the next battle's result asks whether to update now.

void try_update_check();   // on every return from the background
void show_update_msg();    // when a battle's result closes
void skip_update_check();  // until the next login: what there is can't be had on this device just now

/// A server has found this client too old: asks the web service where the new one is, and opens that page in the
/// browser. Where it names none, the operator's news are the best place to look.
void open_app_page(std::function<void()> then);
