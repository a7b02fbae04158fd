#pragma once

/// The answers about levels, awakening, locks and the collection's rewards become events, whichever screen is open.
void hear_hero_replies();
