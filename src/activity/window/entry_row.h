#pragma once

#include "engine/action.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/skeleton.h"

/// A banner that leads to an activity, with the time that is left.
struct EntryRow {
    static constexpr auto kTemplate = "entry";
    Image* picture;
    Label *name, *line, *time, *suffix;
    Widget* clock;
    Skeleton* sparkle;
    void bind(Binder& b) {
        b("picture", picture)("Label_name", name)("Label_line", line);
        b("clock", clock)("Label_time", time)("Label_38", suffix)("nmAnim", sparkle);
    }

    /// It swells for a moment first, and takes no second touch meanwhile.
    void opens(std::function<void()> open) const {
        picture->on_click([banner = picture, open = std::move(open)] {
            constexpr int kSwelling = 1;
            if (!banner->runs_action(kSwelling))
                banner->run(sequence({scale_to(0.1, 1.05f), scale_to(0.1, 1.f), call(open)}), kSwelling);
        });
    }
};
