#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/layout.h"

class List;

/// Every kind of hero of a race, or of all: legends, epic ones and normal ones, each by race and then as the table
/// has them.
using KindsByRarity = std::array<std::vector<int32_t>, 3>;
KindsByRarity getDrawingsData(int32_t race);
std::vector<int32_t> getDrawingsList(int32_t race);  // all three in one row
int32_t getDrawHeroIdx(int32_t unit, int32_t race);  // its place in that row, from 1; 0: it isn't there

/// The collection's page of the tab: a card for every kind, dim while the player has never had one.
class CollectionBook {
public:
    explicit CollectionBook(List& list) : list_(list) {}
    /// The same race again only looks who has been met since; the list stays where the player has it.
    void show(int32_t race);
    static void bind_rows(Binder& b);

private:
    struct Card;
    void add_section(const std::vector<int32_t>& kinds);

    List& list_;
    std::optional<int32_t> race_;
    std::vector<const Card*> cards_;
};
