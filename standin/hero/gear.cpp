// What heroes wear that is one of a kind: artifacts with their relics, and gems.

#include <algorithm>

#include "protocol/artifact.h"
#include "protocol/gem.h"
#include "protocol/hero_change.h"
#include "standin/bag.h"
#include "standin/heroes.h"
#include "standin/pages.h"
#include "tables/artifact.h"
#include "tables/gem.h"
#include "tables/relic.h"

namespace {

/// Relics come or go; the client hears by how many.
void change_relic(StandIn& servers, int32_t relic, int32_t by) {
    auto& relics = servers.account.relics;
    auto held = std::ranges::find(relics, relic, &NetRelic::mCfgID);
    if (held == relics.end()) held = relics.insert(relics.end(), {relic, 0});
    if ((held->mCount += by) <= 0) relics.erase(held);
    servers.push(JexRelicUpdate{{{relic, by}}});
}

/// What a relic is made of: fragments, which are items, and lower relics.
void take_material(StandIn& servers, const std::vector<CfgCountPair>& material) {
    for (const CfgCountPair& one : material) {
        if (get_relic_of(one.mCfgID)) {
            change_relic(servers, one.mCfgID, -one.mCount);
        } else {
            change_item(servers, one.mCfgID, -one.mCount);
        }
    }
}

void answer_artifacts(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexRelicOPTSend& ask) {
        take_material(servers, ask.mRelics);
        if (ask.mOptType == eMSG_COMPOSE_RELIC) {
            change_relic(servers, ask.mRelicId, 1);
        } else if (const RelicCsv* relic = get_relic_of(ask.mRelicId); relic && !ask.mRelics.empty()) {
            change_item(servers, relic->mApplyID, relic->mDeCompSP * ask.mRelics[0].mCount);
        }
        return JexRelicOPTResult{ask.mOptType, ask.mRelicId, 1, 0};
    });
    servers.on([&](const JexArtifactOPTSend& ask) {
        JexArtifactOPTResult done{ask.mOptType, ask.mCfgID, ask.mArtiId, 0};
        if (ask.mOptType == eMSG_COMPOSE_ARTIFACT) {
            done.mArtiId = ++account.next_id;
            account.artifacts.push_back({.mCfgID = ask.mCfgID, .mArtiId = done.mArtiId, .mCount = 1, .mLv = 1});
        }
        const auto artifact = std::ranges::find(account.artifacts, done.mArtiId, &NetArtifact::mArtiId);
        if (artifact == account.artifacts.end()) return done.mRet = 1, done;
        for (const InlaidRelic& relic : ask.mRelics) {
            change_relic(servers, relic.mCfgID, -1);
            artifact->mRelics.push_back(relic);
        }
        if (ask.mOptType == eMSG_UP_ARTIFACT && get_artifact_of(artifact->mCfgID, artifact->mLv + 1)) {
            ++artifact->mLv;  // the next level has slots of its own
            artifact->mRelics.clear();
        }
        servers.push(JexArtifactUpdate{{*artifact}});
        return done;
    });
}

void answer_gems(StandIn& servers) {
    Account& account = servers.account;
    const auto find_gem = [&](int64_t id) { return std::ranges::find(account.gems, id, &NetGem::mDbID); };

    servers.on([&](const CSDmdREQ&) {
        in_pages(account.gems, 200, [&](auto some, bool last) { servers.push(SCDmdREQ{std::move(some), last}); });
    });
    servers.on([&, find_gem](const CSDmdOpt& ask) {
        // Requests and results number the same operations alike, but for the last one.
        const auto type = ask.mOptType == MSG_DMDOPT_QAAUTO ? UPDATE_DMD_QAAUTO : static_cast<DmdUpdate>(ask.mOptType);
        SCDmdOpt done{0, type, ask.mDmdID, ask.mDbID, ask.mParam};
        auto gem = find_gem(ask.mDbID);
        if (gem == account.gems.end()) return done.mCodes = 1, done;
        if (const auto* up = std::get_if<DmdOptLvUp>(&ask.mParam)) gem->mDmDLv = up->mNewLv;
        if (const auto* down = std::get_if<DmdOptLvDwn>(&ask.mParam)) gem->mDmDLv = std::max(down->mDwnLv, 1);
        if (const auto* down = std::get_if<DmdOptQaDwn>(&ask.mParam)) gem->mGrade = std::max(down->mDwnQa, 1);
        if (const auto* up = std::get_if<DmdOptQaUp>(&ask.mParam)) {
            ++gem->mGrade;
            for (const auto* used : {&up->mSame, &up->mJobs, &up->mAnys}) {
                for (const DmdQaUpArg& one : *used)
                    std::erase_if(account.gems, [&](auto& g) { return g.mDbID == one.mDbId; });
            }
            gem = find_gem(ask.mDbID);
        }
        servers.push(SCRefDmd{{*gem}});
        return done;
    });
    servers.on([&, find_gem](const CSDmdEqip& ask) {
        HeroBagRecord* hero = find_hero(account, ask.mHeroDb);
        if (!hero) return SCDmdEqip{1, ask.mHeroDb, ask.mOptfor};
        const auto put = [&](HeroBagRecord& who, const DmdHOptInf& gem) {
            HeroEquip& worn = worn_by(who, ETYPE_EQUIPDMD, 0);
            if (const auto before = find_gem(worn.mDbID); before != account.gems.end()) before->mHeroDb = 0;
            if (const auto now = find_gem(gem.mDbId); now != account.gems.end()) now->mHeroDb = who.mLogicId;
            worn.mCfgID = gem.mDmId;
            worn.mDbID = gem.mDbId;
            servers.push(JexMsgHeroUpdate{account.role_id, who.mLogicId,
                                          gem.mDbId != 0 ? HERO_PRO_DMDEQUIP : HERO_PRO_DMDUNEQUIP,
                                          WornArtifact{gem.mSlot, gem.mDmId, gem.mDbId}});
        };
        if (const auto* off = std::get_if<DmdHOptUnEqp>(&ask.mOptArg); off && !off->mSlots.empty()) put(*hero, {});
        if (const auto* on = std::get_if<DmdHOptEquip>(&ask.mOptArg); on && !on->mOptInf.empty())
            put(*hero, on->mOptInf[0]);
        if (const auto* swap = std::get_if<DmdHOptReplace>(&ask.mOptArg); swap && !swap->mOptInf.empty()) {
            if (HeroBagRecord* other = find_hero(account, swap->mHeroDb)) put(*other, {});
            put(*hero, swap->mOptInf[0]);
        }
        return SCDmdEqip{0, ask.mHeroDb, ask.mOptfor};
    });
}

}  // namespace

void answer_gear(StandIn& servers) {
    answer_artifacts(servers);
    answer_gems(servers);
}
