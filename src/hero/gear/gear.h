#pragma once

/// What heroes wear: equipment, trinkets, artifacts with their relics, and gems. It answers the buttons of an item's
/// card and tells the player what came of them. The way in is the hero's page of equip_page.h.
void add_gear();
