#pragma once

/// The altar, where heroes are promoted, reset and decomposed, and where void heroes find their partner. It opens by
/// SID_ALTAR or the id of one of its pages; the subject is the hero to begin with.
void add_altar();
