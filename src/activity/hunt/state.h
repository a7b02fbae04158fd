#pragma once

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "base/owner.h"

class Node;
struct ActCsvTreasure;

inline constexpr size_t kHuntSide = 6, kHuntCells = kHuntSide * kHuntSide, kHuntTreasures = 3;

/// What has been found under one of a layer's covers.
struct HuntCell {
    enum Kind { Covered, Coins, Gate, Declined };  // a gate opens where a treasure lay
    Kind kind = Covered;
    int32_t treasure = 0;

    static HuntCell read(int32_t number);  // the server's
};

struct HuntLayer {
    int32_t level = 0;
    std::vector<int32_t> itemList;  // the treasures that the server has hidden
    std::array<HuntCell, kHuntCells> selList;
    std::map<int32_t, int32_t> giftList;  // of the special offer: how often each was had
    bool is_left = false;                 // by a gate, and the server hasn't told of the next one yet

    bool is_playing() const { return itemList.size() == kHuntTreasures; }
    bool has_found(int32_t treasure) const;
    /// A gate is open, and the player must decline it to search on. The last treasure's gate stays.
    bool gate_is_pending() const;
};

/// The treasure hunt: the player chooses three treasures, and looks for them under 36 covers, a key a cover.
class TreasureHunt {
public:
    using Choice = std::array<int32_t, kHuntTreasures>;  // 0: an empty slot

    static const ActCsvTreasure* row();
    const std::optional<HuntLayer>& getTreasureActData() const { return layer_; }
    int32_t getTreasureActLevel() const { return layer_ ? layer_->level : 0; }

    /// The server's treasures, or else those that the player has chosen. One that this layer doesn't offer is none.
    Choice choice() const;
    void choose(const Choice& treasures);

    void hear(Node& world);

private:
    void pass_gate(bool goes_on);
    void updateTreasureTHGift(int32_t gift);

    std::optional<HuntLayer> layer_;
    std::vector<int32_t> treasureCacheReward;
};

inline TreasureHunt& treasure_hunt() { return session().get<TreasureHunt>(); }
void sendTreasureDataMsg();
