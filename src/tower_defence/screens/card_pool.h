#pragma once

#include <functional>

#include "app/view.h"
#include "common/guide/guide.h"
#include "tower_defence/team.h"

class Button;
class HeroGrid;
class Label;
class TabBar;

/// The units that a level offers, one kind a page. A touch takes one into the team or out of it, and a full team can
/// be saved. It lies over the team's screen and must not outlive the team.
class TdCrdPolUI : public QVBaseUI {
public:
    struct Calls {
        std::function<void()> changed, saved;
    };
    TdCrdPolUI(QvTdPolCrd pool, QvTeamTd& team, Calls calls);

    /// From outside, which never turns between the heroes and the buildings: they share their places.
    void sim_touch_tab_btn(int32_t kind);

private:
    struct Layout {
        static constexpr auto kLayout = "tdbat/TdUnitPol";
        HeroGrid* grid;
        Node* nothing;
        Label *title, *why_nothing;
        TabBar* pages;
        Button *save, *fold;
        void bind(Binder& b);
    };

    void on_change_page(int32_t kind);
    void apply_td_team_change(int64_t unit);
    void update_save_btn(bool on);
    void OnClickSaveTdBTN();
    GuideAnswer next_guard();

    Layout ui_;
    QvTdPolCrd mCrdPol;
    QvTeamTd& team_;
    Calls calls_;
    int32_t mSelKind = 0;
    bool can_save_ = false;  // the team is full, and another than before
};
