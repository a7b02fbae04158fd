#include "fuzz/battles.h"

#include <unistd.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "base/files.h"
#include "base/log.h"
#include "battle/sim/battle.h"
#include "tables/battle_skill.h"
#include "tables/formation.h"

namespace {

std::string next_part(std::string_view& input) {
    const size_t end = std::min(input.find("\n--\n"), input.size());
    const std::string part(input.substr(0, end));
    input.remove_prefix(std::min(end + 4, input.size()));
    return part;
}

/// Files that are there for one battle.
struct Folder {
    const std::filesystem::path path =
        std::filesystem::temp_directory_path() / ("castle-fight-" + std::to_string(getpid()));

    Folder() { resource_files().add_folder(path, true); }
    ~Folder() {
        resource_files().remove_folder(path);
        std::error_code error;
        std::filesystem::remove_all(path, error);
    }
};

/// The units 1 to 4 on the player's side: the second on the wall, the others in front of it.
void place_defenders(Battle& battle) {
    for (int32_t unit = 1; unit <= 4; ++unit) {
        const int32_t id = battle.make(OWN_SIDE, unit);
        if (Fighter* fighter = battle.field.find(id)) fighter->at = {200.f * static_cast<float>(unit), 700};
        if (unit == 2) battle.put_on_wall(id, 1, {540, 560});
        battle.settle(id);
    }
}

void paint(BattleGround& ground, std::string_view cells) {
    for (int i = 0; i < std::ssize(cells); ++i) {
        const char cell = cells[static_cast<size_t>(i)];
        ground.set(i % BattleGround::kColumns, 17 + i / BattleGround::kColumns,
                   cell == '#' ? 200 : static_cast<uint8_t>(cell));
    }
}

void check(const BattleField& field) {
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!std::isfinite(fighter.at.x + fighter.at.y + fighter.hp + fighter.shield + fighter.energy)) std::abort();
    }
}

}  // namespace

void play_battles(std::string_view input) {
    const LogCapture quiet;
    const Folder folder;
    const std::string rules = next_part(input);
    const auto rule = [&](char letter) { return rules.find(letter) != std::string::npos; };
    table_of<JXUnitDT>().load_text(next_part(input));
    table_of<BatSkillCsv>().load_text(next_part(input));
    table_of<JXStatuCsv>().load_text(next_part(input));
    table_of<QvformCsv>().load_text("EnterID,MyFormat0,EnFormat0,MyFormat1\n1,b,b,b\n");
    write_file(folder.path / "waves.csv", next_part(input));
    const std::string born = next_part(input);
    for (const char* name : {"borns/b.obj", "borns/yzj/b.obj"}) write_file(folder.path / name, born);
    for (const char* name : {"boss.csv", "map.tds"}) write_file(folder.path / name, next_part(input));
    BattleEntry newcomer{.formation = 1, .layout = 1, .onlookers = 201, .revives = true};
    std::sscanf(next_part(input).c_str(), "%d,%d,%d", &newcomer.unit, &newcomer.count, &newcomer.level);

    Battle battle;
    battle.setup = {.kind = rule('i') ? BAT_KND_AUTO : BAT_KND_MAIN,
                    .ends = rule('b') ? BATEND_BOSS : BATEND_TIME,
                    .players = rule('p')};
    battle.field.watched = true;
    battle.field.tower = rule('t');
    battle.field.sides[FOE_SIDE].move_y = 1000;  // so that they soon meet
    battle.field.map.load("map.tds", battle.field.ground);
    place_defenders(battle);
    battle.prepare();
    battle.waves.add(battle.field, read_wave_file("waves.csv"), 1, rule('n') ? 20 : 0);
    battle.boss.load("boss.csv", 1, 0);
    battle.boss.load_behaviour("boss.csv");
    if (!rule('l')) paint(battle.field.ground, input);
    battle.start();
    if (rule('l')) paint(battle.field.ground, input);  // late
    for (int step = 0; step < 240 && battle.running() && battle.field.alive < 200; ++step) {
        if (step == 5) battle.enter(newcomer);
        battle.step();
        battle.field.cues.clear();
        check(battle.field);
    }
}
