#pragma once

/// The player's guild: its hall, its members and its dungeons. Screens send by requests.h; replies.cpp puts what comes
/// back into model.h and raises the events of events.h; windows.h opens every screen.
void add_guild();
