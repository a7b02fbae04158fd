#pragma once

#include "base/event.h"

/// The GM panel and the developers' tools: gm.h, network_panel.h, battle_panel.h, role_view.h.
void add_debug();

/// Reads all tables anew, one a frame behind a bar, while the game goes on.
void create_qvcsv_reload();
/// Just before that. Who reads a table only when it is first needed forgets it now.
inline constexpr EventKey<> TABLES_WILL_RELOAD{"TablesWillReload"};
