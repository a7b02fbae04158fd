#include "player/bag_artifact.h"

#include <algorithm>

#include "base/game_text.h"
#include "player/attr_exe.h"
#include "player/battle_bag.h"
#include "tables/artifact.h"
#include "tables/item_face.h"
#include "tables/power.h"
#include "tables/race_job.h"

QvBagArtifact::QvBagArtifact(int64_t db_id, int32_t cfg_id, int32_t level) : BagObject(db_id, cfg_id), mArtiLv(level) {
    initRelics();
    update_artifact_props();
}

QvBagArtifact::QvBagArtifact(const NetArtifact& record) : BagObject(record.mArtiId, record.mCfgID) { update(record); }

const ArtifactCsv* QvBagArtifact::get_item_cfg() const { return get_artifact_of(mCfgID, mArtiLv); }

void QvBagArtifact::update(const NetArtifact& record) {
    mArtiLv = record.mLv;
    mCount = record.mCount;
    mHeroId = record.mHeroId;
    initRelics();
    for (const InlaidRelic& relic : record.mRelics) {
        const auto place = static_cast<size_t>(relic.mPosId);
        if (relic.mCfgID != 0 && place < mRelics.size()) mRelics[place].state = RSTATE_EQUIPED;
    }
    update_artifact_props();
}

void QvBagArtifact::initRelics() {
    mRelics.clear();
    const ArtifactCsv* row = get_item_cfg();
    if (!row) return;
    for (const ItemCount& part : row->mActParts) mRelics.push_back({part.mCfgID, part.mCount, RSTATE_NONE});
}

void QvBagArtifact::updateRelicState(int32_t slot, RelicState state) {
    const auto place = static_cast<size_t>(slot);
    if (place >= mRelics.size()) return;
    mRelics[place].state = state;
    update_artifact_props();
}

void QvBagArtifact::update_artifact_props() {
    const ArtifactCsv* row = get_item_cfg();
    mAtrSQ = row ? row->mAtrAry : AttrOperations{};
    for (const Slot& slot : mRelics) {
        const RelicCsv* relic = slot.state == RSTATE_EQUIPED ? get_relic_of(slot.mCfgID) : nullptr;
        if (!relic) continue;
        for (const JXAttrExe& given : relic->mReAttr.list) {
            bool merged = false;
            for (JXAttrExe& operation : mAtrSQ.list) {
                if (!operation.is_same_atr_exe(given)) continue;
                operation.mAttVal += given.mAttVal;
                merged = true;
            }
            if (!merged) mAtrSQ.list.push_back(given);
        }
    }
}

std::vector<UserHeroRelic> QvBagArtifact::inlaid_relics() const {
    std::vector<UserHeroRelic> relics;
    for (size_t i = 0; i < mRelics.size(); ++i) {
        if (mRelics[i].state != RSTATE_EQUIPED) continue;
        relics.push_back({mRelics[i].mCfgID, static_cast<int32_t>(mRelics[i].mCount), static_cast<int32_t>(i)});
    }
    return relics;
}

bool QvBagArtifact::is_equip_enable(int32_t hero_grade, int32_t hero_use_level) const {
    const ArtifactCsv* row = get_item_cfg();
    return row && row->is_artifact_enable(hero_grade, hero_use_level);
}

bool QvBagArtifact::can_equip_to(int64_t hero) const {
    const QvBagHERO* unit = get_battle_bag().get_bag_hero(hero);
    return unit && is_equip_enable(unit->mColor, unit->mHeroUseLv);
}

void QvBagArtifact::apply_main_attr(QvBagHERO& hero, double factor) const {
    for (const JXAttrExe& operation : mAtrSQ.list) apply_attr_to(operation, hero, factor);
}

std::string QvBagArtifact::build_artifact_atrs() const {
    std::string text;
    for (const JXAttrExe& operation : mAtrSQ.list) text += operation.atrex_to_string() + "|";
    return text;
}

ItemDT QvBagArtifact::shown() const {
    return {.mCfgID = mCfgID, .mKind = POL_ARTI, .mArtiLv = mArtiLv, .mDbID = mDbID};
}

int32_t QvBagArtifact::get_quality() const {
    const ArtifactCsv* row = get_item_cfg();
    return row ? row->mItemColor : ICLR_GRAY;
}

std::vector<TipSection> QvBagArtifact::get_all_attrs(ItmTipViewType, const QvBagHERO*) const {
    const ArtifactCsv* row = get_item_cfg();
    if (!row) return {};
    std::vector<TipSection> sections;
    if (auto shown = tip_attributes(shown_properties(mAtrSQ)); !shown.empty()) {
        sections.push_back(TipAttributes{get_game_text(1401, "基本属性"), std::move(shown)});
    }
    if (!row->mSkillID.empty() && row->mSkillID[0] > 0) {
        sections.push_back(TipSkill{get_game_text(1402, "装备技能"), row->mSkillID[0], row->mArtifactLv});
    }
    if (!row->get_item_desc().empty()) sections.push_back(TipText{"", row->get_item_desc()});
    return sections;
}

TipHead QvBagArtifact::get_tip_head() const {
    const ArtifactCsv* row = get_item_cfg();
    if (!row) return BagObject::get_tip_head();
    const QualityColors& colors = *get_show_color();
    TipHead head{.title = row->get_item_name(), .color = colors.tc, .outline = colors.oc};
    head.gradeBg = "tips/" + std::string(colors.img[1]) + ".png";
    head.labels.push_back(get_game_text(2179, "穿戴部位：") + get_game_text(2061, "神器"));
    if (const std::string job = row->mItemJob.empty() ? "" : get_job_of(row->mItemJob[0]).mName; !job.empty()) {
        head.labels.push_back(get_game_text(2178, "推荐职业：") + job);
    }
    head.labels.push_back(get_game_text("Dmd119", "穿戴限制") + ":" + row->get_limit_desc());
    return head;
}

double QvBagArtifact::get_my_power(const QvBagHERO* wearer) const {
    std::vector<int32_t> relics;
    for (const UserHeroRelic& relic : inlaid_relics()) relics.push_back(relic.mCfgID);
    if (!wearer) return power_of_artifact(mCfgID, mArtiLv, relics);
    return power_of_artifact(mCfgID, mArtiLv, relics, Wearer{wearer->get_hero_cfg(), wearer->growth_power()});
}

bool QvBagArtifact::isMaxStarGrade() const {
    if (!get_item_cfg() || get_artifact_of(mCfgID, mArtiLv + 1)) return false;
    return std::ranges::all_of(mRelics, [](const Slot& slot) { return slot.state == RSTATE_EQUIPED; });
}

bool QvBagArtifact::isCanStrength() const {
    if (!get_item_cfg() || isMaxStarGrade()) return false;
    return std::ranges::all_of(mRelics, [](const Slot& slot) {
        return slot.state == RSTATE_EQUIPED || get_battle_bag().get_bag_relic(slot.mCfgID) > 0 ||
               get_relic_comState(slot.mCfgID).state == RSTATE_COMPOSE;
    });
}

bool QvBagArtifact::isCanReplace() const {
    return std::ranges::any_of(get_battle_bag().get_artifact_by_hero(), [this](const QvBagArtifact* free) {
        return free->mCfgID == mCfgID && free->mArtiLv > mArtiLv && free->can_equip_to(mHeroId);
    });
}
