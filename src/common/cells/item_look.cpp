#include "common/cells/item_look.h"

#include <algorithm>

#include "base/numbers.h"
#include "player/bag_equip.h"
#include "tables/artifact.h"
#include "tables/gem.h"
#include "tables/illu.h"
#include "tables/item.h"
#include "tables/relic.h"
#include "tables/rune.h"

namespace {

constexpr int kDigits = 5;  // a longer count gets a unit

std::string star(std::string_view number) { return "icons/icnstar/icon_suipian_star" + std::string(number) + ".png"; }

/// Quality by light, in the order of the colours: purple, orange, red.
std::string glow_of(int32_t quality, bool also_purple) {
    if (quality >= ICLR_RED) return "6";
    if (quality >= ICLR_ORING) return "5";
    return quality >= ICLR_PURPLE && also_purple ? "4" : "";
}

template <class Row>
ItemLook quality_look(PoolKind kind, const Row& row, std::string icon) {
    ItemLook look{.kind = kind,
                  .name = row.get_item_name(),
                  .quality = row.mItemColor,
                  .icon = std::move(icon),
                  .frame = row.get_opacity_res()};
    if (row.is_Opacity_Ex()) look.badge = row.get_opacEx_res();
    return look;
}

void show_stars(ItemLook& look, int32_t count) {
    const auto shown = static_cast<size_t>(std::clamp(count, 0, 5));
    std::fill_n(look.stars.begin(), shown, star("01"));
}

ItemLook item_look(const JXItemCsv& row, const ItemDT& thing) {
    ItemLook look = quality_look(POL_ITEM, row, row.get_item_icon());
    if (row.get_race_apply() > 0) {
        look.whose = row.get_race_res();
        look.whose_frame = row.get_racebg_res();
    }
    show_stars(look, row.mItemStar);
    look.rainbow = !row.get_cai_fangkuang().empty();
    look.fragment = row.is_Frag();
    look.fragments_needed = row.mItemTagNum;
    look.stack_limit = row.mMaxStack;
    if (thing.mCount.value_or(0) != 0) {
        look.count = get_num_show(static_cast<double>(*thing.mCount), {.digits = kDigits});
    }

    const bool material = row.is_item_kind(IKND_ANY) || row.is_item_kind(IKND_FUNC);
    look.glow = glow_of(row.mItemColor, !material);
    if (row.is_item_kind(IKND_EQP)) look.race = row.get_race_apply();
    const bool grows = row.is_item_kind(IKND_EQP) || row.is_item_kind(IKND_SUB);
    look.ring = grows && row.mItemColor >= ICLR_RED && QvBagEQUIP(0, row.mItemID).isMaxStarGrade();
    return look;
}

ItemLook relic_look(const RelicCsv& row, const ItemDT& thing) {
    ItemLook look = quality_look(POL_RELI, row, row.get_relic_icon());
    if (thing.mCount.value_or(0) > 0) look.count = std::to_string(*thing.mCount);
    return look;
}

ItemLook artifact_look(const ArtifactCsv& row, const ItemDT& thing) {
    ItemLook look = quality_look(POL_ARTI, row, row.get_artifact_icon());
    const int32_t color = row.mItemColor - (row.is_Opacity_Ex() ? 1 : 0);
    look.behind = "icons/icngrade/item/artifactTg_" + std::to_string(color) + ".png";
    look.glow = glow_of(row.mItemColor, true);
    if (thing.mCount.value_or(0) > 1) look.count = std::to_string(*thing.mCount);
    return look;
}

/// Five stars in the colours of two tiers that follow each other: 7 is two blue ones after three green ones.
void show_rune_stars(ItemLook& look, int32_t stars) {
    constexpr std::array<std::string_view, 6> kTiers{"00", "03", "04", "05", "01", "02"};
    stars = std::clamp(stars, 0, 25);
    const int32_t tier = (stars + 4) / 5, high = stars == 0 ? 0 : stars - 5 * (tier - 1);
    for (int32_t i = 0; i < 5; ++i) {
        const int32_t shown = i >= 5 - high ? tier : std::max(tier - 1, 0);
        look.stars[static_cast<size_t>(i)] = star(kTiers[static_cast<size_t>(shown)]);
    }
}

ItemLook rune_look(const RuneCsvCompose& row, const ItemDT& thing) {
    ItemLook look{.kind = POL_RUNE,
                  .name = row.get_item_name(),
                  .quality = row.mAttrColor,
                  .icon = row.get_small_icon(),
                  .frame = row.get_opacity_res()};
    if (thing.mStar) show_rune_stars(look, *thing.mStar);
    return look;
}

ItemLook gem_look(const GemCsv& row, const ItemDT& thing) {
    const GemGradeCsv* grade = get_dmd_grade(thing.mGrade.value_or(1));
    const int32_t quality = grade ? grade->mfrmGrd : 1;
    ItemLook look{.kind = POL_DMDS,
                  .name = row.get_item_name(),
                  .quality = quality,
                  .icon = row.get_dmd_icon(),
                  .frame = quality_frame(quality)};
    show_stars(look, grade ? grade->mStarsG : 0);
    if (row.is_real_dmd()) look.gem_level = thing.mDmDLv;
    if (!row.is_any_job()) {
        look.whose = "icons/icnjob/zhiye0" + std::to_string(row.mJobLm) + ".png";
        look.whose_frame = race_frame(quality);
    }
    if (thing.mCount.value_or(0) > 0) look.count = std::to_string(*thing.mCount);
    return look;
}

ItemLook illu_look(const GameIlluCsv& row, const ItemDT& thing) {
    return {.name = row.mIlluName,
            .quality = row.mItemColor,
            .icon = row.getFishRes(),
            .frame = row.getFishBgRes(),
            .count = thing.mCount ? std::to_string(*thing.mCount) : ""};
}

}  // namespace

std::optional<ItemLook> get_item_look(const ItemDT& thing) {
    const int32_t id = thing.mCfgID;
    const bool gem = thing.mKind == POL_DMDS || thing.mGrade;
    if (!gem) {
        if (const auto* row = get_item_of(id)) return item_look(*row, thing);
        if (const auto* row = get_relic_of(id)) return relic_look(*row, thing);
        if (const auto* row = get_artifact_of(id, thing.mArtiLv)) return artifact_look(*row, thing);
        if (const auto* row = get_rune_compose_data(id)) return rune_look(*row, thing);
        if (const auto* row = get_illu_cfg(id)) return illu_look(*row, thing);
    }
    if (const auto* row = get_dmd_cfg(id)) return gem_look(*row, thing);
    return std::nullopt;
}
