#include "standin/neighbours.h"

#include <algorithm>
#include <cmath>

#include "standin/resets.h"
#include "standin/teams.h"
#include "tables/unit.h"

namespace {

constexpr const char* kPeopleNames[kNeighbours + kTravellers] = {
    "北墙不倒翁", "月下磨刀人", "云端渔夫",   "青藤小满", "一箭三只兔", "炉边打盹",   "灰潮退散",   "钟楼第九层",
    "提灯走夜路", "松果将军",   "鲸背上的家", "半块青砖", "晚风寄信",   "不想守城了", "矿洞歌王",   "蘑菇汤加盐",
    "落选的骑士", "白露为霜",   "今天也十连", "塔顶看云", "小锤四十",   "南门卖花人", "雾里数羊",   "三更敲钟",
    "鹿角挂灯笼", "铁皮罐头",   "追风的阿布", "星砂满袋", "慢慢修城墙", "火山烤红薯", "乌鸦信使",   "旧地图",
    "酒馆常客",   "雨后青苔",   "第七把钥匙", "纸船船长", "麦田稻草人", "新来的邻居", "早睡的守卫", "一颗小橡子",
    "远山的号角", "海那边的猫", "沙丘旅人",   "雪线以上", "迷路的商队", "隔壁服老王"};

struct Neighbourhood {
    std::vector<FriendsInfoStruct> people, travellers, others;
};

FriendsInfoStruct person(int64_t id, int32_t place) {
    const auto& heroes = table_of<JXUnitDT>().group(OBJT_HERO);
    const auto icon = heroes.empty() ? nullptr : heroes[static_cast<size_t>(place * 7 + 4) % heroes.size()];
    const int32_t level = kHighestNeighbourLevel - place;
    return {.mUid = id,
            .mUserLv = level,
            .mPower = std::llround(power_of(team_at_level(id, level))),
            .mIcon = icon ? icon->mUnitID : 0,
            .mOffLineTime = place % 3 == 0 ? 0 : static_cast<int32_t>(now_seconds()) - place * 1'700,
            .mStrNick = kPeopleNames[place],
            .mFrame = std::to_string(10001 + place % 8)};
}

Neighbourhood& neighbourhood(Account& account) {
    Neighbourhood& all = account.of<Neighbourhood>();
    if (!all.people.empty()) return all;
    for (int32_t i = 0; i < kNeighbours; ++i) all.people.push_back(person(kFirstNeighbour + i, i));
    for (int32_t i = 0; i < kTravellers; ++i) all.travellers.push_back(person(kFirstTraveller + i, kNeighbours + i));
    return all;
}

}  // namespace

const std::vector<FriendsInfoStruct>& neighbours(Account& account) { return neighbourhood(account).people; }

FriendsInfoStruct* find_person(Account& account, int64_t id) {
    for (auto* people :
         {&neighbourhood(account).people, &neighbourhood(account).travellers, &neighbourhood(account).others}) {
        const auto found = std::ranges::find(*people, id, &FriendsInfoStruct::mUid);
        if (found != people->end()) return &*found;
    }
    return nullptr;
}

void introduce(Account& account, FriendsInfoStruct card) { neighbourhood(account).others.push_back(std::move(card)); }
