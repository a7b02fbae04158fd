#pragma once

#include "engine/node.h"

class QvBatMgr;

/// How the guide teaches a new player to man his wall: three times he points at a free place and then at a hero in the
/// editor, and twice that hero is dragged to where he is worth more.
struct WallLesson {
    int opens, picks, drags;  // the guide's steps; no drag: 0

    int32_t hero() const;  // a unit
    int32_t goal() const;  // the slot where he is dragged to

    // None while the guide isn't at such a step.
    static const WallLesson* picking();
    static const WallLesson* dragging();
};

/// Tells the guide where each of these steps has its target, for as long as it is on the screen.
Owned<Node> make_line_up_lessons(QvBatMgr& manager);
