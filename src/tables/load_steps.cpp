#include "tables/load_steps.h"

#include "tables/error_text.h"
#include "tables/game_text.h"
#include "tables/skill.h"
#include "tables/status.h"
#include "tables/unit.h"

namespace {

/// One step a file, so that no frame waits for all of them.
void add_texts(std::vector<LoadStep>& steps) {
    steps.push_back({"errors", load_error_code});
    steps.push_back({"tips", load_txt_data});
    steps.push_back({"texts", clear_text_tables});
    for (const std::string& file : list_text_tables()) {
        steps.push_back({"texts of " + file, [file] { load_text_table(file); }});
    }
}

template <TableRow Row>
LoadStep table_step(std::string name) {
    return {std::move(name), [] { table_of<Row>().load(); }};
}

}  // namespace

std::vector<LoadStep> data_load_steps() {
    std::vector<LoadStep> steps;
    add_texts(steps);
    for (LoadStep& step : std::vector<LoadStep>{
             table_step<JXStatuCsv>("statuses"),
             {"units", load_unit_data},
             {"tower defence units", load_unit_td_data},
             {"skills", load_skill_csv},
             table_step<TriggerCsv>("triggers"),
             table_step<AuraCsv>("auras"),
         }) {
        steps.push_back(std::move(step));
    }
    return steps;
}

void load_all_tables() {
    for (const LoadStep& step : data_load_steps()) step.load();
}
