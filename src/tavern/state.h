#pragma once

#include <map>
#include <optional>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "player/things.h"
#include "protocol/tavern.h"

/// What the server has told of the tavern: the day's draws, and whom the player wishes for. Until it has, nothing is
/// free.
class PubModel {
public:
    /// How often the hero of the wish-hero draw can still come, of how often, until when.
    struct Hope {
        int32_t max = 0, num = 0;
        int64_t time = 0;
    };

    bool is_known() const { return known_; }
    int32_t getRecruitNum(int32_t draw) const { return of(draw).drawn; }
    int32_t getGemDrawNum(int32_t draw) const { return of(draw).for_gems; }
    int32_t getPubSelHero(int32_t draw) const { return of(draw).wished; }  // a unit; 0: none
    const Hope& hope() const { return pubHopeData; }
    int32_t getPubHighHopeNum() const { return mPubHighHopeNum; }  // high draws until the wished hero comes

    /// The wishing page still asks the player to choose somebody.
    bool getWishSelLog() const { return pubWishSelLog; }
    void setWishSelLog(bool asks) { pubWishSelLog = asks; }

    void sendPubInit() const;
    void sendPubSelHeroMsg(int32_t draw, int32_t unit) const;

    void setPubData(const JexMsgPubGet& data);
    void setPubSelHero(int32_t draw, int32_t unit);
    /// Counts a draw, and asks again where it has changed what its reply doesn't tell.
    void take_draw(const JexMsgRecruitBack& reply);

    /// What the heroes gave that were decomposed as they came, summed up until it is shown.
    void setDecItemData(const std::vector<CfgCountPair>& items);
    std::vector<Reward> take_dec_items();

private:
    struct Draw {
        int32_t drawn = 0, for_gems = 0, wished = 0;
    };
    Draw of(int32_t draw) const;
    bool changes_wishes(const JexMsgRecruitBack& reply) const;

    bool known_ = false, pubWishSelLog = true;
    std::map<int32_t, Draw> draws_;
    Hope pubHopeData;
    int32_t mPubHighCount = 0, mPubHighHopeNum = 0;
    std::map<int32_t, int64_t> decItemList;
};
inline PubModel& pub_model() { return session().get<PubModel>(); }

inline constexpr EventKey<> PUB_UPDATE{"PubUpdate"};
