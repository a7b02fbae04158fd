#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/image.h"
#include "engine/label.h"
#include "hall/sliding_bar.h"
#include "hall/tab_scene.h"

struct BtmTabItem {
    static constexpr auto kTemplate = "btmItm";
    Widget* btn;
    Image *icon1, *icon2, *suo;
    Label* txt;
    void bind(Binder& b) { b.self(btn)("icon1", icon1)("icon2", icon2)("suo", suo)("txt", txt); }
};

struct BtmBarLayout {
    static constexpr auto kLayout = "hall/MainBTMNew";
    Node *fubiao, *btmLst;
    Widget* DwnBtn;
    void bind(Binder& b) { b("fubiao", fubiao)("btmLst", btmLst)("DwnBtn", DwnBtn).row<BtmTabItem>(); }
};

/// The five tabs. Whoever wants a tab in front goes this way: a finger, `switch_bottom_button`, a jump of the hub.
class QvBarBTM : public SlidingBar {
public:
    QvBarBTM();

    // When the player's data are there: the campaign comes to the front, and its battle begins.
    void after_init();
    void init_battle_scene() const;

    double move_self_in(bool move_in, bool shown = true) override;
    void onEnter() override { update_btn_view(); }

    /// What a touch does: the marker slides there and the scene changes, unless the tab is still locked.
    void click_btm_btn(std::string_view tab);
    const std::string& current() const { return mNmBTN; }
    TabScene* scene(std::string_view tab) const;  // none before the tab was chosen for the first time

private:
    void add_tab(const HallTab& tab, BtmTabItem& item);
    void update_btn_view();
    void playFuBiaoAni(const HallTab& chosen);
    void sim_click_btn(const HallTab& tab);
    TabScene* make_scene(const HallTab& tab);
    std::optional<TerritoryFocus> focus_for(const HallTab& tab) const;

    BtmBarLayout ui_;
    std::array<BtmTabItem, 5> btnList{};
    std::string mNmBTN;  // "" before the first
    bool isCanClick = true;
    std::optional<TerritoryFocus> focus_;
};
