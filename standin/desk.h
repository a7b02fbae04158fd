#pragma once

struct Account;

/// Tests have a player with everything in plenty, and so with a red dot on every house. Who plays at a desk has spent
/// most of that on his line-up: what is marked is worth a look.
void settle_down(Account& account);
