#pragma once

class QvMsgNode;

/// The world asks at its start for the data of every feature, also of those that have no screen yet. Their replies get
/// the plainest answer here; a feature that listens on the same node later takes that answer's place.
void hear_feature_news(QvMsgNode& world);
