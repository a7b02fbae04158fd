#pragma once

#include <cstdint>

/// A gift item that pays in steps, some of them every day: which are due, which are taken, and one button for all that
/// can be had now.
void openItemMulGiftView(int32_t item);
void closeItemMulGiftView();
