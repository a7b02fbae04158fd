#pragma once

/// Chat, friends, mail, and the cards of other players. What other features may use of them:
///
///     chat/chat.h               the strip with the world's newest lines, and the way into the chat
///     friends/friends_model.h   who is a friend, who is on the black list
///     card/player_card.h        a player's card
///     card/hero_synopsis.h      a hero at a glance
void add_social();

void add_social_reds();
