#pragma once

class Node;

/// For as long as the node lives, the server's replies change the model, open and close windows and refresh dots.
void init_union_proxy(Node& msgNd);

/// Forgets the last visit and asks for the player's guild, or for the list where he has none. The reply opens it.
void createUnionUI(int pageTag);
