#pragma once

#include "app/view.h"
#include "battle/course/battle_host.h"
#include "common/kit/request_button.h"
#include "territory/registry.h"

class Image;
class RichText;

/// The window of one site. It draws itself from the registry, anew whenever something is known of that site.
///
///     LandMarket::LandMarket(const LandItemData& site) : SitePopup(site), ui_(load<MarketLayout>()) {
///         ui_.buy->on_click([this] { spend(buy_, JxMarketExchangeMsg{…}); });
///         open(Asks::ForDetails);
///     }
class SitePopup : public QVBaseUI, public BattleHost {
protected:
    explicit SitePopup(const LandItemData& site) : site(site) {}

    enum class Asks { Nothing, ForDetails };
    /// The last word of a constructor. `by_touch_outside`: whether that closes it.
    void open(Asks asks, bool by_touch_outside = true);
    virtual void redraw() = 0;

    /// What is shown has come since the window opened, and since it last spent anything.
    bool is_current() const { return current_; }
    /// Only for the price that is shown: where that may be out of date, the site is asked about instead.
    template <Message M>
    void spend(RequestButton& button, const M& request) {
        if (button.waits()) return;
        if (!current_) return catch_up();
        current_ = !button.send(request);
    }
    void catch_up();  // after the reply to what was spent: asks for the details, unless they came before it
    void nothing_was_spent() { current_ = true; }  // after a refusal, where what is shown shall stay

    /// Fights for the site. The window hides meanwhile, and closes if the battle is won.
    void fight();
    bool has_fought() const { return has_fought_; }

    const LandItemData& site;

private:
    bool current_ = false, has_fought_ = false;
    Subscription fighting_;
};

/// Starts the battle for a site; false where it couldn't.
bool run_site_battle(const JXTerritoryCsv& site, BattleHost* host, std::function<void(bool won)> on_end);

/// The guide goes on at the map, where a window that he led into has closed.
void resume_lord_guide();

/// The picture of a site at its level, or its moving one.
Owned<Node> make_site_art(const JXBuildResCsv& art);
const JXBuildResCsv* get_site_art(const LandItemData& site);
/// In place of what was there, in the middle of a frame.
void show_site_art(Node& frame, const LandItemData& site);

/// A site before the land in which it lies.
struct SiteView {
    Image* land;
    Node* art;
    void bind(Binder& b) { b("land", land)("art", art); }
    void show_land(const LandItemData& site) const;
    void show(const LandItemData& site) const { show_land(site), show_site_art(*art, site); }
};

/// Words of the tables on a window's sheet of paper.
void write_on_paper(RichText& text, std::string_view words);
