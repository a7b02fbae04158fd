#pragma once

#include <string>

/// There is no window to say it in: the system's own box, and the log.
void tell_start_failure(const std::string& reason);
