#pragma once

/// What this process holds for itself, in MiB, without the files that are only mapped: fonts, libraries, drivers. What
/// the allocator had kept for later is given back first.
/// Pictures are in it where the processor draws.
long memory_in_use();
