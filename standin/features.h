#pragma once

class StandIn;

/// Lets everything say what it answers. Shares of the account are given in this order, too, and of two answers to one
/// request the later holds.
void answer_all_features(StandIn& servers);

/// Only `answer_tavern` and its like, one for each folder that has a feature's name, in the order of CMakeLists.txt.
void answer_each_feature(StandIn& servers);
