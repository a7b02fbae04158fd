#pragma once

#include <map>
#include <vector>

#include "player/bag_artifact.h"
#include "player/bag_gem.h"
#include "player/bag_relic.h"
#include "player/listed_ids.h"

/// Artifacts, each one of a kind, and the relics to inlay in them.
class ArtifactBag {
public:
    std::map<int64_t, QvBagArtifact> mArtifacts;
    std::map<int32_t, QvBagRelic> mRelics;

    void initArtifactBag(const JexArtifactGet& page);
    void updateArtifactBag(const JexArtifactUpdate& change);
    void initRelicBag(const JexRelicGet& page);
    void updateRelicBag(const JexRelicUpdate& change);

    const QvBagArtifact* get_equip_artifact(int64_t artifact) const;
    std::vector<const QvBagArtifact*> get_bag_artifact(int64_t but = 0) const;  // all, without this one
    std::vector<const QvBagArtifact*> get_artifact_by_hero() const;             // those that nobody wears
    bool is_exit_atrifact_type(int32_t cfg_id) const;
    int64_t relic_count(int32_t relic) const;

    uint32_t artifact_changes() const { return changes_; }  // grows with each

protected:
    ListedIds<int64_t> listed_artifacts_;
    ListedIds<int32_t> listed_relics_;

private:
    void take(const NetArtifact& record);

    uint32_t changes_ = 0;
};

/// Gems. Who wears one, the heroes' slots tell.
class GemBag {
public:
    std::map<int64_t, QvBagDmD> mDmds;

    void add_one_dmd(const QvBagDmD& gem);
    void initDmdBag(const SCDmdREQ& page);
    void updateDmdBag(const SCRefDmd& change);
    void remove_bag_dmd(int64_t gem);
    /// Changes a gem in place; nothing where the player doesn't have it.
    template <class Change>
    bool change_dmd(int64_t gem, Change change) {
        const auto found = mDmds.find(gem);
        if (found == mDmds.end()) return false;
        change(found->second);
        ++changes_;
        return true;
    }

    const QvBagDmD* find_dmd(int64_t gem) const;
    std::vector<const QvBagDmD*> get_dmd_ary_all() const;  // those that the tables know
    int64_t get_dmd_cfg_count(int32_t cfg_id, int32_t grade) const;
    int64_t get_dmd_job_count(int32_t job, int32_t grade) const;
    int64_t get_dmd_grade_count(int32_t grade) const;

    uint32_t gem_changes() const { return changes_; }

protected:
    ListedIds<int64_t> listed_gems_;

private:
    uint32_t changes_ = 0;
};
