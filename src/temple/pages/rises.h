#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/widget.h"
#include "tables/attribute.h"

/// An attribute as it is now, and what the next level adds: "(+8)", "(MAX)", or nothing.
struct AttrRise {
    std::string name, now, rise;
};

enum class RiseMatch { ByProperty, ByPosition };
/// A line for each of `listed`, which is `now` or `next`. Either of those may be missing: before the first level, and
/// at the last.
std::vector<AttrRise> attr_rises(const AttrOperations& listed, const AttrOperations* now, const AttrOperations* next,
                                 RiseMatch match);
/// The same without anything about a next level.
std::vector<AttrRise> attr_values(const AttrOperations& values);

/// Up to eight such lines: the template "rises".
struct RiseLines {
    struct Line {
        Widget* all;
        Label *name, *now, *rise;
        void bind(Binder& b) { b("", all)("txt_name", name)("txt_front", now)("txt_back", rise); }
    };
    std::array<Line, 8> lines;
    void bind(Binder& b);
    void show(const std::vector<AttrRise>& rises) const;
};
