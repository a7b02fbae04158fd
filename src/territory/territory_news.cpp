#include "territory/territory_news.h"

#include "base/log.h"
#include "common/kit/toast.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "net/packet_mgr.h"
#include "territory/events.h"
#include "territory/registry.h"

namespace {

int32_t kind_of_site(int32_t territory) {
    const JXTerritoryCsv* row = get_territory_data(territory);
    return row ? row->mTerritoryType : 0;
}

void take_summary(const LandAbstract& summary) {
    LandItemData* site = getLandDataWithId(summary.mTerritoryId);
    if (!site) return;
    const bool stood = site->has_record() && !site->is_used_up();
    const int32_t place = site->mRandomIndex();
    site->setAbstractInfo(summary.mTerritoryBuild);
    site->setIsCapture(true);
    const int32_t kind = site->kind();
    const bool comes_and_goes = kind == LAND_TYPE_RANDOM_EVENT || kind == LAND_TYPE_MARKET || kind == LAND_TYPE_SPRING;
    if (comes_and_goes && !site->is_used_up() && (!stood || site->mRandomIndex() != place))  // not after every break
        events().raise(EVN_SITE_APPEARS, site->id());
    if (kind == LAND_TYPE_MINE || kind == LAND_TYPE_INN || site->is_castle()) ask_for_details(site->id());
    events().raise(MINE_REF_TERDT, {site->id(), kind});
}

void take_details(int32_t territory, TerritoryBuildObj details) {
    LandItemData* site = getLandDataWithId(territory);
    if (!site) return;
    site->setDetailInfo(std::move(details));
    events().raise(MINE_REF_TERDT, {territory, site->kind()});
    if (site->kind() == LAND_TYPE_MINE) events().raise(MINE_ITEM_EVENT, territory);
}

void take_capture(const JxReqUnlockLandMsgAck& done) {
    if (done.mRet != 0) {
        log_line("error", {{"ret", done.mRet}, {"TerID", done.mTerritoryId}}, "解锁领地失败");
        ask_for_details(done.mTerritoryId);  // it may have been used on another device
        if (kind_of_site(done.mTerritoryId) == LAND_TYPE_SPRING) {
            show_pop_tips("温泉还没有热起来");
        } else {
            show_tips_pop(1976, "解锁领地失败");
        }
        return;
    }
    LandItemData* site = getLandDataWithId(done.mTerritoryId);
    if (!site) return;
    site->setIsCapture(true);
    ask_for_details(site->id());
    removeIdFromShowList(site->id());
    events().raise(EVN_NEXT_SITE);
    if (site->is_castle()) events().raise(EVN_NEW_CASTLE);
}

template <class... Reply>
void hear_details(QvMsgNode& world) {
    (world.on([](const Reply& reply) { take_details(reply.mTerritoryId, reply.mTerritoryBuild); }), ...);
}

}  // namespace

void hear_sites(QvMsgNode& world) {
    hear_details<JxGetLandMineMsgAck, JxGetSpringMsgAck, JxGetLandMarketMsgAck, JxGetInnMsgAck, JxGetLandEventMsgAck>(
        world);
    world.on([](const JxGetLandInfoMsgAck& city) {
        if (city.mTerritoryBuild) take_details(city.mTerritoryId, *city.mTerritoryBuild);
    });
    world.on([](const JxReqUnlockLandMsgAck& done) { take_capture(done); });
    world.on([](const JxGetLandAbstractMsgAck& page) {
        for (const LandAbstract& summary : page.sites(kind_of_site)) take_summary(summary);
        if (page.mTerritoryType == LAND_TYPE_MINE) return;  // it doesn't tell which cities are held
        sortUncaptureBuild();
        events().raise(EVN_NEXT_SITE);
    });
}

void ask_for_sites(int32_t kind) { JexSendMsgToS(JxGetLandAbstractMsg{get_role_id(), kind}); }

void ask_for_details(int32_t territory) { JexSendMsgToS(JxGetLandInfoMsg{territory}); }
