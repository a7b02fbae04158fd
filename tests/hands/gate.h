#pragma once

class StandIn;

/// The short way into the game, past the login's screens.
namespace hands {

/// Makes a new session with a root node ready to play: tables, store and all features, on a line to these servers.
void set_up_game(StandIn& servers);

/// As far as the game server's welcome: the world is there, and asks for its data.
bool pass_gate(StandIn& servers);

/// Until the hall stands and its bars have come to rest.
bool await_hall();

}  // namespace hands
