#pragma once

/// Puts the common windows behind `popups()`, for this session. Comes before everything that may say something.
void add_common_windows();
