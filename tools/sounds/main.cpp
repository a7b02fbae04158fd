#include <cstdio>
#include <filesystem>
#include <thread>

#include "base/files.h"
#include "base/text.h"
#include "ogg.h"
#include "score.h"
#include "synth.h"

namespace {

/// Plays a score once for all its names. Its second take is "hit~2", which the client finds by itself.
void make(const Score& score, int take, const std::filesystem::path& made) {
    const Sound sound = play(score, take);
    const std::string ending = take > 0 ? "~" + std::to_string(take + 1) + ".ogg" : ".ogg";
    for (const auto name : string_split(score.name, ',')) {
        const bool has_folder = name.find('/') != std::string_view::npos;
        const auto file = made / (has_folder ? "" : "gamesfx") / (std::string(name) + ending);
        std::filesystem::create_directories(file.parent_path());
        if (!write_ogg(file, sound)) std::fprintf(stderr, "sound_maker: can't write %s\n", file.c_str());
    }
}

}  // namespace

/// sound_maker RECIPES MADE: plays every recipe of a folder into MADE, as Ogg files: "click" becomes gamesfx/click.ogg.
int main(int count, char** args) {
    if (count != 3) return 2;
    const std::filesystem::path made = args[2];
    std::vector<Score> scores;
    for (const auto& entry : std::filesystem::directory_iterator(args[1])) {
        const std::string text = read_file(entry.path());
        for (Score& score : read_scores(text)) scores.push_back(std::move(score));
    }
    {
        std::vector<std::jthread> players;
        for (const Score& score : scores) {
            for (int take = 0; take < score.takes; ++take) players.emplace_back([&, take] { make(score, take, made); });
        }
    }
    std::printf("%zu sounds\n", scores.size());
}
