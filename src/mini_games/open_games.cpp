#include "mini_games/open_games.h"

#include <algorithm>

#include "base/game_text.h"
#include "mini_games/game_data.h"
#include "tables/game_text.h"

namespace {

struct GameEntry {
    MiniGame gType;
    int32_t name_id;
    const char* name;
    int32_t descId = 0;
};

constexpr GameEntry kEntries[] = {
    {GT_FRAME, 1965, "框一框", 122601}, {GT_DROP, 1966, "接一接", 122603}, {GT_FIND, 1967, "找一找", 122604},
    {GT_TTXI, 1968, "弹一弹", 122602},  {GT_INN, 2257, "客栈", 122605},    {GT_ALL, 1316, "总进度"},
};

const GameEntry* entry_of(int32_t type) {
    const auto* found = std::ranges::find(kEntries, type, &GameEntry::gType);
    return found == std::end(kEntries) ? nullptr : found;
}

}  // namespace

std::vector<int32_t> getOpenData() {
    std::vector<int32_t> open;
    for (const GameBase& game : get_game_data_mgr().games()) {
        if (game.mStat == 1) open.push_back(game.mGameType);
    }
    return open;
}

bool check_game_is_open(int32_t game) { return std::ranges::count(getOpenData(), game) > 0; }

std::string get_game_name(int32_t game) {
    const GameEntry* entry = entry_of(game);
    return entry ? get_game_text(entry->name_id, entry->name) : "";
}

std::string get_game_description(int32_t game) {
    const GameEntry* entry = entry_of(game);
    return entry && entry->descId ? get_txt_of(entry->descId, "玩法说明") : "";
}

std::string get_cards_title(int32_t type) {
    return type == GT_DROP ? get_game_text(1964, "天降异闻") : get_game_name(type);
}

std::string get_cards_banner(int32_t type) { return "mygame/enter/banner_" + std::to_string(type) + ".png"; }
