#include "territory/tab/lord_affairs.h"

#include <algorithm>

#include "app/colours.h"
#include "app/events.h"
#include "base/game_text.h"
#include "base/log.h"
#include "battle/course/result.h"
#include "common/hub/hub.h"
#include "common/hub/new_day.h"
#include "common/hub/server_day.h"
#include "common/kit/share_height.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "mini_games/open_games.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "protocol/mini_game.h"
#include "tables/instances/dragon.h"
#include "tables/mini_games/ids.h"
#include "tables/territory/ids.h"
#include "tables/territory/prerogative.h"
#include "territory/events.h"
#include "territory/registry.h"

namespace {

constexpr int32_t kInnSite = 15001, kDragonSites = 180000;  // and the dragon's number

struct GameTrip {
    int id;
    MiniGame game;
    int32_t name;
    const char* plain_name;
};
constexpr GameTrip travelData[] = {{1, GT_FRAME, 1965, "框一框"},
                                   {2, GT_DROP, 1966, "接一接"},
                                   {3, GT_FIND, 1967, "找一找"},
                                   {4, GT_TTXI, 1968, "弹一弹"}};

struct TravelRow {
    static constexpr auto kTemplate = "Panel_travelItem";
    Widget* row;
    Image* picture;
    Label* name;
    void bind(Binder& b) { b.self(row)("Image_di", picture)("Label_name", name); }
};

struct BuffRow {
    static constexpr auto kTemplate = "Panel_buffItem";
    Image *ground, *icon;
    Label* name;
    RichText* words;
    void bind(Binder& b) { b("Image_di", ground)("icon", icon)("Label_name", name)("Label_desc", words); }

    void show(const JXPrerogativeCsv& buff) {
        if (!buff.getBuffBgRes().empty()) ground->set_picture(buff.getBuffBgRes());
        icon->set_picture(buff.getBuffIcon());
        name->set_text(buff.mPrivilegeName);
        const Color bright = c3b_parse(buff.getBuffNameColor());
        name->set_color(bright);
        const TextStyle style = theme_text("body");
        std::vector<RichElement> runs = read_color_runs(buff.mPrivilegeDesc, style);
        for (RichElement& run : runs) {  // what stands out on paper wouldn't here
            auto* coloured = std::get_if<RichWords>(&run);
            if (coloured && coloured->style != style) coloured->style.color = bright;
        }
        words->set(std::move(runs));
    }
};

struct DragonRow {
    static constexpr auto kTemplate = "Panel_item";
    Widget* row;
    Image* ground;
    Label *name, *words;
    Node* mask;
    void bind(Binder& b) { b.self(row)("Image_di", ground)("Label_open", name)("Label_desc", words)("Image_mb", mask); }

    void show(const DragonEntryCsv& dragon, int32_t days_left) {
        ground->set_picture(dragon.getDetailBg());
        name->set_text(dragon.mDragonTxt1);
        words->set_text(dragon.mDragonTxt2 + (days_left ? format_text("，%d天后现身", {days_left}) : "，正在外面"));
        for (Label* label : {name, words}) label->set_outline(2, c3b_parse(dragon.getTxtOutlineColor()));
        mask->set_visible(days_left > 0);
    }
};

struct LordAffairLayout {
    static constexpr auto kLayout = "territory/LandAffairNode";
    std::array<Node*, 3> panels;
    std::array<List*, 3> lists;
    Button *inn, *album;
    Node* no_buff;
    void bind(Binder& b) {
        b("Panel_travel", panels[0])("Panel_travel/ListView_28", lists[0])("Button_inn", inn)("Button_illu", album);
        b("Panel_buff", panels[1])("Panel_buff/ListView_28", lists[1])("Label_not", no_buff);
        b("Panel_dragon", panels[2])("Panel_dragon/ListView_28", lists[2]);
        b.row<TravelRow>().row<BuffRow>().row<DragonRow>();
    }
};

void ask_for_games() { JexSendMsgToS(JexMygameGetInfo{get_role_id()}); }

}  // namespace

LordAffairNode::LordAffairNode() {
    const auto ui = load<LordAffairLayout>();
    panels_ = ui.panels, lists_ = ui.lists, no_buff_ = ui.no_buff;
    ui.inn->on_click([this] { find_in_map(kInnSite); });
    ui.album->on_click([this] {
        hideSubLayer();
        get_main_ctrl().open_window(SID_MYGAME, kAlbumPage);
    });
    listen(EVN_HIDE_AFFAIRS, [this] { hideSubLayer(); });
    listen(EVN_NEW_DAY, [this] { list_dragons(); });  // another one's turn
    listen(MINE_REF_TERDT, [this](const TerritoryChange& site) {
        if (site.territoryType != LAND_TYPE_SPRING || !panels_[Buff]->visible()) return;
        list_buffs(), fit(Buff);
        events().raise(GUID_REFRESH);
    });
    for (const auto* news : {&EVN_NEW_CASTLE, &VERDICT_MISSED}) listen(*news, ask_for_games);  // castles open them
    ask_for_games();
    JexSendMsgToS(JexGetIlluListMsg{});
}

void LordAffairNode::toggle(Panel panel) {
    Node& chosen = *panels_[panel];
    if (chosen.visible()) return hideSubLayer();
    if (panel == Travel) {
        list_games();
    } else if (panel == Buff) {
        list_buffs();
    } else {
        list_dragons();
    }
    fit(panel);
    for (Node* other : panels_) other->set_visible(other == &chosen);
    chosen.run(sequence({fade_to(0, 0), fade_to(0.12, 1)}));
    events().raise(GUID_REFRESH);
}

void LordAffairNode::fit(Panel panel) {
    List& rows = *lists_[panel];
    fit_height(*panels_[panel], rows, rows.inner().size().h, no_buff_->visible() && panel == Buff ? 400 : 0, 826);
}

void LordAffairNode::hideSubLayer() {
    Node* open = getTagartNode();
    if (!open) return;
    open->set_visible(false);
    events().raise(GUID_REFRESH);
}

Node* LordAffairNode::getTagartNode() const {
    const auto open = std::ranges::find_if(panels_, &Node::visible);
    return open == panels_.end() ? nullptr : *open;
}

void LordAffairNode::find_in_map(int32_t territory) {
    hideSubLayer();
    events().raise(EVN_FIND_BUILD, territory);
}

void LordAffairNode::list_games() {
    lists_[Travel]->clear();
    for (const int32_t game : getOpenData()) {
        const auto* travel = std::ranges::find(travelData, game, &GameTrip::game);
        if (travel == std::end(travelData)) continue;
        auto& row = lists_[Travel]->add_row<TravelRow>();
        row.picture->set_picture(format_text("land/common/mygame/youli_img_%d.png", {travel->id}));
        row.name->set_text(get_game_text(travel->name, travel->plain_name));
        row.row->on_click([this, game] {
            const auto& sites = get_territory_data_by_type(LAND_TYPE_SMALL_GAME);
            const auto site = std::ranges::find(sites, game, &JXTerritoryCsv::mTerrConfigId);
            if (site == sites.end()) {
                log_line("lostGameSite", {{"game", game}});
            } else {
                find_in_map((*site)->mTerritoryId);
            }
        });
    }
}

void LordAffairNode::list_buffs() {
    lists_[Buff]->clear();
    for (const int32_t id : getUsingBuff()) {
        if (const JXPrerogativeCsv* buff = get_prerogative_data(id)) lists_[Buff]->add_row<BuffRow>().show(*buff);
    }
    no_buff_->set_visible(lists_[Buff]->count() == 0);
}

void LordAffairNode::list_dragons() {
    lists_[Dragon]->clear();
    for (int32_t number = 1; number <= kDragons; ++number) {
        const DragonEntryCsv* dragon = get_dragon_csv(DRAGON_OFF + number);
        if (!dragon) continue;
        int32_t days_left = 0;
        while (days_left < 365 && get_dragon_turn(get_server_day() + days_left) != number) ++days_left;
        auto& row = lists_[Dragon]->add_row<DragonRow>();
        row.show(*dragon, days_left);
        if (days_left == 0) row.row->on_click([this, number] { find_in_map(kDragonSites + number); });
    }
}
