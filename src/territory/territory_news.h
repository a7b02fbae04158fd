#pragma once

#include <cstdint>

class QvMsgNode;

/// Keeps the registry true for as long as the world lives, since the town's mine opens before the territory has a tab.
/// Whoever shows a site hears MINE_REF_TERDT.
void hear_sites(QvMsgNode& world);

void ask_for_sites(int32_t kind = 0);  // a word on each that is held or has appeared; 0: of all kinds
void ask_for_details(int32_t territory);
