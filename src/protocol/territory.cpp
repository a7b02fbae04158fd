#include "protocol/territory.h"

#include "base/log.h"

namespace {

template <class Site, class... Fields>
bool part(Stream& s, TerritoryBuildObj& held, Fields... fields) {
    if (!std::holds_alternative<Site>(held)) held = Site{};
    s(std::get<Site>(held).*fields...);
    return true;
}

/// False where sites of this kind have no short form.
bool stream_abstract(Stream& s, int32_t kind, LandAbstract& site) {
    using City = TerritoryCityObj;
    using Spring = TerritorySpringObj;
    using Market = TerritoryMarketObj;
    using Event = TerritoryEventObj;
    TerritoryBuildObj& held = site.mTerritoryBuild;
    switch (kind) {
        case LAND_TYPE_CITY: return part<City>(s, held, &City::mLv, &City::mOwnerHeroID);
        case LAND_TYPE_MINE:
            part<TerritoryMineObj>(s, held, &TerritoryMineObj::mMinerNum);
            s(site.mMineCoin);
            return true;
        case LAND_TYPE_SPRING:
            return part<Spring>(s, held, &Spring::mBuffID, &Spring::mState, &Spring::mCdTime, &Spring::mCoord);
        case LAND_TYPE_MARKET: return part<Market>(s, held, &Market::mState, &Market::mCoord);
        case LAND_TYPE_INN: return part<TerritoryInnObj>(s, held, &TerritoryInnObj::mState);
        case LAND_TYPE_EVENT:
        case LAND_TYPE_RANDOM_EVENT: return part<Event>(s, held, &Event::mState, &Event::mCoord);
        default: return false;
    }
}

}  // namespace

std::vector<LandAbstract> JxGetLandAbstractMsgAck::sites(const LandKinds& kind_of) const {
    std::vector<LandAbstract> sites;
    Stream s = Stream::reader(mBuildAbstractList);
    for (int32_t i = 0; i < mBuildNum; ++i) {
        LandAbstract site;
        s(site.mTerritoryId);
        if (s.failed()) break;
        if (!stream_abstract(s, kind_of(site.mTerritoryId), site)) {
            log_line("GetLandAbstractMsgAck()", {{"terrId", site.mTerritoryId}}, "[lostTerritoryData]");
            break;
        }
        if (s.failed()) break;
        sites.push_back(std::move(site));
    }
    return sites;
}

void JxGetLandAbstractMsgAck::set_sites(std::vector<LandAbstract> sites, const LandKinds& kind_of) {
    mBuildNum = static_cast<int32_t>(sites.size());
    mBuildAbstractList.clear();
    Stream s = Stream::writer(mBuildAbstractList);
    for (LandAbstract& site : sites) {
        s(site.mTerritoryId);
        stream_abstract(s, kind_of(site.mTerritoryId), site);
    }
}

void add_territory_messages(MessageCatalogue& all) {
    all.add_questions<JxGetLandAbstractMsg, JxGetLandInfoMsg>();
    all.add<JxGetUnlockLandMsg, JxGetUnlockLandMsgAck, JxReqUnlockLandMsg, JxReqUnlockLandMsgAck, JxGetLandInfoMsgAck,
            JxGetLandMineMsgAck, JxGetSpringMsgAck, JxGetLandMarketMsgAck, JxGetInnMsgAck, JxGetLandEventMsgAck,
            JxGetLandAbstractMsgAck>();
}
