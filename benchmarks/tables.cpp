#include "base/files.h"
#include "bench.h"
#include "content.h"
#include "split_cells.h"
#include "tables/load_steps.h"

namespace {

/// What the login screen's progress bar stands for.
void load() {
    use_game_content();
    load_all_tables();
}

void split() {
    for (const std::string& name : resource_files().list("tables", ".csv")) {
        const std::string text = resource_files().read(name);
        keep(split_cells(text).data());
    }
}

const bool added = add_figure("loading all tables / splitting their files", 10, load, split);

}  // namespace
