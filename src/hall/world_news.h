#pragma once

class QvMsgNode;

/// What the server says while the player is in the hall and no feature of its own answers for: red dots, the castle's
/// earnings, rewards for points.
void hear_world_news(QvMsgNode& world);

/// Whether the castle was already full when the player came back: the campaign then opens its chest by itself. True
/// once.
bool take_full_castle();
