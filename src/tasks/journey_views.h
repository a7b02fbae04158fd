#pragma once

#include <cstdint>

#include "engine/widget.h"

/// The journey's bar on the campaign's tab, with the task that comes next. It shows itself from stage 10 on.
Owned<Widget> create_adventure_entry();

/// The window with a chapter's tasks. It grows out of the bar, and shrinks back into it.
void createTaskAdventureUI(int32_t chapter);
