#pragma once

/// The player's heroes: their tab, their pages, their gear and the altar.
void add_hero();
