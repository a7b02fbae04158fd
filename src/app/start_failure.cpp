#include "app/start_failure.h"

#include <SDL2/SDL.h>

#include "base/log.h"

void tell_start_failure(const std::string& reason) {
    log_line("StartEr", reason);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "无法启动", reason.c_str(), nullptr);
}
