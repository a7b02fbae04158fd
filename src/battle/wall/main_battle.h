#pragma once

#include "common/hub/campaign_tab.h"

/// The battle of the next main stage. It moves the player's progress when it is decided, and gives the tab back when
/// its field has gone up again.
Owned<MainBattle> create_battle_main(CampaignTab& campaign);
