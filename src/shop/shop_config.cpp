#include "shop/shop_config.h"

#include <algorithm>

#include "base/game_text.h"
#include "tables/item_kinds.h"
#include "tables/shop/ids.h"
#include "tables/special_items.h"

namespace {

constexpr int32_t UnitAniIds[] = {1505, 1202, 1502, 1302};

}  // namespace

std::string ShopInfo::name() const { return get_game_text(name_text, default_name); }
std::string ShopInfo::backdrop() const { return "shop/beijing0" + std::to_string(bgStyle) + ".png"; }
int32_t ShopInfo::keeper() const { return UnitAniIds[bgStyle - 1]; }

std::span<const ShopInfo> ShopInfos() {
    static const std::vector<int32_t> crystals = {ITEM_JSCOIN1, ITEM_JSCOIN2, ITEM_JSCOIN3, ITEM_JSCOIN4};
    static const ShopInfo all[] = {
        {PTAG_ZAHUO, SHOP_GENERAL, SID_SHOP_10201, 54002001, "杂货商店", {ITM_MY_GEMS, ITM_MY_GOLD}, 4},
        {PTAG_JIFEN, SHOP_POINTS, SID_SHOP_10202, 54002002, "积分商店", {RECRUIT_POINT}, 4},
        {PTAG_MIGONG, SHOP_RELICS, SID_SHOP_10203, 54002003, "遗迹商店", {ITEM_BATCOIN}, 3},
        {PTAG_GONGHUI, SHOP_GUILD, SID_SHOP_10204, 54002004, "公会商店", {ITEM_UNIONCOIN}, 2},
        {PTAG_FENJIE, SHOP_SALVAGE, SID_SHOP_10205, 54002005, "分解商店", {ITEM_DECOMCOIN}, 4},
        {PTAG_JINJI, SHOP_ARENA, SID_SHOP_10206, 54002006, "竞技商店", {ITEM_JJCOIN}, 1},
        {PTAG_JINSHI, SHOP_CRYSTAL, SID_SHOP_10207, 54002007, "晶石商店", crystals, 4},
        {PTAG_GONGXUN, SHOP_MERIT, SID_SHOP_10208, 54002008, "功勋商店", {ITEM_GXCOIN}, 4},
        {PTAG_TDBATTLE, SHOP_TOWER_DEFENCE, SID_SHOP_10210, 54002010, "塔防商店", {ITEM_TDCOIN}, 4},
    };
    return all;
}

const ShopInfo* get_shop_info(int32_t page) {
    const auto all = ShopInfos();
    const auto found = std::ranges::find(all, page, &ShopInfo::page);
    return found == all.end() ? nullptr : &*found;
}
