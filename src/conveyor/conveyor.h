#pragma once

/// The battle in which cards come on a belt.
void add_conveyor();
