#include "territory/site_popup.h"

#include <algorithm>

#include "app/effects.h"
#include "battle/course/entry.h"
#include "common/guide/guide.h"
#include "engine/image.h"
#include "engine/rich_text.h"
#include "player/events.h"
#include "territory/events.h"
#include "territory/territory_news.h"

void SitePopup::open(Asks asks, bool by_touch_outside) {
    listen(MINE_REF_TERDT, [this](const TerritoryChange& change) {
        if (change.territoryId != site.id()) return;
        current_ = current_ || site.has_details();
        redraw();
    });
    redraw();
    if (asks == Asks::ForDetails) ask_for_details(site.id());
    add_mask_touch(by_touch_outside);
    onActionScale();
}

void SitePopup::catch_up() {
    if (!current_) ask_for_details(site.id());
}

void SitePopup::fight() {
    has_fought_ = false;
    const bool runs = run_site_battle(site.mCfgData, this, [this](bool won) {
        has_fought_ = true;
        if (won) {
            onClose();
        } else {
            fighting_.end();
        }
    });
    if (runs) fighting_ = hide();
}

bool run_site_battle(const JXTerritoryCsv& site, BattleHost* host, std::function<void(bool won)> on_end) {
    const QvBatArg battle{.mCopyID = site.mCopyId,
                          .mStageID = site.mTerritoryId,
                          .mAtrCoef = site.mCopyDiff,
                          .mBatName = get_game_text(1218, "领地"),
                          .mBatDesc = get_game_text(1219, "领地占领")};
    const auto end = [on_end = std::move(on_end)](BattleOutcome result, auto&&...) {
        if (on_end) on_end(result == BATTLE_RESULT_WIN);
    };
    return run_copy_battle(battle, host, end, "terri/");
}

void resume_lord_guide() { events().raise(EVN_LORD_GUIDE, get_guide_instance().get_guide_lord_terr_id()); }

const JXBuildResCsv* get_site_art(const LandItemData& site) {
    return get_build_res_data(site.mCfgData.mStandbyRes, site.level());
}

Owned<Node> make_site_art(const JXBuildResCsv& art) {
    const size_t bar = art.mBuildRes.find('|');
    const std::string path = "lord/lrdicn/" + art.mBuildRes.substr(0, bar);
    if (bar != std::string::npos) return CreateSkeletonAnimation(path, art.mBuildRes.substr(bar + 1), true);
    Owned<Image> picture = make_node<Image>(path);
    picture->set_anchor({0.5f, 0.5f});
    return picture;
}

void show_site_art(Node& frame, const LandItemData& site) {
    frame.remove_children();
    const JXBuildResCsv* art = get_site_art(site);
    if (!art) return;
    Node& house = frame.add(make_site_art(*art));
    Vec2 middle{frame.size().w / 2, frame.size().h / 2};
    if (art->mClickArea.size() > 1 && house.size().w > 0) {  // what can be touched of it is what matters
        const auto at = [art](size_t place) { return static_cast<float>(number_at(art->mClickArea, place)); };
        middle = middle + Vec2{house.size().w - at(2), house.size().h - at(3)} * 0.5f - Vec2{at(0), at(1)};
    }
    house.set_position(middle);
}

void SiteView::show_land(const LandItemData& site) const {
    land->set_picture(format_text("land/common/view_%d.png", {std::max(site.mCfgData.mUrbanId, 1)}));
}

void write_on_paper(RichText& text, std::string_view words) { make_rich_text(text, words, 30, Color{132, 105, 74}); }
