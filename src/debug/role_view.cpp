/*
 * Lists the roles of a table in rows of two and shows the chosen one as a card whose size a slider
 * changes. Choosing a role loads its card, plays an animation, sets the slider to the scale in its
 * record and redraws the list, whose colours depend on the choice. The battle is held still from
 * the panel's creation until it leaves the scene.
 */
#include "debug/role_view.h"

#include "app/view.h"
#include "base/format.h"
#include "battle/world/card.h"
#include "common/kit/row_table.h"
#include "debug/held_battle.h"
#include "engine/label.h"
#include "engine/slider.h"
#include "tables/battle_config.h"

namespace {

struct RoleCell {
    Widget* cell;
    Label *id, *name;
    void bind(Binder& b) { b("id", id)("name", name).self(cell); }

    /// Whoever shares the chosen one's files has a green name too.
    void show(const JXRWuCsv& role, const JXRWuCsv* chosen) {
        id->set_text(std::to_string(role.mResID));
        name->set_text(role.mResNm);
        id->set_color(Color::hex(chosen && chosen->mResID == role.mResID ? 0xff0000 : 0xff00ff));
        name->set_color(Color::hex(chosen && chosen->mResNm == role.mResNm ? 0x00ff00 : 0xffff00));
    }
};

struct RoleRow {
    static constexpr auto kTemplate = "pair";
    std::array<RoleCell, 2> cells;
    void bind(Binder& b) { b("cell_{n}", cells); }
};

struct RoleLayout {
    static constexpr auto kLayout = "debug/RoleView";
    Node *stand, *grid;
    Slider* slider;
    Label* scale;
    void bind(Binder& b) { b("stand", stand)("grid", grid)("slider", slider)("scale", scale).row<RoleRow>(); }
};

class QvRoleView : public QVBaseUI {
public:
    explicit QvRoleView(BattleWorld& world) : ui_(load<RoleLayout>()), battle_(world) {
        mRoleNd = &ui_.stand->add(make_node<JexNdCard>());
        const auto slide = [this](float percent) {
            // The slider's 0 to 100 is spread over 0.1 to 5 in whole percents: 50 gives 0.1 + 4.9
            // * 0.5 = 2.55.
            show_scale(mMinVal + (mMaxVal - mMinVal) * std::round(percent) / 100);
        };
        ui_.slider->on_change(slide);
        ui_.slider->on_let_go(slide);
        mTableView = &add_row_table<RoleRow>(
            *ui_.grid, [this](RoleRow& row, int index) { update_cell(row, index); }, 2);
        update_used_cell();
    }

    void onExit() override { battle_.let_go(); }

private:
    static constexpr float mMinVal = 0.1f, mMaxVal = 5;

    // Rounds up, so that an odd last role gets a row: five roles make (5 + 1) / 2 = 3 rows.
    void update_used_cell() { mTableView->updateView(static_cast<int>(roles_.size() + 1) / 2); }

    void update_cell(RoleRow& row, int index) {
        // Row 2 shows places 4 and 5. With five roles place 5 does not exist, so its cell is
        // hidden; a row can be filled again with another index, so visibility is set both ways.
        size_t place = static_cast<size_t>(index) * row.cells.size();
        for (RoleCell& cell : row.cells) {
            cell.cell->set_visible(place < roles_.size());
            if (place >= roles_.size()) continue;
            cell.show(roles_[place], mRwCfg);
            cell.cell->on_click([this, place] { choose(roles_[place]); });
            ++place;
        }
    }

    void choose(const JXRWuCsv& role) {
        // Stores the choice and compares it with the old one in one step; choosing the same role
        // again keeps the card and the scale set by hand.
        if (std::exchange(mRwCfg, &role) == &role) return;
        mRoleNd->int_card(role.mResID);
        mRoleNd->play_anima(true, FACE_TO_BB, ANI_DJ);
        const auto scale = static_cast<float>(role.mScale);
        // Only the slider is clamped. The record's own scale is shown afterwards, so a scale of 6
        // leaves the slider at 100 but the label at 6.00.
        ui_.slider->set_percent(std::clamp((scale - mMinVal) / (mMaxVal - mMinVal) * 100, 0.f, 100.f));
        show_scale(scale);
        update_used_cell();
    }

    void show_scale(float scale) {
        // Dividing avoids applying the record's scale twice: with 2 in the record, a wanted 3 sets
        // the node to 1.5. Before a choice the divisor is 1.
        mRoleNd->set_scale(scale / static_cast<float>(mRwCfg ? mRwCfg->mScale : 1));  // a card has its record's in it
        ui_.scale->set_text(format_text("%.02f", {scale}));
    }

    RoleLayout ui_;
    HeldBattle battle_;
    // A copy of its own that never changes, so mRwCfg can point into it for as long as the panel
    // lives, even if the table is loaded anew.
    const std::vector<JXRWuCsv> roles_ = table_of<JXRWuCsv>().rows();
    const JXRWuCsv* mRwCfg = nullptr;
    JexNdCard* mRoleNd = nullptr;
    TableView* mTableView = nullptr;
};

}  // namespace

Owned<Node> create_role_view(BattleWorld& world) { return make_node<QvRoleView>(world); }
