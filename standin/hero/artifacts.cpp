// Artifacts are made of relics, gain levels with more of them, and are worn by those who are strong enough.

#include <algorithm>

#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "tables/artifact.h"
#include "tables/item_kinds.h"
#include "tables/relic.h"

namespace {

int64_t relics_held(const Account& account, int32_t relic) {
    const auto held = std::ranges::find(account.relics, relic, &NetRelic::mCfgID);
    return held == account.relics.end() ? 0 : held->mCount;
}

/// Relics come or go; the client hears by how many.
void change_relic(StandIn& servers, int32_t relic, int64_t count) {
    const auto by = static_cast<int32_t>(count);
    auto& relics = servers.account.relics;
    auto held = std::ranges::find(relics, relic, &NetRelic::mCfgID);
    if (held == relics.end()) held = relics.insert(relics.end(), {relic, 0});
    if ((held->mCount += by) <= 0) relics.erase(held);
    servers.push(JexRelicUpdate{{{relic, by}}});
}

/// All of them, with so many fragments, or nothing.
Refusal take_relics(StandIn& servers, const std::vector<ItemCount>& relics, int64_t fragments = 0) {
    std::map<int32_t, int64_t> sum;
    for (const auto& [relic, count] : relics) {
        if (count < 1 || (sum[relic] += count) > relics_held(servers.account, relic)) return TOO_FEW_ITEMS;
    }
    if (const Refusal why = take_price(servers, {{ARTIFACT_SP, fragments}}, GETWAY_RELIC_COMPOSE)) return why;
    for (const auto& [relic, count] : sum) change_relic(servers, relic, -count);
    return GRANTED;
}

/// The lower relics that the player doesn't give he pays for in fragments.
Refusal compose_relic(StandIn& servers, const RelicCsv& relic, const std::vector<CfgCountPair>& given) {
    std::vector<ItemCount> lower;
    int64_t fragments = 0;
    for (const auto& [part, count] : relic.getComposeItems()) {
        const auto offer = std::ranges::find(given, part, &CfgCountPair::mCfgID);
        const int64_t taken = offer == given.end() ? 0 : std::min<int64_t>(offer->mCount, count);
        fragments += part == ARTIFACT_SP ? count : get_artiSp_needed(part, count - taken);
        if (part != ARTIFACT_SP && taken != 0) lower.push_back({part, taken});
    }
    if (const Refusal why = take_relics(servers, lower, fragments)) return why;
    change_relic(servers, relic.mRelicID, 1);
    did(servers, Deed::RelicComposed);
    return GRANTED;
}

Refusal decompose_relic(StandIn& servers, const RelicCsv& relic, int32_t count) {
    if (const Refusal why = take_relics(servers, {{relic.mRelicID, count}})) return why;
    give(servers, {{relic.mApplyID, int64_t{relic.mDeCompSP} * count}}, GETWAY_RELIC_DECOMPOSE);
    return GRANTED;
}

JexRelicOPTResult work_relic(StandIn& servers, const JexRelicOPTSend& ask) {
    const RelicCsv* relic = get_relic_of(ask.mRelicId);
    const bool composing = ask.mOptType == eMSG_COMPOSE_RELIC;
    const int32_t count = composing ? 1 : ask.mRelics.empty() ? 0 : ask.mRelics[0].mCount;
    const Refusal why = !relic      ? REFUSED
                        : composing ? compose_relic(servers, *relic, ask.mRelics)
                                    : decompose_relic(servers, *relic, count);
    return {ask.mOptType, ask.mRelicId, count, why};
}

NetArtifact* find_artifact(Account& account, int64_t artifact) {
    const auto found = std::ranges::find(account.artifacts, artifact, &NetArtifact::mArtiId);
    return found == account.artifacts.end() ? nullptr : &*found;
}

std::vector<ItemCount> parts_of(const ArtifactCsv& row) {
    std::vector<ItemCount> parts = row.getActParts();
    std::erase_if(parts, [](const ItemCount& part) { return part.mCfgID == 0; });
    return parts;
}

Refusal compose_artifact(StandIn& servers, int32_t kind, int64_t& made) {
    const ArtifactCsv* row = get_artifact_of(kind, 0);
    if (const Refusal why = row ? take_relics(servers, parts_of(*row)) : REFUSED) return why;
    made = ++servers.account.next_id;
    servers.account.artifacts.push_back({.mCfgID = kind, .mArtiId = made, .mCount = 1, .mLv = 1});
    servers.push(JexArtifactUpdate{{servers.account.artifacts.back()}});
    did(servers, Deed::ArtifactComposed);
    return GRANTED;
}

Refusal inlay(StandIn& servers, NetArtifact& artifact, const InlaidRelic& relic) {
    const ArtifactCsv* row = get_artifact_of(artifact.mCfgID, artifact.mLv);
    const auto place = static_cast<size_t>(relic.mPosId);
    if (!row || place >= row->mActParts.size() || row->mActParts[place].mCfgID != relic.mCfgID) return REFUSED;
    if (std::ranges::count(artifact.mRelics, relic.mPosId, &InlaidRelic::mPosId) > 0) return ALREADY_TAKEN;
    if (const Refusal why = take_relics(servers, {row->mActParts[place]})) return why;
    artifact.mRelics.push_back(relic);
    servers.push(JexArtifactUpdate{{artifact}});
    return GRANTED;
}

Refusal raise_artifact(StandIn& servers, NetArtifact& artifact) {
    const ArtifactCsv *row = get_artifact_of(artifact.mCfgID, artifact.mLv),
                      *next = get_artifact_of(artifact.mCfgID, artifact.mLv + 1);
    if (!row || !next || artifact.mRelics.size() < parts_of(*row).size()) return NOT_REACHED;
    ++artifact.mLv;  // the next level has slots of its own
    artifact.mRelics.clear();
    servers.push(JexArtifactUpdate{{artifact}});
    HeroBagRecord* wearer = find_hero(servers.account, artifact.mHeroId);
    if (wearer && !may_wear(servers.account, *wearer, next->mLmts)) take_artifact_off(servers, *wearer);
    did(servers, Deed::ArtifactRaised);
    return GRANTED;
}

JexArtifactOPTResult work_artifact(StandIn& servers, const JexArtifactOPTSend& ask) {
    JexArtifactOPTResult done{ask.mOptType, ask.mCfgID, ask.mArtiId, REFUSED};
    NetArtifact* artifact = find_artifact(servers.account, ask.mArtiId);
    if (ask.mOptType == eMSG_COMPOSE_ARTIFACT) {
        done.mRet = compose_artifact(servers, ask.mCfgID, done.mArtiId);
    } else if (artifact && ask.mOptType == eMSG_UP_ARTIFACT) {
        done.mRet = raise_artifact(servers, *artifact);
    } else if (artifact && ask.mOptType == eMSG_INLAY_ARTIFACT && ask.mRelics.size() == 1) {
        done.mRet = inlay(servers, *artifact, ask.mRelics[0]);
    }
    return done;
}

Refusal move_artifact(StandIn& servers, const JexHeroArtifactOPTSend& ask) {
    Account& account = servers.account;
    HeroBagRecord* hero = find_hero(account, ask.mHeroId);
    NetArtifact* artifact = ask.mArtifacts.empty() ? nullptr : find_artifact(account, ask.mArtifacts[0].mDbID);
    const ArtifactCsv* row = artifact ? get_artifact_of(artifact->mCfgID, artifact->mLv) : nullptr;
    if (!hero || !row) return REFUSED;
    const bool on = ask.mOptType != HERO_ARTIFACT_OPT::UNEQUIP;
    if (on && !may_wear(account, *hero, row->mLmts)) return NOT_REACHED;
    take_artifact_off(servers, *hero);
    if (!on) return GRANTED;
    if (HeroBagRecord* other = find_hero(account, artifact->mHeroId)) take_artifact_off(servers, *other);
    artifact->mHeroId = hero->mLogicId;
    worn_by(*hero, ETYPE_ARTIFACT, 0) = {ETYPE_ARTIFACT, artifact->mCfgID, artifact->mArtiId};
    servers.push(JexArtifactUpdate{{*artifact}});
    tell_hero_change(servers, hero->mLogicId,
                     ask.mOptType == HERO_ARTIFACT_OPT::EQUIP ? HERO_PRO_ARTIEQUIP : HERO_PRO_ARTIREPLACE,
                     WornArtifact{0, artifact->mCfgID, artifact->mArtiId});
    return GRANTED;
}

/// One of each of the first kinds, the very first half inlaid and worn; the finest relics are still to be made.
void sort_out_artifacts(Account& account) {
    constexpr size_t kKinds = 5, kWearer = 4;
    constexpr int32_t kFinestRelics = 3, kInlaid = 3;
    std::set<int32_t> kinds;
    std::erase_if(account.artifacts,
                  [&](const NetArtifact& one) { return kinds.size() >= kKinds || !kinds.insert(one.mCfgID).second; });
    std::erase_if(account.relics,
                  [](const NetRelic& relic) { return get_relic_of(relic.mCfgID)->mRelicLv >= kFinestRelics; });
    if (account.artifacts.empty() || account.heroes.size() <= kWearer) return;
    NetArtifact& first = account.artifacts[0];
    const ArtifactCsv* row = get_artifact_of(first.mCfgID, first.mLv);
    for (int32_t place = 0; row && place < kInlaid && place < std::ssize(row->mActParts); ++place) {
        first.mRelics.push_back({row->mActParts[static_cast<size_t>(place)].mCfgID, 1, place});
    }
    first.mHeroId = account.heroes[kWearer].mLogicId;
    worn_by(account.heroes[kWearer], ETYPE_ARTIFACT, 0) = {ETYPE_ARTIFACT, first.mCfgID, first.mArtiId};
}

}  // namespace

void take_artifact_off(StandIn& servers, HeroBagRecord& hero) {
    NetArtifact* worn =
        find_artifact(servers.account, std::exchange(worn_by(hero, ETYPE_ARTIFACT, 0), {ETYPE_ARTIFACT}).mDbID);
    if (!worn) return;
    worn->mHeroId = 0;
    servers.push(JexArtifactUpdate{{*worn}});
    tell_hero_change(servers, hero.mLogicId, HERO_PRO_ARTIUNEQUIP, WornArtifact{});
}

void answer_artifacts(StandIn& servers) {
    servers.for_veteran([&] { sort_out_artifacts(servers.account); });
    servers.on([&](const JexRelicOPTSend& ask) { return work_relic(servers, ask); });
    servers.on([&](const JexArtifactOPTSend& ask) { return work_artifact(servers, ask); });
    servers.on([&](const JexHeroArtifactOPTSend& ask) {
        return JexHeroArtifactOPTBack{ask.mUid, ask.mHeroId, ask.mOptType, move_artifact(servers, ask)};
    });
}
