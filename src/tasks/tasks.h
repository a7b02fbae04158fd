#pragma once

/// Daily, weekly and main tasks, and the journey. The window opens by SID_TASK_ID; the campaign's tab takes the
/// journey's bar from journey_views.h, and the rewards for stages from milestones.h.
void add_tasks();
