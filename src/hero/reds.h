#pragma once

/// When a hero's card, his grade tab, a kind of the collection, the milestones and a bond bear a red dot.
void add_hero_reds();
