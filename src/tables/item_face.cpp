#include "tables/item_face.h"

#include "tables/artifact.h"
#include "tables/item.h"
#include "tables/relic.h"
#include "tables/rune.h"

namespace {

template <class Row>
ItemFace face(PoolKind kind, int32_t id, const Row& row, std::string icon, int32_t quality) {
    return {kind,
            id,
            row.get_item_name(),
            row.get_item_desc(),
            std::move(icon),
            row.get_opacity_res(),
            row.get_opacEx_res(),
            quality};
}

}  // namespace

PoolKind get_item_table(int32_t id) {
    if (const JXItemCsv* item = get_item_of(id)) return item->is_item_kind(IKND_DMD) ? POL_DMDS : POL_ITEM;
    if (get_relic_of(id)) return POL_RELI;
    if (get_artifact_data(id)) return POL_ARTI;
    return get_rune_compose_data(id) ? POL_RUNE : POL_NONE;
}

std::optional<ItemFace> get_item_face(int32_t id) {
    if (const auto* item = get_item_of(id)) {
        return face(get_item_table(id), id, *item, item->get_item_icon(), item->mItemColor);
    }
    if (const auto* relic = get_relic_of(id))
        return face(POL_RELI, id, *relic, relic->get_relic_icon(), relic->mItemColor);
    if (const auto* artifact = get_artifact_data(id)) {
        return face(POL_ARTI, id, *artifact, artifact->get_artifact_icon(), artifact->mItemColor);
    }
    if (const auto* rune = get_rune_compose_data(id)) {
        return face(POL_RUNE, id, *rune, rune->get_rune_icon(), rune->mAttrColor);
    }
    return std::nullopt;
}
