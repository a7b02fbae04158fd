#pragma once

/// For programs that play where nobody sits: they draw without a window and are silent, unless SDL_VIDEODRIVER or
/// SDL_AUDIODRIVER ask for another way.
void work_unseen();
