#pragma once

#include "app/view.h"

class HeroGrid;
class Label;
class QvBatMgr;
class RaceBar;
struct JXUnitDT;

/// The panel that slides down over a castle, with all of the player's units of one kind. A touch puts a unit into the
/// line-up or takes it out, and the castle below shows it at once. The manager opens it: `create_unit_change`.
///
/// Of the main stage's line-up the server hears at once who has left, and who has come when the panel closes. Any other
/// goes to it when its battle starts.
class QvTeamEditor : public BaseNode {
public:
    QvTeamEditor(QvBatMgr& manager, int32_t unit_kind, int32_t slot);

    /// A slot was touched: another kind is listed, or the slot's unit makes room for the next one.
    void change_team_editor(int32_t unit_kind, int64_t unit, int32_t slot);
    void set_sel_slot(int32_t slot) { mSelSlot = slot; }  // where the next one goes; 0: into the first free one
    void apply_hero_change(int64_t unit);
    Node* find_unit(int32_t unit);  // the cell of somebody of this kind; none where he isn't listed
    void exit_unit_change(bool animated);
    void onClose() override { exit_unit_change(true); }
    void tick(double dt) override { hurry_ -= dt; }

private:
    struct Layout {
        static constexpr auto kLayout = "battle/BattleChange";
        Node *panel, *empty;
        Label *name, *count, *nobody;
        RaceBar* races;
        HeroGrid* list;
        void bind(Binder& b);
    };

    void show_title(const JXUnitDT* joined);
    void init_editor_units();
    void list_units();
    void ref_hero_list();
    void take_out(int64_t unit);
    void put_in(int64_t unit);
    void send_to_server();
    Vec2 out_of_sight() const;
    void finish_close();

    QvBatMgr& mBatMgr;
    Layout ui_;
    Vec2 rest_;
    int32_t mKind, mSelSlot;
    bool mbChange = false;  // since it was last sent
    double hurry_;          // seconds in which a touch on the wall still belongs to those that have opened the panel
    bool closing_ = false;
    std::string nobody_;  // what an empty list says where nobody is kept out
};
