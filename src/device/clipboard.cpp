/*
 * Hands text to SDL's clipboard, up to its first null character.
 */
#include "device/clipboard.h"

#include <SDL.h>

void LCSetClicpBoardTxt(const std::string& text) { SDL_SetClipboardText(text.c_str()); }
