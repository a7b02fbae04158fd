#include "player/gear_bags.h"

#include <algorithm>

#include "tables/gem.h"

// Artifacts and relics

void ArtifactBag::take(const NetArtifact& record) {
    const auto [place, is_new] = mArtifacts.try_emplace(record.mArtiId, record);
    if (!is_new) place->second.update(record);
    listed_artifacts_.name(record.mArtiId);
    ++changes_;
}

void ArtifactBag::initArtifactBag(const JexArtifactGet& page) {
    listed_artifacts_.page();
    for (const NetArtifact& record : page.mArtifacts) {
        mArtifacts.erase(record.mArtiId);  // may have become another kind meanwhile, which changes never tell
        take(record);
    }
    if (!page.isLast()) return;
    std::erase_if(mArtifacts, [this](const auto& entry) { return !listed_artifacts_.has(entry.first); });
    listed_artifacts_.begin();
    ++changes_;
}

void ArtifactBag::updateArtifactBag(const JexArtifactUpdate& change) {
    for (const NetArtifact& record : change.mArtifacts) {
        if (record.mCount != 0) {
            take(record);
        } else {
            mArtifacts.erase(record.mArtiId);
            ++changes_;
        }
    }
}

void ArtifactBag::initRelicBag(const JexRelicGet& page) {
    listed_relics_.page();
    for (const NetRelic& record : page.mRelics) {
        if (record.mCount <= 0) continue;
        mRelics.try_emplace(record.mCfgID, record.mCfgID, record.mCfgID).first->second.mCount = record.mCount;
        listed_relics_.name(record.mCfgID);
    }
    if (!page.isLast()) return;
    std::erase_if(mRelics, [this](const auto& entry) { return !listed_relics_.has(entry.first); });
    listed_relics_.begin();
}

void ArtifactBag::updateRelicBag(const JexRelicUpdate& change) {
    for (const NetRelic& record : change.mRelics) {
        QvBagRelic& relic = mRelics.try_emplace(record.mCfgID, record.mCfgID, record.mCfgID).first->second;
        relic.mCount += record.mCount;
        listed_relics_.name(record.mCfgID);
        if (relic.mCount <= 0) mRelics.erase(record.mCfgID);
    }
}

const QvBagArtifact* ArtifactBag::get_equip_artifact(int64_t artifact) const {
    const auto found = mArtifacts.find(artifact);
    return found == mArtifacts.end() ? nullptr : &found->second;
}

std::vector<const QvBagArtifact*> ArtifactBag::get_bag_artifact(int64_t but) const {
    std::vector<const QvBagArtifact*> artifacts;
    for (const auto& [id, artifact] : mArtifacts) {
        if (id != but) artifacts.push_back(&artifact);
    }
    return artifacts;
}

std::vector<const QvBagArtifact*> ArtifactBag::get_artifact_by_hero() const {
    std::vector<const QvBagArtifact*> artifacts = get_bag_artifact();
    std::erase_if(artifacts, [](const QvBagArtifact* artifact) { return artifact->mHeroId > 0; });
    return artifacts;
}

bool ArtifactBag::is_exit_atrifact_type(int32_t cfg_id) const {
    return std::ranges::any_of(mArtifacts, [&](const auto& entry) { return entry.second.mCfgID == cfg_id; });
}

int64_t ArtifactBag::relic_count(int32_t relic) const {
    const auto found = mRelics.find(relic);
    return found == mRelics.end() ? 0 : found->second.mCount;
}

// Gems

void GemBag::add_one_dmd(const QvBagDmD& gem) {
    if (gem.mDbID < 1) return;  // 0 stands for "no gem"
    const auto [place, is_new] = mDmds.try_emplace(gem.mDbID, gem);
    if (!is_new) place->second.copy_from_bag_dmd(gem);
    listed_gems_.name(gem.mDbID);
    ++changes_;
}

void GemBag::initDmdBag(const SCDmdREQ& page) {
    listed_gems_.page();
    for (const NetGem& record : page.mDmds) add_one_dmd(QvBagDmD(record));
    if (!page.isLast()) return;
    std::erase_if(mDmds, [this](const auto& entry) { return !listed_gems_.has(entry.first); });
    listed_gems_.begin();
    ++changes_;
}

void GemBag::updateDmdBag(const SCRefDmd& change) {
    for (const NetGem& record : change.mDmds) add_one_dmd(QvBagDmD(record));
}

void GemBag::remove_bag_dmd(int64_t gem) {
    mDmds.erase(gem);
    ++changes_;
}

const QvBagDmD* GemBag::find_dmd(int64_t gem) const {
    const auto found = mDmds.find(gem);
    return found == mDmds.end() ? nullptr : &found->second;
}

std::vector<const QvBagDmD*> GemBag::get_dmd_ary_all() const {
    std::vector<const QvBagDmD*> gems;
    for (const auto& [id, gem] : mDmds) {
        if (gem.get_item_cfg()) gems.push_back(&gem);
    }
    return gems;
}

namespace {

template <class Test>
int64_t count_where(const std::map<int64_t, QvBagDmD>& gems, Test test) {
    int64_t count = 0;
    for (const auto& [id, gem] : gems) count += test(gem) ? gem.mCount : 0;
    return count;
}

}  // namespace

int64_t GemBag::get_dmd_cfg_count(int32_t cfg_id, int32_t grade) const {
    return count_where(mDmds, [&](const QvBagDmD& gem) { return gem.mCfgID == cfg_id && gem.mGrade == grade; });
}

int64_t GemBag::get_dmd_job_count(int32_t job, int32_t grade) const {
    return count_where(mDmds, [&](const QvBagDmD& gem) { return gem.get_dmd_job() == job && gem.mGrade == grade; });
}

int64_t GemBag::get_dmd_grade_count(int32_t grade) const {
    return count_where(mDmds, [&](const QvBagDmD& gem) { return gem.mGrade == grade; });
}
