#include "base/log.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/after_replies.h"
#include "player/change_bag.h"
#include "player/hand_downs.h"
#include "player/messages.h"
#include "player/power_news.h"
#include "player/rune_events.h"
#include "protocol/building.h"
#include "tables/power.h"
#include "tables/temple.h"
#include "tables/temple/ids.h"

namespace {

/// A castle makes every team stronger.
void set_castle_level(int32_t level) {
    const int32_t before = std::exchange(change_battle_bag().mCastleLv, level);
    if (before != level) PowerNews::tell();
}

void hear_castle(QvMsgNode& world) {
    world.on([](const JexGetCastleMsgAck& castle) {
        if (!reply_failed("on_msg_542", castle.mRet)) set_castle_level(castle.mLv);
    });
    world.on([](const JexCastleUpMsgAck& done) {
        if (reply_failed("on_msg_544", done.mRet)) return;
        const double before = cal_my_castle_battle_power();
        set_castle_level(done.mNewLv);
        const double now = cal_my_castle_battle_power();
        SHOW_POWER_RISE.ask(now, now - before);
    });
}

void hear_hero_temple(QvMsgNode& world) {
    world.on([](const JexGetHeroTempleMsgAck& part) { change_battle_bag().initValhallaData(part); });
    world.on([](const JexHeroInfoChangeAck& change) {
        BatOBJBag& bag = change_battle_bag();
        if (const auto* cells = std::get_if<TempleCells>(&change.mProData)) bag.updateValhallaHeroIds(cells->mCellList);
        if (const auto* priests = std::get_if<TemplePriests>(&change.mProData))
            bag.updateValhallaFateIds(priests->mPriestList);
        if (const auto* level = std::get_if<TempleLevel>(&change.mProData)) bag.setVahaState(level->mSpiritLv);
    });
}

/// Only one that stands in that part of the sky.
void take_star(int32_t constellation, const TempleStarItem& star) {
    if (!get_star_data(constellation, star.mStarID)) return log_line("lostStar", {{"id", star.mStarID}});
    change_battle_bag().mStarTemple[static_cast<size_t>(constellation) - 1] = star;
}

void hear_magic_and_stars(QvMsgNode& world) {
    world.on([](const JexMagicDetailMsgAck& parts) {
        if (parts.mRet != 0) return log_line("MsgEr", {{"code", parts.mRet}}, "msg_566");
        change_battle_bag().mMagicInfo = read_level_list(parts.mStrMagicInfo);
        after_replies([] {
            change_battle_bag().update_heros_power();
            update_red_dot(RID_YLSD_304006);
            events().raise(EVN_REF_MAGIC);
        });
    });
    world.on([](const JexGetStarTempleMsgAck& stars) {
        for (int32_t kind = 1; kind <= std::ssize(stars.starTempleList); ++kind)
            take_star(kind, stars.starTempleList[kind - 1]);
        after_replies([] {
            renew_all_powers();
            update_red_dot(RID_YLSD_304004);
            events().raise(EVN_REF_STAR_TEMPLE, 0);
        });
    });
    world.on([](const JexLightStarMsgAck& lit) {
        if (lit.mRet != 0 || lit.mSignType < 1 || lit.mSignType > 5) return;
        take_star(lit.mSignType, lit.mStarData);
        renew_all_powers();
        events().raise(EVN_REF_STAR_TEMPLE, lit.mSignType);
    });
}

void hear_statues(QvMsgNode& world) {
    world.on([](const SCShxREQ& part) {
        change_battle_bag().init_statues(part);
        if (!part.isLast()) return;
        change_battle_bag().update_heros_power();
        update_red_dot(RID_YLSD_304007);
    });
    world.on([](const SCShxLvUP& done) {
        auto& statues = change_battle_bag().mStatues;
        const auto statue = statues.find(done.mShxType);
        if (done.mCodes != 0 || statue == statues.end()) return;
        const int32_t before = std::exchange(statue->second.mLvShenX, done.mNewLv);
        events().raise(MAIN_SHENX_UPDATE, {done.mShxType, before, done.mNewLv});
        update_red_dot(RID_YLSD_304007);
        PowerNews::tell();
    });
    world.on([](const SCShxPick& done) {
        if (done.mCodes != 0) return;
        for (auto& [kind, statue] : change_battle_bag().mStatues) {
            statue.mPntGets = 0;
            statue.mShows.clear();
        }
        events().raise(MAIN_SHENX_UPDATE);
        update_red_dot(RID_YLSD_304007);
    });
}

}  // namespace

void hear_castle_messages(QvMsgNode& world) {
    hear_castle(world);
    hear_rune_messages(world);
    hear_hero_temple(world);
    hear_magic_and_stars(world);
    hear_statues(world);
}
