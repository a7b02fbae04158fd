#include "common/kit/names.h"

#include <algorithm>
#include <span>

#include "base/game_text.h"
#include "base/log.h"
#include "player/battle_bag.h"
#include "tables/display_res.h"
#include "tables/item.h"
#include "tables/rune.h"
#include "tables/unit.h"

namespace {

struct Name {
    int32_t id;
    int text;  // 0: it never changes
    std::string_view otherwise;
};

constexpr Name kRaces[] = {{1, 2023, "暮光之地"}, {2, 2024, "苍穹之海"}, {3, 2026, "翡翠之森"}, {4, 2025, "赤耀之炎"},
                           {5, 2028, "王权之剑"}, {6, 2029, "混沌之神"}, {11, 2030, "兽人"},    {12, 2031, "虫族"},
                           {13, 2032, "巨魔"},    {14, 2033, "亡灵"},    {21, 2034, "龙族"}};
constexpr Name kQualities[] = {{1, 2042, "灰"}, {2, 2043, "绿"},  {3, 2044, "蓝"}, {4, 2045, "蓝+"},
                               {5, 2046, "紫"}, {6, 2047, "紫+"}, {7, 2048, "橙"}, {8, 2049, "橙+"},
                               {9, 2050, "红"}, {10, 2051, "红+"}};
constexpr Name kJobs[] = {{1, 2052, "战士"}, {2, 2053, "射手"}, {3, 2054, "法师"}, {4, 2055, "辅助"}};
constexpr Name kSlots[] = {{EP_WEAPON, 2056, "武器"}, {EP_CUIRASS, 2057, "胸甲"}, {EP_HELMET, 2058, "帽子"},
                           {EP_SHOES, 2059, "鞋子"},  {EP_JEWELTY, 2060, "饰品"}, {EP_ARTIFACT, 2061, "神器"},
                           {EP_DMDEQUIP, 0, "宝石"}};
constexpr Name kTowers[] = {{20101, 2022, "无尽之塔"}, {20102, 2065, "光明之桥"}, {20103, 2062, "自由之牢"},
                            {20104, 2064, "荣耀之路"}, {20105, 2063, "战争之渊"}, {20106, 2066, "王者之阶"}};
constexpr Name kPoints[] = {
    {1, 2067, "日常"}, {2, 2068, "周常"}, {3, 2069, "图鉴"}, {4, 2070, "关卡进度榜"}, {5, 2071, "无尽之塔榜"}};

std::string name_in(std::span<const Name> names, int32_t id) {
    const auto found = std::ranges::find(names, id, &Name::id);
    if (found == names.end()) return "";
    return found->text > 0 ? get_game_text(found->text, std::string(found->otherwise)) : std::string(found->otherwise);
}

struct QualityColor {
    uint32_t plain, text, outline;
};
/// Qualities by their colour; those with a "+" look like the ones without.
constexpr QualityColor kColors[] = {{0x778899, 0xeeeeee, 0x542f21}, {0x90ee90, 0x96da8f, 0x043903},
                                    {0x00bfff, 0x9cdff2, 0x001733}, {0x9370db, 0xe1b3f4, 0x2c0139},
                                    {0xffdead, 0xf1ce66, 0x452d00}, {0xff3366, 0xe75252, 0x590a0a}};

const QualityColor* color_of(int32_t quality) {
    if (quality < 1 || quality > 10) return nullptr;
    return &kColors[quality < 3 ? quality - 1 : (quality + 1) / 2];
}

}  // namespace

std::string get_race_name_with_id(int32_t race) { return name_in(kRaces, race); }
std::string get_color_name_by_value(int32_t quality) { return name_in(kQualities, quality); }
std::string get_job_name_with_id(int32_t job) { return name_in(kJobs, job); }
std::string get_equipPos_name_by_id(int32_t slot) { return name_in(kSlots, slot); }
std::string get_copy_title_str(int32_t tower_copy) { return name_in(kTowers, tower_copy); }
std::string get_rank_title_str(int32_t point_kind) { return name_in(kPoints, point_kind); }

std::string getItemIconByCfgID(int32_t item) {
    if (const JXItemCsv* row = get_item_of(item)) return row->get_item_icon();
    if (item) log_line("getItemIconByCfgID", {{"cfgid", item}}, "lostItemIcon");
    return "";
}

std::string getRuneIconByCfgID(int32_t rune, bool big) {
    if (const RuneCsvCompose* row = get_rune_compose_data(rune))
        return big ? row->get_rune_icon() : row->get_small_icon();
    if (rune) log_line("getRuneIconByCfgID", {{"cfgid", rune}}, "lostRuneIcon");
    return "";
}

std::string getIconPathWithCfgId(int32_t unit) {
    const JXUnitDT* row = get_unit_data(unit);
    const JXRWuCsv* looks = row && row->is_kind_of(OBJT_HERO) ? row->get_unit_res() : nullptr;
    return looks ? looks->get_head_icon() : "";
}

std::string getIconPathWithDbid(int64_t hero) {
    const QvBagHERO* own = get_battle_bag().get_bag_hero(hero);
    return own ? getIconPathWithCfgId(own->mCfgID) : "";
}

std::string getIconPathByIdx(int32_t tab) {
    return tab >= 0 && tab <= 7 ? "bagIcons/item_00" + std::to_string(tab) + ".png" : "";
}

std::string getHeroZSIconPath(int32_t picture) {
    const bool known = picture == 0 || (picture >= 2000 && picture <= 2005);
    return known ? "hero/" + std::to_string(picture) + ".png" : "";
}

ItemNameColor get_item_name_color_info(int32_t quality) {
    const QualityColor* color = color_of(quality);
    return color ? ItemNameColor{Color::hex(color->text), Color::hex(color->outline)}
                 : ItemNameColor{Color::hex(0xffffff), Color::hex(0x494949)};
}

Color get_item_name_color(int32_t quality) {
    const QualityColor* color = color_of(quality);
    return color ? Color::hex(color->plain) : Color{};
}
