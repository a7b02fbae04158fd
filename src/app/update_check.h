#pragma once

/// New resources can come out while people play. Whenever they come back to the app, the client looks in silence; when
/// there is something, the next battle's result asks whether to update now.

void try_update_check();  // on every return from the background
void show_update_msg();   // when a battle's result closes
