#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "shapes.h"

struct Insets {
    double left = 0, top = 0, right = 0, bottom = 0;
};

/// One picture to paint.
struct Picture {
    std::string name;   // as the client asks for it
    std::string place;  // the line that describes it
    std::string page;   // pictures that are shown together share pages; "" is a file of its own
    std::string svg;
    double width = 0, height = 0;  // in design units
    double scale = 1;              // pixels a design unit
    Insets insets;                 // of a nine-slice
    std::string hold;              // of a ground
};

/// Reads the recipes of a folder, in the order of the files' names. A line paints one picture or a family:
///
///     page kit                                                    the pages that the next pictures go to
///     let colour=blue                                             a value for the lines that follow in this file
///     A01Btns/button_1_1.png      button 300x96 look=gold slice=40
///     icons/icnrace/race{n:1..8}.png      race 96x96 race={n}     the name's blank runs over a range or list
///     icons/icnhero/{id}.png      portrait 160x160 @units         once for each row of a table, with its columns
///
/// Beside the shape's own values, a line may say `scale` (pixels a design unit), `slice` (what a nine-slice keeps at
/// its left, top, right and bottom), `page`, and `only`, which leaves out those of a family for which it is 0. `hold`,
/// mostly a default of the shape, makes it a ground, which is cut and not stretched: the part of its height, from the
/// top, that keeps its place on every screen.
///
/// In a family, `i` counts from 1; a blank {n:…} also has a count of its own, `ni`. The first line that gives a name
/// wins, so exact paths come before families.
class Recipes {
public:
    /// Tables are looked for beside the recipes first, then in `tables`.
    Recipes(const std::filesystem::path& folder, const std::filesystem::path& tables, Values colours);

    std::vector<Picture> read(const Shapes& shapes, std::set<std::string>& faults) const;

private:
    std::filesystem::path folder_, tables_;
    Values colours_;
};
