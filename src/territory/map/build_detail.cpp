#include "territory/map/build_detail.h"

#include "base/game_text.h"
#include "common/cells/hero_cell.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/label.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "protocol/ranking.h"
#include "territory/events.h"
#include "territory/map/site_node.h"

struct BuildDetailLayout {
    static constexpr auto kLayout = "territory/LandBuildDetail";
    Button *battle, *up, *appoint;
    Label *name, *level, *battle_word, *up_word;
    Node *header, *frame;
    HeroNode* governor;
    void bind(Binder& b) {
        b("Button_battle", battle)("Button_up", up)("Button_appoint", appoint);
        b("Button_battle/word", battle_word)("Button_up/word", up_word);
        b("BuildInf", header)("label_name", name)("label_lv", level)("Image_heroFrame", frame)("heroNode", governor);
    }
};

namespace {

constexpr float kAboveRoof = 12, kAboveFlag = 120;  // where the name stands
constexpr auto kLookPicture = "land/common/tishi.png";

bool is_ranked(const LandItemData& site) {
    if (site.kind() == LAND_TYPE_CITY) return site.sub_type() != CITY_TYPE_VILLAGE;
    return site.kind() == LAND_TYPE_MINE || site.kind() == LAND_TYPE_MARKET || site.kind() == LAND_TYPE_INN;
}

}  // namespace

LordBuildDetail::LordBuildDetail() : ui_(std::make_unique<BuildDetailLayout>(load<BuildDetailLayout>(Fit::Own))) {
    set_name("LordBuildDetail");
    set_visible(false);
    layout().set_anchor({});
    layout().set_position({});
    const auto leads_to = [this](Button& button, SiteButton tag) {
        button.on_click([this, tag] {
            set_visible(false);
            if (buildItem) buildItem->lord_item_show(tag);
        });
    };
    leads_to(*ui_->battle, BTN_TAG_BATTLE);
    leads_to(*ui_->up, BTN_TAG_UP);
    leads_to(*ui_->appoint, BTN_TAG_APPOINT);

    listen(MINE_REF_TERDT, [this](const TerritoryChange& change) {
        if (buildItem && buildItem->site.id() == change.territoryId) updateViewInf();
    });
}
LordBuildDetail::~LordBuildDetail() = default;

void LordBuildDetail::show_detail_node(QvLordITM& site) {
    buildItem = &site;
    set_visible(true);
    updateViewInf();
    run(sequence({fade_to(0, 0), fade_to(0.12, 1)}), 1);
}

void LordBuildDetail::clear_build_detail() {
    buildItem = {};
    set_visible(false);
}

void LordBuildDetail::updateViewInf() {
    const LandItemData& site = buildItem->site;
    const Rect whole = buildItem->bounding_box(), area = buildItem->click_area();
    set_position({whole.x + area.x, whole.y + area.y});
    layout().set_size({area.w, area.h});
    const float above = buildItem->has_tax_flag() ? kAboveFlag : kAboveRoof;
    ui_->header->set_position({ui_->header->position().x, area.h + above});

    const bool held = site.is_captured(), held_city = held && site.kind() == LAND_TYPE_CITY;
    const bool highest = site.level() == get_city_level_count(site.mCfgData.mTerrConfigId);
    ui_->name->set_text(site.mCfgData.mTerritoryName);
    ui_->level->set_text(site.level() > 0 ? format_game_text(46000093, "%d级", {site.level()}) : "");
    ui_->level->set_visible(site.level() > 0);
    ui_->battle->set_visible(!held_city);
    ui_->battle->set_picture(held ? kLookPicture : "land/common/duizhan.png");
    ui_->battle_word->set_text(held ? "查看" : "挑战");
    ui_->up->set_visible(held_city);
    ui_->up->set_picture(highest ? kLookPicture : "land/common/shenji.png");
    ui_->up_word->set_text(highest ? "查看" : "升级");
    ui_->appoint->set_visible(held_city && site.city() && site.city()->mRecomAppoint == 1);

    const QvBagHERO* governor = held_city ? get_battle_bag().get_bag_hero(site.governor()) : nullptr;
    ui_->frame->set_visible(governor != nullptr);
    if (governor) ui_->governor->UpdateByBagHero(*governor);

    if (is_ranked(site)) JexSendMsgToS(JexMsgRankDetailDataMsg{site.id() + BUILD_TYPE_OFFSET});
}
