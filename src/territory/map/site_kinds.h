#pragma once

#include <array>

#include "engine/layout.h"

class HeroNode;
class Image;
class Label;

// The marks that some kinds of sites have, as templates of the map's layout.

struct CityMarks {
    static constexpr auto kTemplate = "city_marks";
    Node *smoke, *banner, *hint, *plate, *seat, *vacancy;
    Label *name, *level;
    HeroNode* governor;
    void bind(Binder& b);
};

struct MineMarks {
    static constexpr auto kTemplate = "mine_marks";
    Node *slots, *idle, *digger;
    void bind(Binder& b) { b("slots", slots)("mineTopBg", idle)("mineSkel", digger); }
};

struct InnMarks {
    static constexpr auto kTemplate = "inn_marks";
    Label* name;
    void bind(Binder& b);
};

struct GateMarks {
    static constexpr auto kTemplate = "gate_marks";
    Widget* dot;
    Node* flag;
    void bind(Binder& b) { b("dot", dot)("NdRed", flag); }
};
