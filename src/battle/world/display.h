#pragma once

/// What the player wants to see of a battle, as his settings say.
struct BattleDisplay {
    BattleDisplay();

    bool life_bars;   // "BarHP"
    bool numbers;     // "TxtHP": of damage, healing and critical hits
    bool every_blow;  // "UnAtkNum": those of ordinary attacks too
    bool shadows;     // "ShadowOn": the discs that figures stand on
};

const BattleDisplay& battle_display();
void UpdateBattleSet();  // the settings have changed; a running battle follows at once
