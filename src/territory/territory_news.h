#pragma once

#include <map>

#include "engine/layout.h"
#include "player/territory_sites.h"

class Label;
class QvLordSCN;
class QvMsgNode;
class TabScene;

/// What is in a mine is kept also while the territory has no tab: the town's mine shows it too.
void hear_mine_details(QvMsgNode& world);

/// A word on something that has appeared on the map.
struct TerritoryTip {
    static constexpr auto kTemplate = "event_tip";
    Label *name, *text;
    void bind(Binder& b) { b("name", name)("text", text); }
};

/// What the server says of the player's sites, for as long as the territory's tab lives. It keeps the registry true,
/// tells those who show sites, and the player when there is something new to find.
class TerritoryNews {
public:
    TerritoryNews(TabScene& tab, QvLordSCN& map);

private:
    template <class Reply>
    void hear_details();
    void take_site(const LandAbstract& site);
    void take_detail(int32_t territory, TerritoryBuildObj detail);
    void take_capture(const JxReqUnlockLandMsgAck& done);
    void tell_change(int32_t territory, const LandItemData& site);
    void showEventTips(const LandRecord& site);

    TabScene& tab_;
    QvLordSCN& map_;
    std::map<int32_t, Node*> tips_;  // on the screen now, by the ids of their texts
};
