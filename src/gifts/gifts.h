#pragma once

/// The gift shop and welfare.
void add_gifts();
