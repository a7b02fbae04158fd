#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"
#include "engine/node.h"

/// Where a widget of a layout lies along one direction, as the file says it: "left 20", "centre", "fill 40",
/// "below title 12". See content/layouts/README.md.
struct PlaceRule {
    enum Side { Start, Centre, End, Fill, Before, After } side = Centre;
    std::string other;  // a widget beside it; "": the parent
    float distance = 0, second = 0;
    float part = 0;  // of the parent, for its centre: "25%"

    static PlaceRule parse(const Json& text, bool upwards);
};

/// Keeps the children of a layout's widget in their places, whenever the widget's size, a text or a picture changes.
/// What code has placed stays where it was put; what it only adds to a row, a column or a grid lies behind the others.
class Places : public Node::Arranger {
public:
    /// Children without a place of their own lie in a row, in a column or in a grid.
    struct Flow {
        enum Kind { None, Row, Column, Grid } kind = None;
        int columns = 1;  // of a grid
        float gap = 0;
        float align = 0.5f;    // of lines in a column: 0 left, 1 right
        bool spread = false;   // in equal cells over the whole width; in a column, with what is free between them
        bool stretch = false;  // in a column: as wide as it, and first higher, by a third at most
        bool fit = true;       // the widget is as large as they are
    };

    explicit Places(const Flow& flow) : flow_(flow) {}
    void add(Node& child, const Json& at);
    /// Words that are neither a place nor the name of another child, each with what may be meant.
    std::map<std::string, std::string> unknown_words(const Node& parent) const;

    void arrange(Node& parent) override;

private:
    /// One direction of one widget.
    struct Axis {
        PlaceRule place;
        std::optional<float> position = {}, length = {};  // as they were put last; code may have changed them since
        float own = 0;                                    // its length before it grew
    };
    struct Entry {
        Weak<Node> node;
        Axis x, y;
        bool flows;
    };
    struct Line;

    static void move(Entry& entry, Vec2 corner);
    void put(Node& parent, Entry& entry);
    void take_new(const Node& parent);
    void put_flow(Node& parent);
    void stretch_column(Size room);
    std::vector<Line> lines();

    Flow flow_;
    std::vector<Entry> entries_;
    bool busy_ = false;
};
