#pragma once

/// Makes a new session's client out of its features, and shows the first view.
void begin_game();
