#include "territory/territory_news.h"

#include "base/game_text.h"
#include "base/log.h"
#include "common/hub/tab_scene.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/label.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "territory/events.h"
#include "territory/lord_map.h"

namespace {

constexpr double kTipTime = 3, kTipFade = 0.3;

int32_t kind_of(int32_t territory) {
    const auto record = territory_sites().get_territory_data(territory);
    return record ? record->mTerritoryType : 0;
}

/// What comes and goes, and is worth a word when it has come.
bool appears(int32_t kind) {
    return kind == LAND_TYPE_RANDOM_EVENT || kind == LAND_TYPE_MARKET || kind == LAND_TYPE_SPRING;
}
bool has_details(const LandRecord& site) {
    const int32_t kind = site.mTerritoryType;
    return kind == LAND_TYPE_MINE || kind == LAND_TYPE_INN || (kind == LAND_TYPE_CITY && site.castle);
}

int32_t tip_text_of(const LandRecord& site) {
    switch (site.mTerritoryType) {
        case LAND_TYPE_SPRING: return 35000146;
        case LAND_TYPE_MARKET: return 35000145;
        default: return site.chest ? 35000144 : 0;
    }
}

}  // namespace

void hear_mine_details(QvMsgNode& world) {
    world.on([](const JxGetLandMineMsgAck& mine) {
        LandItemData* site = getLandDataWithId(mine.mTerritoryId);
        if (!site) return;
        site->mDetailInfo = mine.mTerritoryBuild;
        events().raise(MINE_REF_TERDT, {mine.mTerritoryId, site->mCfgData.mTerritoryType});
        events().raise(MINE_ITEM_EVENT, mine.mTerritoryId);
    });
}

TerritoryNews::TerritoryNews(TabScene& tab, QvLordSCN& map) : tab_(tab), map_(map) {
    hear_details<JxGetLandInfoMsgAck>();
    hear_details<JxGetSpringMsgAck>();
    hear_details<JxGetLandMarketMsgAck>();
    hear_details<JxGetInnMsgAck>();
    hear_details<JxGetLandEventMsgAck>();
    tab.listen(MINE_ITEM_EVENT, [this](int32_t mine) {
        if (const LandItemData* site = getLandDataWithId(mine)) map_.update_lord_item_info(mine, *site);
    });
    on_message(tab, [this](const JxReqUnlockLandMsgAck& done) { take_capture(done); });
    on_message(tab, [this](const JxGetLandAbstractMsgAck& page) {
        for (const LandAbstract& site : page.sites(kind_of)) take_site(site);
        sortUncaptureBuild();
        map_.updateRecmmondNode();
    });
    JexSendMsgToS(JxGetLandAbstractMsg{.mUid = get_role_id()});
}

template <class Reply>
void TerritoryNews::hear_details() {
    on_message(tab_, [this](const Reply& reply) {
        if constexpr (requires { reply.mTerritoryBuild.has_value(); }) {
            if (reply.mTerritoryBuild) take_detail(reply.mTerritoryId, *reply.mTerritoryBuild);
        } else {
            take_detail(reply.mTerritoryId, reply.mTerritoryBuild);
        }
    });
}

void TerritoryNews::take_site(const LandAbstract& site) {
    LandItemData* item = getLandDataWithId(site.mTerritoryId);
    if (!item) return;
    item->mDetailInfo = site.mTerritoryBuild;
    item->setIsCapture(1);
    if (appears(item->mCfgData.mTerritoryType)) {
        map_.add_event_item(site.mTerritoryId, *item);
        showEventTips(item->mCfgData);
    }
    if (has_details(item->mCfgData)) JexSendMsgToS(JxGetLandInfoMsg{site.mTerritoryId});
    tell_change(site.mTerritoryId, *item);
}

void TerritoryNews::take_detail(int32_t territory, TerritoryBuildObj detail) {
    LandItemData* item = getLandDataWithId(territory);
    if (!item) return;
    item->mDetailInfo = std::move(detail);
    tell_change(territory, *item);
}

void TerritoryNews::take_capture(const JxReqUnlockLandMsgAck& done) {
    if (done.mRet != 0) {
        log_line("error", {{"ret", done.mRet}, {"TerID", done.mTerritoryId}}, "解锁领地失败");
        show_tips_pop(1976, "解锁领地失败");
        return;
    }
    LandItemData* item = getLandDataWithId(done.mTerritoryId);
    if (!item) return;
    item->setIsCapture(1);
    JexSendMsgToS(JxGetLandInfoMsg{done.mTerritoryId});
    removeIdFromShowList(done.mTerritoryId);
    map_.updateRecmmondNode();
    if (item->mCfgData.castle) events().raise(EVN_NEW_CASTLE);
}

void TerritoryNews::tell_change(int32_t territory, const LandItemData& site) {
    map_.update_lord_item_info(territory, site);
    events().raise(MINE_REF_TERDT, {territory, site.mCfgData.mTerritoryType});
}

/// One for each kind of news; they stand below each other.
void TerritoryNews::showEventTips(const LandRecord& site) {
    const int32_t text = tip_text_of(site);
    if (tips_.contains(text)) return;
    auto made = make_row<TerritoryTip>(tab_.layout());
    made->row.name->set_text(site.mTerritoryName);
    made->row.text->set_text(text > 0 ? get_game_text(text) : "");
    made->set_anchor({0.5f, 0.5f});
    made->set_position({tab_.size().w / 2, tab_.size().h - 270 - 140 * static_cast<float>(tips_.size())});
    Node& tip = tab_.add(std::move(made), 10000);
    tips_[text] = &tip;
    tip.run(sequence({wait(kTipTime), fade_to(kTipFade, 0), call([this, text] { tips_.erase(text); }), remove_self()}));
}
