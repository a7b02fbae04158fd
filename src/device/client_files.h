#pragma once

/// Puts the folders with the client's resources in the search path, the first one first: what the environment names in
/// CASTLE_CONTENT (the servers on a desk do), downloaded packages, then what was built with the client.
void open_client_files();
