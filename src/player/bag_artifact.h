#pragma once

#include <string>
#include <vector>

#include "player/bag_object.h"
#include "protocol/artifact.h"
#include "protocol/hero.h"
#include "tables/attribute.h"
#include "tables/relic.h"

struct ArtifactCsv;

/// One artifact: unlike equipment each is one of a kind, with a level and relics of its own.
struct QvBagArtifact : BagObject {
    /// What its record asks for in this place, and whether it is there.
    struct Slot {
        int32_t mCfgID = 0;
        int64_t mCount = 0;
        RelicState state = RSTATE_NONE;
    };

    int32_t mArtiLv = 0;
    int64_t mHeroId = 0;        // who wears it
    std::vector<Slot> mRelics;  // by place, from 0
    AttrOperations mAtrSQ;      // its attributes with those of its relics

    QvBagArtifact() = default;
    QvBagArtifact(int64_t db_id, int32_t cfg_id, int32_t level);
    explicit QvBagArtifact(const NetArtifact& record);

    const ArtifactCsv* get_item_cfg() const;

    /// Takes over what the server says of it.
    void update(const NetArtifact& record);
    std::vector<UserHeroRelic> inlaid_relics() const;

    bool is_equip_enable(int32_t hero_grade, int32_t hero_use_level) const;
    bool can_equip_to(int64_t hero) const;
    void apply_main_attr(QvBagHERO& hero, double factor = 1) const;
    std::string build_artifact_atrs() const;  // as battles take them

    int32_t get_quality() const override;
    ItemDT shown() const override;
    std::vector<TipSection> get_all_attrs(ItmTipViewType view, const QvBagHERO* wearer) const override;
    TipHead get_tip_head() const override;
    double get_my_power(const QvBagHERO* wearer) const override;

    /// A look ahead: the artifact with this relic inlaid, or without it.
    void updateRelicState(int32_t slot, RelicState state);

    bool isMaxStarGrade() const;
    bool isCanStrength() const;  // all its relics are there or can be made
    bool isCanReplace() const;   // nobody wears a better one of its kind, and its wearer could

private:
    void initRelics();
    void update_artifact_props();
};
