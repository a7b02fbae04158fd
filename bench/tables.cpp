#include <benchmark/benchmark.h>

#include "content.h"
#include "tables/load_steps.h"
#include "tables/unit.h"

/// What the login screen's progress bar stands for: under a second on one core.
static void LoadAllTables(benchmark::State& state) {
    use_game_content();
    for (auto _ : state) load_all_tables();
}
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);

static void FindUnit(benchmark::State& state) {
    use_game_content();
    load_all_tables();
    for (auto _ : state) benchmark::DoNotOptimize(get_unit_data(10608));
}
BENCHMARK(FindUnit);
