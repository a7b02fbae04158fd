#pragma once

/// What this process holds, in MiB. Pictures are in it where the processor draws.
long memory_in_use();
