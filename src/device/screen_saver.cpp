#include <SDL.h>

#include "device/app_life.h"

void set_keep_screen_on(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }
