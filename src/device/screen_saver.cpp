#include <SDL.h>

#include "device/app_life.h"

void set_keep_screen_on(bool on) {
    if (on) {
        SDL_DisableScreenSaver();
    } else {
        SDL_EnableScreenSaver();
    }
}
