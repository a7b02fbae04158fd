#include "player/unit_bag.h"

#include <algorithm>

#include "base/log.h"
#include "player/events.h"
#include "player/hand_downs.h"
#include "player/power_news.h"
#include "tables/unit.h"

// Units come and go

bool UnitBag::add_bag_hero(QvBagHERO unit) {
    const int64_t id = unit.get_db_id();
    if (!unit.get_hero_cfg()) {
        log_line("UnitCFG", {{"iDB", id}, {"cfgid", unit.mCfgID}}, "[lostUnit]");
        return false;
    }
    const auto [kept, is_new] = mHeros.add(id, std::move(unit));
    if (is_new && kept.is_unit_kind(OBJT_HERO)) {
        ++mHerosCount;
        top_.mHeroLv = std::max(top_.mHeroLv, kept.mHeroLv);
        top_.mColorH = std::max(top_.mColorH, kept.mColor);
    }
    if (kept.is_unit_kind(OBJT_ARCHER)) mArcherID = id;
    listed_heroes_.name(id);
    return is_new;
}

void UnitBag::remove_bag_hero(int64_t unit) {
    const QvBagHERO* leaving = get_bag_hero(unit);
    if (!leaving) return;
    if (leaving->is_unit_kind(OBJT_HERO)) --mHerosCount;
    mHeros.remove(unit);
}

template <class Test>
void UnitBag::remove_where(Test test) {
    std::vector<int64_t> gone;
    for (const auto& [id, unit] : mHeros) {
        if (test(unit)) gone.push_back(id);
    }
    for (const int64_t id : gone) remove_bag_hero(id);
}

void UnitBag::initHeroBag(const JexMsgHeroBagInit& page) {
    const PowerNews news;
    mHBagULimit = page.mGridNum;
    listed_heroes_.page();
    for (const HeroBagRecord& record : page.mHeros) {
        listed_heroes_.name(record.mLogicId);
        if (QvBagHERO* hero = get_bag_hero(record.mLogicId)) {
            if (get_unit_data(record.mHeroId)) hero->mCfgID = record.mHeroId;  // every unit here has its row
            hero->init_from_net(patch_from(record));
        } else {
            QvBagHERO made(record.mLogicId, record.mHeroId);
            made.init_from_net(patch_from(record));
            add_bag_hero(std::move(made));
        }
    }
    if (!page.isLast()) return;
    remove_where(
        [this](const QvBagHERO& unit) { return unit.is_unit_kind(OBJT_HERO) && !listed_heroes_.has(unit.mDbID); });
    listed_heroes_.begin();
    needHRedInit = true;
    if (mHerosCount > 0) events().raise(HERO_ALTAR_INIT);
}

void UnitBag::take_training(TrainingType type, const TrainingEntity& entity) {
    QvBagHERO* unit = get_bag_hero(entity.mEntityID);
    if (!unit) {
        if (!add_bag_hero({entity.mEntityID, entity.mEntityID})) return;
        unit = get_bag_hero(entity.mEntityID);
    }
    unit->mHeroLv = entity.mLv;
    if (type == TrainingType::LEAD) unit->mLeaderLv = entity.mLeaderLv;
    unit->update_hero_power();
}

void UnitBag::initTrainingInfo(const JexGetTrainingEntityMsgAck& list) {
    if (!can_train(list.mEntityType)) return;  // heroes and buildings are listed elsewhere
    const PowerNews news;
    for (const TrainingEntity& entity : list.mEntityList) take_training(list.mEntityType, entity);
    remove_where([&](const QvBagHERO& unit) {
        return unit.is_unit_kind(static_cast<int32_t>(list.mEntityType)) &&
               std::ranges::find(list.mEntityList, unit.mCfgID, &TrainingEntity::mEntityID) == list.mEntityList.end();
    });
}

void UnitBag::initTrainingInfo(const JexRltTrainEntityXSC& one) {
    for (const TrainingEntity& entity : one.mEntityList) take_training(one.mEntityType, entity);
}

void UnitBag::updateTrainingInfo(const JexTrainingOpMsgAck& done) {
    if (done.mRet != 0) return;
    QvBagHERO* unit = get_bag_hero(done.mEntityID);
    if (!unit) {
        if (done.mOptType != TrainingOpType::UNLOCK) return;
        return take_training(done.mEntityType, {done.mOptEndLv, done.mEntityID, 1});
    }
    const bool fights = done.mEntityType == TrainingType::ARCHER || unit->mBatTag == 1;
    if (done.mOptType == TrainingOpType::LEADUP) {
        unit->mLeaderLv = done.mOptEndLv;
    } else {
        const double before = unit->get_unit_power();
        unit->mHeroLv = done.mOptEndLv;
        const double now = unit->get_unit_power();
        SHOW_POWER_RISE.ask(now, now - before);
    }
    if (fights) PowerNews::tell();
}

void UnitBag::init_build_list(const std::vector<int32_t>& buildings) {
    for (const int32_t building : buildings) init_build_obj(building);
    remove_where([&](const QvBagHERO& unit) {
        return unit.is_unit_kind(OBJT_BUILD) && std::ranges::find(buildings, unit.mCfgID) == buildings.end();
    });
}

QvBagHERO* UnitBag::init_build_obj(int32_t building) {
    if (building < 1) return nullptr;
    if (!get_bag_hero(building)) add_bag_hero({building, building});
    return get_bag_hero(building);
}

// Questions

template <class Test>
UnitBag::Units UnitBag::units_where(Test test) const {
    Units found;
    for (const auto& [id, unit] : mHeros) {
        if (test(unit)) found.push_back(&unit);
    }
    return found;
}

const QvBagHERO* UnitBag::get_hero_by_cfg(int64_t id) const {
    if (const QvBagHERO* unit = get_bag_hero(id)) return unit;
    const auto found = std::ranges::find_if(mHeros, [&](const auto& entry) { return entry.second.mCfgID == id; });
    return found == mHeros.end() ? nullptr : &found->second;
}

bool UnitBag::has_hero_of(int32_t cfg_id) const {
    return std::ranges::any_of(mHeros, [&](const auto& entry) { return entry.second.mCfgID == cfg_id; });
}

UnitBag::Units UnitBag::get_hero_of(int32_t cfg_id) const {
    return units_where([&](const QvBagHERO& unit) { return unit.mCfgID == cfg_id; });
}

UnitBag::Units UnitBag::get_hero_color_of(int32_t cfg_id, int32_t grade) const {
    return units_where([&](const QvBagHERO& unit) { return unit.mCfgID == cfg_id && unit.mColor == grade; });
}

const QvBagHERO* UnitBag::get_highest_by_cfgID(int32_t cfg_id) const {
    const auto units = get_hero_of(cfg_id);
    const auto best = std::ranges::max_element(units, {}, [](const QvBagHERO* unit) { return unit->mColor; });
    return best == units.end() ? nullptr : *best;
}

UnitBag::Units UnitBag::get_units_by_kind(int32_t kind) const {
    return units_where([&](const QvBagHERO& unit) { return unit.is_unit_kind(kind); });
}

const QvBagHERO* UnitBag::get_unit_by_kind(int32_t kind) const {
    const auto found = std::ranges::find_if(mHeros, [&](const auto& entry) { return entry.second.is_unit_kind(kind); });
    return found == mHeros.end() ? nullptr : &found->second;
}

UnitBag::Units UnitBag::get_units_by_job(int32_t job) const {
    return units_where([&](const QvBagHERO& unit) { return unit.get_hero_cfg()->mUnitJob == job; });
}

UnitBag::Units UnitBag::get_hero_of_race(int32_t race) const {
    return units_where(
        [&](const QvBagHERO& unit) { return unit.is_unit_kind(OBJT_HERO) && unit.get_unit_race() == race; });
}

bool UnitBag::owns_hero(int32_t cfg_id, int32_t grade) const {
    return std::ranges::any_of(mHeros, [&](const auto& entry) {
        const QvBagHERO& unit = entry.second;
        return unit.mCfgID == cfg_id && unit.mColor >= grade && unit.is_unit_kind(OBJT_HERO);
    });
}

void UnitBag::update_heros_power() {
    const PowerNews news;
    for (auto& [id, unit] : mHeros) unit.update_hero_power();
}
