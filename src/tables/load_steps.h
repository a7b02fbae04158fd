#pragma once

#include <functional>
#include <string>
#include <vector>

/// One table of the game's data. The login flow runs one step a frame and moves its progress bar; tests and the debug
/// reload run them all at once.
struct LoadStep {
    std::string name;
    std::function<void()> load;
};

/// All steps in their order: texts come first, because rows take their names from them, then constants, then units.
std::vector<LoadStep> data_load_steps();

/// The last of them: `add_gifts_tables` and its like, one for each folder that has a `load.cpp`.
void add_feature_tables(std::vector<LoadStep>& steps);

void load_all_tables();

/// Whether this session has them all: not on the way from one login to the next.
bool are_tables_loaded();

template <class Row>
void load_table();  // see load_table.h

template <class Row>
LoadStep table_step(std::string name) {
    return {std::move(name), load_table<Row>};
}
