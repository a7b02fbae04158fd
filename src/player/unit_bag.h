#pragma once

#include <vector>

#include "player/bag_hero.h"
#include "player/by_id.h"
#include "player/listed_ids.h"
#include "protocol/building.h"
#include "protocol/hero.h"
#include "protocol/training.h"

/// Every unit of the player: heroes, leaders, expedition armies, the castle's archers and the defence buildings. Those
/// that are no heroes exist once, so their unit's id is theirs too.
class UnitBag {
public:
    ById<int64_t, QvBagHERO> mHeros;
    int32_t mHerosCount = 0;    // heroes only
    int32_t mHBagULimit = 0;    // so many heroes have room
    int64_t mArcherID = 0;      // the castle's archers are one unit; 0: none yet
    bool needHRedInit = false;  // all heroes are there; their red dots wait for the temple

    struct Top {
        int32_t mHeroLv = 1, mColorH = 1;
    };
    const Top& get_top_inf() const { return top_; }  // the best that any hero ever was

    // Units come and go

    /// False where the player has it already, or where no table knows such a unit.
    bool add_bag_hero(QvBagHERO unit);
    void remove_bag_hero(int64_t unit);

    void initHeroBag(const JexMsgHeroBagInit& page);
    void initTrainingInfo(const JexGetTrainingEntityMsgAck& list);
    void initTrainingInfo(const JexRltTrainEntityXSC& one);
    void updateTrainingInfo(const JexTrainingOpMsgAck& done);
    void init_build_list(const std::vector<int32_t>& buildings);
    QvBagHERO* init_build_obj(int32_t building);  // the player's, made if need be; none for an id below 1

    // Questions

    /// Ask again after every message: heroes are used up and decomposed.
    QvBagHERO* get_bag_hero(int64_t unit) { return mHeros.find(unit); }
    const QvBagHERO* get_bag_hero(int64_t unit) const { return mHeros.find(unit); }
    const QvBagHERO* get_hero_by_cfg(int64_t id) const;  // also one of that kind
    bool has_hero_of(int32_t cfg_id) const;
    using Units = std::vector<const QvBagHERO*>;
    Units get_hero_of(int32_t cfg_id) const;
    Units get_hero_color_of(int32_t cfg_id, int32_t grade) const;  // of exactly this grade
    const QvBagHERO* get_highest_by_cfgID(int32_t cfg_id) const;
    Units get_units_by_kind(int32_t kind) const;
    const QvBagHERO* get_unit_by_kind(int32_t kind) const;
    Units get_units_by_job(int32_t job) const;
    Units get_hero_of_race(int32_t race) const;
    bool owns_hero(int32_t cfg_id, int32_t grade) const;  // of this grade or above
    bool getCanAddHeroBag(int32_t more) const { return mHerosCount + more <= mHBagULimit; }

    // All of them

    void update_heros_power();  // one POWER_UPDATE, whoever has changed

protected:
    ListedIds<int64_t> listed_heroes_;

private:
    template <class Test>
    Units units_where(Test test) const;
    template <class Test>
    void remove_where(Test test);
    void take_training(TrainingType type, const TrainingEntity& entity);

    Top top_;
};
