#pragma once

/// The developers' tools, open only in debug mode.
void add_debug();
