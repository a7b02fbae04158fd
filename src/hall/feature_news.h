#pragma once

class QvMsgNode;

/// The world asks at its start for the data of every feature, also of those that have no screen yet. Their replies get
/// the plainest answer here. A feature that comes to listen by itself (`on_game_world`) takes its lines out.
void hear_feature_news(QvMsgNode& world);
