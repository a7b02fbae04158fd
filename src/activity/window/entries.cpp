#include "activity/window/entries.h"

#include "activity/celebration/windows.h"
#include "common/hub/calendar.h"
#include "gifts/menu_news.h"
#include "tables/activity/ids.h"
#include "tables/double_reward/ids.h"

namespace {

// clang-format off
constexpr ActivityEntry kEntries[] = {
    {SID_ACT_DAILY, ACT_DOUBLE_ID1, 0, "魔王围剿", "全公会一起上，奖励翻倍", 1, "HD3", 0},
    {SID_ACT_DAILY, ACT_DOUBLE_ID2, 0, "双重悬赏", "领地悬赏，奖励翻倍", 2, "HD2", 0},
    {SID_ACT_DAILY, ACT_DOUBLE_ID3, 0, "异界遗迹", "深入遗迹，奖励翻倍", 3, "HD3", 0},
    {SID_ACT_DAILY, ACT_XUNS_ID, 0, "巡视活动", "出城走走，满载而归", 9, "HD3", RID_ACT_602250},
    {SID_ACT_DAILY, ACT_XSTH_ID, 0, "巡视特惠", "出门之前，备足干粮", 10, "HD3", RID_ACT_602260},
    {SID_ACT_DAILY, ACT_EXCH_ID, 0, "闪耀兑换", "每周上新，徽记换好礼", 18, "HD1", RID_ACT_602281},
    {SID_ACT_DAILY, ACT_ZKHD_ID, 2, "钻石周卡", "七天，天天有钻石", 11, "HD1", RID_ACT_602280},
    {SID_ACT_DAILY, ACT_ZKHD_ID, 1, "高级招募周卡", "七天，天天有人敲门", 20, "HD1", RID_ACT_602280},
    {SID_ACT_DAILY, ACT_ZKHD_ID, 3, "许愿币周卡", "七天，天天有愿望", 21, "HD1", RID_ACT_602280},

    {SID_ACT_TIMED, ACT_YJXB_ID, 0, "遗迹探险", "自选宝物，逐层翻找", 7, "HD2", RID_ACT_602320},
    {SID_ACT_TIMED, ACT_RCDH_ID, 0, "限时兑换", "遗迹古币，过期不候", 6, "HD2", RID_ACT_602240},
    {SID_ACT_TIMED, ACT_YJTH_ID, 0, "探险特惠", "每天一箱，钥匙管够", 8, "HD2", RID_ACT_602310},
    {SID_ACT_TIMED, ACT_SMMZ_ID, 0, "沙漠迷阵", "点亮石板，连线开箱", 5, "HD2", RID_ACT_602220},
    {SID_ACT_TIMED, ACT_NSZF_ID, 0, "女神祝福", "心诚则灵，次数也算", 15, "HD2", RID_ACT_602270},
    {SID_ACT_TIMED, ACT_TCCL_ID, 0, "天赐之福", "转动轮盘，赢取材料", 13, "HD2", 0},
    {SID_ACT_TIMED, ACT_TCZS_ID, 0, "天赐之福", "转动轮盘，赢取钻石", 13, "HD2", 0},
    {SID_ACT_TIMED, ACT_MYTL_ID, 0, "命运塔罗", "十张牌，张张有奖", 14, "HD1", RID_ACT_602330},
    {SID_ACT_TIMED, ACT_HDYX_ID, 0, "混沌英雄", "世界缝隙里来的客人", 4, "HD1", 0},
    {SID_ACT_TIMED, ACT_HLXZ_ID, 0, "好礼相赠", "来了就有，每天一份", 16, "HD2", RID_ACT_602340},
    {SID_ACT_TIMED, ACT_PAYFAN_ID, 0, "超值返利", "今日累充，另有回礼", 19, "HD2", RID_ACT_602350},
};
// clang-format on

}  // namespace

std::vector<const ActivityEntry*> running_entries(std::optional<int32_t> category) {
    std::vector<const ActivityEntry*> running;
    for (const ActivityEntry& entry : kEntries) {
        if (entry.category == category.value_or(entry.category) && is_in_its_time(entry.system))
            running.push_back(&entry);
    }
    return running;
}

std::vector<int32_t> getSubActList() {
    const auto has_something = [](int32_t category) {
        if (category == SID_ACT_TIMED) return !running_entries(category).empty();
        return category != SID_ACT_KFQD || has_celebration_tab();
    };
    std::vector<int32_t> offered;
    for (const int32_t category : kActivityKinds) {
        if (is_open_and_not_closed(category) && has_something(category)) offered.push_back(category);
    }
    return offered;
}
