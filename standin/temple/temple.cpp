// The temple: who serves in it and to whom it lends its level, its constellations and statues, the source of magic.

#include <algorithm>

#include "protocol/building.h"
#include "standin/bag.h"
#include "standin/heroes.h"
#include "tables/temple.h"

std::vector<int64_t> priests_of(const Account& account) {
    constexpr size_t kPriests = 5;
    std::vector<const HeroBagRecord*> heroes;
    for (const HeroBagRecord& hero : account.heroes) {
        const bool guest = std::ranges::any_of(account.temple_cells,
                                               [&](const auto& cell) { return cell.second.mHeroID == hero.mLogicId; });
        if (!guest) heroes.push_back(&hero);
    }
    std::ranges::stable_sort(heroes, std::greater(), &HeroBagRecord::mHeroLv);
    std::vector<int64_t> priests;
    for (size_t i = 0; i < std::min(kPriests, heroes.size()); ++i) priests.push_back(heroes[i]->mLogicId);
    return priests;
}

void tell_priests(StandIn& servers) {
    if (servers.account.temple_level > 0) return;  // its own level counts now
    servers.push(JexHeroInfoChangeAck{2, TemplePriests{priests_of(servers.account)}, E_HT_TYPE::REFRESHCELL, 1});
}

namespace {

constexpr int32_t kHighestTemple = 300;

void answer_hero_temple(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexGetHeroTempleMsg& ask) {
        JexGetHeroTempleMsgAck temple{.mUid = ask.mUid,
                                      .mSpiritLv = account.temple_level,
                                      .mCanUpSpirit = account.temple_level > 0 ? kHighestTemple : 0,
                                      .mPriestList = priests_of(account),
                                      .mIsEnd = 1};
        for (const auto& [position, cell] : account.temple_cells) temple.mCellList.push_back(cell);
        return temple;
    });
    servers.on([&](const JexOpHeroMsg& ask) {
        const auto tell_cell = [&](int32_t position) {
            servers.push(JexHeroInfoChangeAck{1, TempleCells{{account.temple_cells[position]}}, ask.mOpType, 1});
        };
        switch (ask.mOpType) {
            case E_HT_TYPE::UNLOCK:
                for (int32_t i = 0; i < std::clamp(ask.mUnlockNum, 1, 10); ++i) {
                    const auto position = static_cast<int32_t>(account.temple_cells.size());
                    account.temple_cells[position] = {CELL_OPEN, 0, position, 0};
                    tell_cell(position);
                }
                break;
            case E_HT_TYPE::LIMIT:
            case E_HT_TYPE::LVUP:
                account.temple_level = std::min(account.temple_level + 1, kHighestTemple);
                servers.push(
                    JexHeroInfoChangeAck{3, TempleLevel{account.temple_level, kHighestTemple, 0}, ask.mOpType, 1});
                break;
            default:
                if (!account.temple_cells.contains(ask.mPos)) return JexOpHeroMsgAck{ask.mOpType, 1};
                account.temple_cells[ask.mPos] = {CELL_OPEN, 0, ask.mPos, ask.mHeroID};  // 0 unless one is placed
                tell_cell(ask.mPos);
                tell_priests(servers);
        }
        return JexOpHeroMsgAck{ask.mOpType, 0};
    });
}

void answer_stars_and_magic(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexGetStarTempleMsg&) { return account.stars; });
    servers.on([&](const JexLightStarMsg& ask) {
        const TStarUpItem* step = get_star_up_cfg(ask.mStarID, ask.mPhase, ask.mLv);
        JexLightStarMsgAck lit{1, ask.mSignType, {ask.mStarID, ask.mPhase, ask.mLv}};
        if (!step || ask.mSignType < 1 || ask.mSignType > 5) return lit;
        account.stars.starTempleList[ask.mSignType - 1] = lit.mStarData;
        lit.mRet = 0;
        return lit;
    });
    servers.on([&](const JexMagicDetailMsg&) {
        JexMagicDetailMsgAck all;
        for (const auto& [race, level] : account.magic)
            all.mStrMagicInfo += std::to_string(race) + "-" + std::to_string(level) + "|";
        return all;
    });
    servers.on([&](const JexMagicUpMsg& ask) {
        const BuildCsvMagic* next = get_build_magic_data(ask.mMagicID, account.magic[ask.mMagicID] + 1);
        const bool paid = next && pay(servers, {{next->mUpCostItem, next->mUpCostItemNum}});
        if (paid) ++account.magic[ask.mMagicID];
        return JexMagicUpMsgAck{paid ? 0 : 1, ask.mMagicID, account.magic[ask.mMagicID]};
    });
}

void answer_statues(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const CSShxREQ&) {
        SCShxREQ all{.mIsEnd = 1};
        for (const auto& [kind, statue] : account.statues) all.mStatues.push_back(statue);
        return all;
    });
    servers.on([&](const CSShxLvUP& ask) {
        const auto statue = account.statues.find(ask.mShxType);
        const ShenXLvUpCsv* now =
            statue == account.statues.end() ? nullptr : get_shenx_cfg(ask.mShxType, statue->second.mLvShenX);
        const bool paid = now && pay(servers, {{get_shx_item_id(ask.mShxType), now->mUpCosts}});
        return SCShxLvUP{paid ? 0 : 1, ask.mShxType, paid ? ++statue->second.mLvShenX : 0};
    });
    servers.on([&](const CSShxPick&) {
        for (auto& [kind, statue] : account.statues) {
            if (statue.mPntGets > 0) change_item(servers, get_shx_item_id(kind), std::exchange(statue.mPntGets, 0));
            statue.mShows.clear();
        }
        return SCShxPick{0};
    });
}

}  // namespace

void answer_temple(StandIn& servers) {
    answer_hero_temple(servers);
    answer_stars_and_magic(servers);
    answer_statues(servers);
}
