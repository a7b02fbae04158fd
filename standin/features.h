#pragma once

class StandIn;

/// Lets every feature say what it answers.
void answer_all_features(StandIn& servers);
