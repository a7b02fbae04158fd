#pragma once

/// Packages have brought other resources: whatever was read before is read again when somebody needs it.
void reload_resources();
