#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "base/files.h"
#include "base/text.h"
#include "ogg.h"
#include "score.h"
#include "synth.h"

namespace {

/// Plays a score once for all its names. Its second take is "hit~2", which the client finds by itself. False where one
/// can't be written.
bool make(const Score& score, int take, const std::filesystem::path& made) {
    const Sound sound = play(score, take);
    const std::string ending = take > 0 ? "~" + std::to_string(take + 1) + ".ogg" : ".ogg";
    for (const auto name : string_split(score.name, ',')) {
        const bool has_folder = name.find('/') != std::string_view::npos;
        const auto file = made / (has_folder ? "" : "gamesfx") / (std::string(name) + ending);
        std::filesystem::create_directories(file.parent_path());
        if (write_ogg(file, sound)) continue;
        std::fprintf(stderr, "sound_maker: can't write %s\n", file.c_str());
        return false;
    }
    return true;
}

}  // namespace

/// sound_maker RECIPES MADE: plays a folder's recipes into MADE, as Ogg files: "click" becomes gamesfx/click.ogg. Those
/// that this program has played before aren't played again.
int main(int count, char** args) {
    if (count != 3) return 2;
    const std::filesystem::path made = args[2], memory = made / "gamesfx/played.txt";
    std::set<std::string> faults;
    std::vector<Score> scores = read_scores(args[1], faults);
    for (const auto& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
    if (!faults.empty()) return 1;

    std::string all;
    for (const Score& score : scores) all += score.recipe + "\n";
    if (std::filesystem::exists(memory) &&
        std::filesystem::last_write_time(memory) > std::filesystem::last_write_time(args[0])) {
        const std::string before = read_file(memory);
        const auto played = string_split(before, "\n\n");
        std::erase_if(scores, [&](const Score& score) { return std::ranges::count(played, trim(score.recipe)) > 0; });
    }
    std::filesystem::remove(memory);  // after half of a run nobody knows what has been played
    std::atomic written = true;
    {
        std::vector<std::jthread> players;
        for (const Score& score : scores) {
            for (int take = 0; take < score.takes; ++take) {
                players.emplace_back([&, take] {
                    if (!make(score, take, made)) written = false;
                });
            }
        }
    }
    if (!written) return 1;
    write_file(memory, all);
    std::printf("%zu sounds played\n", scores.size());
}
