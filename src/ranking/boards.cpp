#include "ranking/boards.h"

#include <algorithm>

#include "base/game_text.h"
#include "tables/ranking/ids.h"
#include "tables/task.h"

namespace {

constexpr int32_t kEndlessTower = 20101;
constexpr size_t kOnTheMonument = 8;

// clang-format off
constexpr RankBoard kBoards[] = {
    {RANK_MAIN_STAGE, {2070, "关卡进度榜"}, &stage_score, PKIND_LEVEL, {2036, "本区任意一名玩家关卡进度达到%d"}, RID_RANK_307002},
    {RANK_HERO_GROWTH, {43000002, "英雄养成榜"}, &power_score, PKIND_HEROATTR, {43000008, "本区任意一名玩家英雄养成达到%d"}, RID_RANK_307003},
    {kEndlessTower, {2071, "无尽之塔榜"}, &floor_score, PKIND_ENDLESS, {2037, "本区任意一名玩家无尽之塔达到%d层"}, RID_RANK_307004},
    {RANK_ARCHER, {43000003, "弓手战力榜"}, &power_score, PKIND_GONGJIAN, {43000009, "本区任意一名玩家弓手战力达到%d"}, RID_RANK_307005},
    {RANK_CASTLE, {43000004, "城堡战力榜"}, &power_score, PKIND_CHENGBAO, {43000010, "本区任意一名玩家城堡战力达到%d"}, RID_RANK_307006},
    {RANK_ARMY, {43000005, "远征军战力榜"}, &power_score, PKIND_YUANZHEN, {43000011, "本区任意一名玩家远征军战力达到%d"}, RID_RANK_307007},
    {RANK_LEADER, {43000006, "领军战力榜"}, &power_score, PKIND_LINGJUN, {43000012, "本区任意一名玩家领军战力达到%d"}, RID_RANK_307008},
    {RANK_BUILDING, {43000007, "建筑战力榜"}, &power_score, PKIND_JIANZHU, {43000013, "本区任意一名玩家建筑战力达到%d"}, RID_RANK_307009},
    {RANK_HERO_TRIAL, {2234, "英雄试炼榜"}, &damage_score},
};
// clang-format on

}  // namespace

std::string RankBoard::title() const { return get_game_text(name.id, name.fallback); }

std::span<const RankBoard> monument_boards() { return std::span(kBoards).first(kOnTheMonument); }

const RankBoard* getRankConfigByType(int32_t type) {
    const auto found = std::ranges::find(kBoards, type, &RankBoard::iType);
    return found == std::end(kBoards) ? nullptr : found;
}
