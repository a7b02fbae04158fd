#include "hall/tab_scene.h"

#include <algorithm>

#include "tables/gifts/ids.h"
#include "tables/hall/ids.h"
#include "tables/system_ids.h"

const std::array<HallTab, 5>& get_btmbtn_config() {
    static constexpr std::array<HallTab, 5> kTabs = {{
        {"cityBTN",
         SID_CITY,
         RID_CITY,
         1010001,
         1011001,
         "toolbar/icon_zhucheng.png",
         "toolbar/icon_zhucheng_on.png",
         {.right = true, .city = true}},
        {"lordBTN",
         SID_LAND,
         RID_LAND,
         1010002,
         1011002,
         "toolbar/icon_lingdi.png",
         "toolbar/icon_lingdi_on.png",
         {.top = false}},
        {"batBTN",
         SID_BATTLE,
         0,
         1010003,
         1011003,
         "toolbar/icon_zhanyi.png",
         "toolbar/icon_zhanyi_on.png",
         {.left = true}},
        {"advBTN",
         SID_HERO,
         RID_HERO,
         1010004,
         1011004,
         "toolbar/icon_yingxiong.png",
         "toolbar/icon_yingxiong_on.png",
         {}},
        {"guildBTN",
         SID_MAll,
         RID_GIFT,
         1010005,
         1011005,
         "toolbar/icon_shangdian.png",
         "toolbar/icon_shangdian_on.png",
         {.top = false}},
    }};
    return kTabs;
}

const HallTab* find_tab(std::string_view name) {
    const auto& tabs = get_btmbtn_config();
    const auto found = std::ranges::find(tabs, name, &HallTab::name);
    return found == tabs.end() ? nullptr : &*found;
}

std::string get_scn_name(std::string_view tab) { return "SCN" + std::string(tab); }
