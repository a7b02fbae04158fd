#pragma once

#include "engine/layout.h"

class TableView;

/// The crystal's slots in rows of five: locked, empty, cooling, or with a hero. A touch opens what can be done.
class SlotTable {
public:
    /// `place`: an empty panel of the crystal's layout.
    explicit SlotTable(Node& place);
    static void bind_rows(Binder& b);

    /// The first `veiled` places show no hero yet, but for the first `revealed` of them.
    void show(int veiled = 0, int revealed = 0);
    void flash(int from, int to);  // a light over the heroes in these places
    int heroes_shown() const;
    void jump_to(int place);
    Vec2 world_place(int place) const;  // of the first row's, or below it

    static void touch(int place);

private:
    struct Row;
    struct Cell;
    bool shows_hero(int place) const;
    void fill(Cell& cell, int place);

    TableView* table_;
    int veiled_ = 0, revealed_ = 0, flash_from_ = 0, flash_to_ = 0;
};
