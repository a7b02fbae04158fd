#pragma once

/// The tavern, where heroes are drawn and exchanged.
void add_tavern();
