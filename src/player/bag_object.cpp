#include "player/bag_object.h"

#include "base/game_text.h"
#include "player/bag_artifact.h"
#include "player/bag_equip.h"
#include "player/bag_gem.h"
#include "player/bag_illu.h"
#include "player/bag_relic.h"
#include "player/battle_bag.h"
#include "tables/artifact.h"
#include "tables/gem.h"
#include "tables/illu.h"
#include "tables/item.h"

const QualityColors* BagObject::get_show_color() const { return get_color_table(get_quality()); }

ItemDT BagObject::shown() const { return {.mCfgID = mCfgID, .mCount = mCount, .mKind = POL_ITEM, .mDbID = mDbID}; }

TipHead BagObject::get_tip_head() const { return {.title = "缺失", .labels = {get_game_text(23000088, "未知")}}; }

const JXItemCsv* QvBagITEM::get_item_cfg() const { return get_item_of(mCfgID); }

int32_t QvBagITEM::get_quality() const {
    const JXItemCsv* row = get_item_cfg();
    return row ? row->mItemColor : ICLR_GRAY;
}

std::vector<TipSection> QvBagITEM::get_all_attrs(ItmTipViewType view, const QvBagHERO*) const {
    const JXItemCsv* row = get_item_cfg();
    if (!row) return {};
    std::vector<TipSection> sections;
    if (const std::string& words = row->get_item_desc(); !words.empty()) {
        sections.push_back(TipText{get_game_text(46000009, "道具信息"), words});
    }
    if (view != VTYPE_USE && view != VTYPE_COM) return sections;
    if (row->is_Frag() || row->is_usefunc_item()) {
        int64_t most = get_battle_bag().get_my_unique_item(mCfgID);
        if (row->is_Frag()) most = row->mItemTagNum > 0 ? most / row->mItemTagNum : 0;
        sections.push_back(TipSlider{get_game_text(1407, "使用数量"), most});
    } else if (row->is_selectfunc_item()) {
        sections.push_back(TipChoice{get_game_text(1408, "宝箱内容"), row->mItemHeight[0]});
    }
    return sections;
}

const RelicCsv* QvBagRelic::get_item_cfg() const { return get_relic_of(mCfgID); }

int32_t QvBagRelic::get_quality() const {
    const RelicCsv* row = get_item_cfg();
    return row ? row->mItemColor : ICLR_GRAY;
}

ItemDT QvBagRelic::shown() const { return {.mCfgID = mCfgID, .mCount = mCount, .mKind = POL_RELI}; }

std::vector<TipSection> QvBagRelic::get_all_attrs(ItmTipViewType view, const QvBagHERO*) const {
    const RelicCsv* row = get_item_cfg();
    if (!row) return {};
    std::vector<TipSection> sections;
    if (!row->mRelicDesc.empty()) sections.push_back(TipText{get_game_text(46000009, "道具信息"), row->mRelicDesc});
    if (auto shown = tip_attributes(row->get_prop_show()); !shown.empty()) {
        sections.push_back(TipAttributes{get_game_text(1401, "基本属性"), std::move(shown)});
    }
    if (view == VTYPE_FENJIE) {
        sections.push_back(TipSlider{get_game_text(1407, "使用数量"), get_battle_bag().get_bag_relic(mCfgID)});
    }
    return sections;
}

const GameIlluCsv* QvBagIllu::get_item_cfg() const { return get_illu_cfg(mCfgID); }

int32_t QvBagIllu::get_quality() const { return ICLR_GRAY; }

ItemDT QvBagIllu::shown() const { return {.mCfgID = mCfgID, .mCount = mCount}; }

std::vector<TipSection> QvBagIllu::get_all_attrs(ItmTipViewType, const QvBagHERO*) const {
    const GameIlluCsv* row = get_item_cfg();
    if (!row || row->mIlluDesc.empty()) return {};
    return {TipText{get_game_text(46000009, "道具信息"), row->mIlluDesc}};
}

TipHead QvBagIllu::get_tip_head() const {
    const GameIlluCsv* row = get_item_cfg();
    if (!row) return BagObject::get_tip_head();
    const QualityColors& colors = *get_show_color();
    return {.title = row->mIlluName,
            .color = colors.tc,
            .outline = colors.oc,
            .gradeBg = "tips/" + std::string(colors.img[0]) + ".png",
            .labels = {row->mIlluBranch}};
}

std::vector<TipAttribute> tip_attributes(const std::vector<PropShown>& shown) {
    std::vector<TipAttribute> attributes;
    for (const PropShown& one : shown) {
        attributes.push_back({one.mPropID, one.mPropName, one.mAttVal, one.mMethod});
    }
    return attributes;
}

namespace {

std::unique_ptr<BagObject> make_object(const ItemDT& thing) {
    if (get_dmd_cfg(thing.mCfgID)) {
        auto gem = std::make_unique<QvBagDmD>(thing.mDbID, thing.mCfgID);
        gem->mDmDLv = std::max(thing.mDmDLv, 1);
        gem->mGrade = thing.mGrade.value_or(1);
        return gem;
    }
    if (const JXItemCsv* row = get_item_of(thing.mCfgID)) {
        if (row->is_equip_item()) return std::make_unique<QvBagEQUIP>(thing.mCfgID, thing.mCfgID);
        return std::make_unique<QvBagITEM>(thing.mCfgID, thing.mCfgID);
    }
    if (get_relic_of(thing.mCfgID)) return std::make_unique<QvBagRelic>(thing.mCfgID, thing.mCfgID);
    if (get_artifact_of(thing.mCfgID, thing.mArtiLv)) {
        return std::make_unique<QvBagArtifact>(thing.mDbID, thing.mCfgID, thing.mArtiLv);
    }
    if (get_illu_cfg(thing.mCfgID)) return std::make_unique<QvBagIllu>(thing.mCfgID, thing.mCfgID);
    return nullptr;
}

}  // namespace

std::unique_ptr<BagObject> make_bag_object(const ItemDT& thing) {
    auto made = make_object(thing);
    if (made) made->mCount = thing.mCount.value_or(0);
    return made;
}

double BagObject::get_power_val(int64_t hero) const {
    const QvBagHERO* wearer = get_battle_bag().get_bag_hero(hero);
    const bool gem = dynamic_cast<const QvBagDmD*>(this) != nullptr;
    return get_my_power(wearer && (gem || wearer->is_equip(mCfgID)) ? wearer : nullptr);
}
