#include "standin/neighbours.h"

#include "standin/resets.h"
#include "tables/nickname.h"
#include "tables/unit.h"

namespace {

struct Neighbourhood {
    std::vector<FriendsInfoStruct> people;
};

FriendsInfoStruct neighbour(int64_t id) {
    const auto place = static_cast<int32_t>(id - kFirstNeighbour);
    const auto& heroes = table_of<JXUnitDT>().group(OBJT_HERO);
    const auto icon = heroes.empty() ? nullptr : heroes[static_cast<size_t>(place) % heroes.size()];
    return {.mUid = id,
            .mUserLv = 90 - place,
            .mPower = 2'400'000 - 45'000 * place,
            .mIcon = icon ? icon->mUnitID : 0,
            .mOffLineTime = place % 3 == 0 ? 0 : static_cast<int32_t>(now_seconds()) - place * 1'700,
            .mStrNick = get_random_nickStr(),
            .mFrame = std::to_string(place % 8 + 1)};
}

}  // namespace

const std::vector<FriendsInfoStruct>& neighbours(Account& account) {
    if (account.of<Neighbourhood>().people.empty()) {
        for (int32_t i = 0; i < kNeighbours; ++i)
            account.of<Neighbourhood>().people.push_back(neighbour(kFirstNeighbour + i));
    }
    return account.of<Neighbourhood>().people;
}
