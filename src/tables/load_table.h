#pragma once

#include "tables/load_steps.h"
#include "tables/table.h"

/// Only for the file in which a table lives, which says: `template void load_table<RuneCsvMake>();`
/// So the list of all steps compiles no table's reading.
template <class Row>
void load_table() {
    table_of<Row>().load();
}

/// For small tables: a frame of the loading screen takes several.
template <class... Rows>
LoadStep step_of_tables(std::string name) {
    return {std::move(name), [] { (load_table<Rows>(), ...); }};
}
