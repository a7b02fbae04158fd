#pragma once

/// Who the player is, and his settings.
void add_profile();
