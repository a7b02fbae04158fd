#pragma once

/// The GM panel and the developers' tools: gm.h, network_panel.h, battle_panel.h, role_view.h.
void add_debug();

/// Reads all tables anew, one a frame behind a bar, while the game goes on.
void create_qvcsv_reload();
