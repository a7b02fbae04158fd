#pragma once

/// Seconds after 04:00 by which the client has asked for all that is new, though no window is open.
inline constexpr double kMorning = 65;
