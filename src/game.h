#pragma once

/// Makes a new session's client out of its features, and shows the first view.
void begin_game();

/// Only the first half of that, for tests that don't go through the login.
void add_features();

/// `add_tavern` and its like, one for each client_feature of CMakeLists.txt, in its order.
void add_each_feature();
