// Heroes, and who fights where.

#include "protocol/hero.h"

#include "standin/pages.h"
#include "standin/server.h"
#include "tables/battle_config.h"

void answer_hero_growth(StandIn& servers);
void answer_handbook(StandIn& servers);
void answer_bonds(StandIn& servers);
void answer_rivals_heroes(StandIn& servers);
void answer_hero_changes(StandIn& servers);
void answer_gear(StandIn& servers);
void answer_altar(StandIn& servers);

namespace {

std::string& part_of(QvTeamDT& team, TeamMemberType type) {
    switch (type) {
        case TEAM_TYPE_EXFORCE: return team.mstrExforce;
        case TEAM_TYPE_RUNE: return team.mstrRune;
        case TEAM_TYPE_BUILD: return team.mstrBuild;
        case TEAM_TYPE_LEAD: return team.mstrCenturion;
        case TEAM_TYPE_NAME: return team.mstrName;
        default: return team.mstrHero;
    }
}

QvTeamDT& formation(Account& account, const JxCSTeamMdy& change) {
    for (QvTeamDT& team : account.formations) {
        if (team.mKindID == change.mKindID && team.mTeamID == change.mTeamID && team.mTeamType == change.mTeamType) {
            return team;
        }
    }
    return account.formations.emplace_back(
        QvTeamDT{.mTeamID = change.mTeamID, .mKindID = change.mKindID, .mTeamType = change.mTeamType});
}

}  // namespace

void answer_heroes(StandIn& servers) {
    const Account& account = servers.account;

    servers.on([&](const JexMsgHeroBagGet& ask) {
        int32_t page = 0;
        in_pages(account.heroes, 100, [&](auto some, bool last) {
            servers.push(JexMsgHeroBagInit{ask.mUid, std::move(some), account.hero_room, page++, last});
        });
    });
    servers.on([&](const JexHeroLockReq& ask) {
        for (HeroBagRecord& hero : servers.account.heroes) {
            if (hero.mLogicId == ask.mHeroId) hero.mIsLock = ask.mLockSt;
        }
        return JexHeroLockRst{0, ask.mHeroId, ask.mLockSt};
    });
}

void answer_formations(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JxMsgCSTeam&) {
        in_pages(account.formations, 50, [&](auto some, bool last) {
            servers.push(JxMsgTeamSC{0, std::move(some), last});
        });
    });
    servers.on([&](const JxCSTeamPower& report) {
        if (report.mKindID == BAT_KND_MAIN) account.power = report.mPowerT;
        return JxTeamPowerSC{account.role_id, report.mTeamID, report.mKindID, report.mPowerT};
    });
    servers.on([&](const JxCSTeamMdy& ask) {
        QvTeamDT& team = formation(account, ask);
        for (const TeamChange& change : ask.mChanges) part_of(team, change.mType) = change.Conte;
        return JxTeamMdySC{ask.mUid, ask.mTeamID, ask.mKindID, 0};
    });
}

void answer_hero(StandIn& servers) {
    answer_heroes(servers);
    answer_hero_growth(servers);
    answer_handbook(servers);
    answer_bonds(servers);
    answer_rivals_heroes(servers);
    answer_formations(servers);
    answer_hero_changes(servers);
    answer_gear(servers);
    answer_altar(servers);
}
