#include "territory/map/site_kinds.h"

#include <algorithm>

#include "base/log.h"
#include "common/cells/hero_cell.h"
#include "common/hub/hub.h"
#include "common/hub/likes.h"
#include "common/hub/red_dot.h"
#include "common/hub/server_day.h"
#include "common/hub/tab_scene.h"
#include "common/kit/toast.h"
#include "engine/image.h"
#include "engine/label.h"
#include "mini_games/open_games.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/arena/ids.h"
#include "tables/battle_config.h"
#include "tables/instances/dragon.h"
#include "tables/instances/ids.h"
#include "tables/mini_games/ids.h"
#include "tables/module_rules.h"
#include "tables/relic_run/ids.h"
#include "tables/territory/ids.h"
#include "tables/territory/site_events.h"
#include "tables/tower_defence/ids.h"
#include "territory/map/site_node.h"
#include "territory/windows.h"

void CityMarks::bind(Binder& b) {
    b("smoke", smoke)("captureNode", banner)("appointNode", hint)("buttomBg", plate)("cityName", name)("cityLv", level);
    b("seat", seat)("vacancy", vacancy)("governor", governor);
}

void InnMarks::bind(Binder& b) { b("txt_name", name); }

namespace {

class QvLrdCity : public SiteKind {
public:
    explicit QvLrdCity(QvLordITM& node) : site_(node.site), marks_(node.add_marks<CityMarks>()) {}

    void show() override {
        const bool held = site_.is_captured(), governed = site_.governor() > 0;
        const bool has_seat = site_.sub_type() != CITY_TYPE_VILLAGE;
        marks_.smoke->set_visible(held && !site_.is_castle());  // people are at home
        marks_.banner->set_visible(held && site_.is_castle() && governed);
        marks_.hint->set_visible(held && site_.city() && has_seat && !governed);
        marks_.plate->set_visible(held);
        marks_.name->set_text(site_.mCfgData.mTerritoryName);
        marks_.level->set_text(std::to_string(site_.level()));
        marks_.seat->set_visible(has_seat);
        marks_.vacancy->set_visible(!governed);
        if (!governed) return marks_.governor->clear();
        if (const QvBagHERO* hero = get_battle_bag().get_bag_hero(site_.governor())) {
            marks_.governor->UpdateByBagHero(*hero);
            marks_.governor->showLevel(false);
        }
    }

    void open(SiteButton button) override {
        if (button == BTN_TAG_BATTLE || button == BTN_TAG_UP) create_land_city_box(site_);
        if (button == BTN_TAG_APPOINT) show_governor_window(site_);
    }

private:
    const LandItemData& site_;
    CityMarks& marks_;
};

class QvLrdMine : public SiteKind {
public:
    explicit QvLrdMine(QvLordITM& node) : site_(node.site), marks_(node.add_marks<MineMarks>()) {}

    void show() override {
        const bool works = site_.is_captured() && site_.mine();
        marks_.idle->set_visible(works && site_.miners() == 0);
        marks_.digger->set_visible(works && site_.miners() > 0);
        marks_.slots->remove_children();
        for (int32_t slot = 1; works && slot <= site_.mine()->mMinerNum; ++slot) {
            marks_.slots
                ->add(make_node<Image>(slot <= site_.miners() ? "land/common/miner2.png" : "land/common/miner1.png"))
                .set_name("minerItem" + std::to_string(slot));
        }
    }

    void open(SiteButton) override {
        if (site_.is_captured()) {
            show_mine_popup(site_);
        } else {
            show_mine_challenge(site_);
        }
    }

private:
    const LandItemData& site_;
    MineMarks& marks_;
};

/// A site without marks of its own.
class PlainSite : public SiteKind {
public:
    PlainSite(const LandItemData& site, void (*opens)(const LandItemData&)) : site_(site), opens_(opens) {}
    void open(SiteButton) override { opens_(site_); }

private:
    const LandItemData& site_;
    void (*opens_)(const LandItemData&);
};

void open_market_site(const LandItemData& site) {
    if (!site.is_captured()) return show_common_box(site);
    const auto* market = site.record<TerritoryMarketObj>();
    if (!market || market->mState != 0) return show_market(site);
    show_tips_pop(1886, "该集市已关闭，到其他集市逛逛吧");
}

void open_event_site(const LandItemData& site) {
    const auto* event = site.record<TerritoryEventObj>();
    if (!event || event->mState == EVENT_INIT) return show_common_box(site);
    if (event->mState == EVENT_CLOSE) return show_tips_pop(1888, "该事件已完成，去其他地方看看吧");
    if (site.kind() == LAND_TYPE_EVENT) return log_line("state error", {{"state", int32_t{event->mState}}});
    const JXEventCsv* row = get_cfg_event_data(site.mCfgData.mTerrConfigId);
    if (row && row->is_wanderer()) {
        show_wanderer(site);
    } else {
        show_event_reward(site);
    }
}

void open_inn_site(const LandItemData& site) { get_main_ctrl().onGoToMoudle(SID_INN, site.id()); }

/// One of the five, there while it is his turn.
class QvLrdDragon : public SiteKind {
public:
    explicit QvLrdDragon(const LandItemData& site) : site_(site) {}

    bool is_there() const override {
        return get_modoule_openSt(SID_FIVE) && site_.mCfgData.mTerrConfigId % 10 == get_dragon_turn(get_server_day());
    }
    void open(SiteButton) override { get_main_ctrl().onGoToMoudle(SID_FIVE, site_.id()); }

private:
    const LandItemData& site_;
};

/// Where a gate leads. Without a territory the row holds for all gates of its kind.
struct Gate {
    int32_t kind, territory, system, red;
};
constexpr Gate kGates[] = {
    {LAND_TYPE_PVE, 190001, SID_SKY, RID_TKZC_404000},
    {LAND_TYPE_PVE, 190002, SID_TEST, RID_MRSL_401000},
    {LAND_TYPE_PVE, 190003, SID_CHAL, RID_MSTZ_402000},
    {LAND_TYPE_CVY, 0, SID_CSD, RID_CSD_403000},
    {LAND_TYPE_PVP, 190005, SID_SKILL, 0},
    {LAND_TYPE_PVP, 190006, SID_SCORE, 0},
    {LAND_TYPE_PVP, 190007, SID_KING, 0},
    {LAND_TYPE_PVP, 190009, SID_CHAMPION, 0},
    {LAND_TYPE_TD, 0, BAT_KND_TOWERD, RID_CSD_403001},
};

/// The way into another feature, grey until that is open.
class GateSite : public SiteKind {
public:
    GateSite(QvLordITM& node, const Gate& gate) : node_(node), gate_(gate), marks_(node.add_marks<GateMarks>()) {
        if (gate.red > 0) update_red_func2(*marks_.dot, gate.red);
        for (const auto* news : {&LEVEL_CHANGE, &MAIN_STATE_UPDATE, &LORD_PvP_RED, &LORD_TAB_SHOWN})
            node.listen(*news, [this] { show(); });
    }

    void show() override {
        const bool is_open = get_modoule_openSt(gate_.system);
        node_.show_art(is_open);
        if (node_.art()) node_.art()->set_grey(!is_open);
        marks_.flag->set_visible(is_open && gate_.system == SID_CHAMPION && CHAMPION_LIKES_LEFT.ask() > 0);
    }

    void open(SiteButton) override {
        get_main_ctrl().onGoToMoudle(gate_.system, gate_.kind == LAND_TYPE_CVY ? 0 : node_.site.id());
    }

private:
    QvLordITM& node_;
    const Gate& gate_;
    GateMarks& marks_;
};

class QvLrdSmallGame : public SiteKind {
public:
    explicit QvLrdSmallGame(QvLordITM& node) : node_(node), game_(node.site.mCfgData.mTerrConfigId) {}

    bool is_there() const override { return check_game_is_open(game_) && get_modoule_openSt(SID_MYGAME); }
    void open(SiteButton) override {
        node_.after(
            0.3, [game = game_] { get_main_ctrl().onGoToMoudle(SID_MYGAME, game); }, "open");
    }

private:
    QvLordITM& node_;
    int32_t game_;
};

}  // namespace

std::unique_ptr<SiteKind> make_site_kind(QvLordITM& node) {
    const LandItemData& site = node.site;
    switch (site.kind()) {
        case LAND_TYPE_CITY: return std::make_unique<QvLrdCity>(node);
        case LAND_TYPE_MINE: return std::make_unique<QvLrdMine>(node);
        case LAND_TYPE_SPRING: return std::make_unique<PlainSite>(site, show_common_box);
        case LAND_TYPE_MARKET: return std::make_unique<PlainSite>(site, open_market_site);
        case LAND_TYPE_EVENT:
        case LAND_TYPE_RANDOM_EVENT: return std::make_unique<PlainSite>(site, open_event_site);
        case LAND_TYPE_INN:
            node.add_marks<InnMarks>().name->set_text(site.mCfgData.mTerritoryName);
            return std::make_unique<PlainSite>(site, open_inn_site);
        case LAND_TYPE_DRAGON: return std::make_unique<QvLrdDragon>(site);
        case LAND_TYPE_SMALL_GAME: return std::make_unique<QvLrdSmallGame>(node);
        default: break;
    }
    for (const Gate& gate : kGates) {
        if (gate.kind == site.kind() && (gate.territory == 0 || gate.territory == site.id()))
            return std::make_unique<GateSite>(node, gate);
    }
    log_line("lostTerCreator", {{"Type", site.kind()}, {"TerID", site.id()}});
    return nullptr;
}
