/*
 * Shows the GM commands as a list with one row for each cell of gm_cells(), each with its inputs
 * and a button to run it. Touching a row or starting to type in it selects it, which only moves
 * the highlight. The button passes its own row's texts to run_gm_cmd and shows the refusal, if
 * there is one. The panel is created, and its buttons work, only in debug mode.
 */
#include "app/debug.h"
#include "app/layers.h"
#include "app/view.h"
#include "common/kit/toast.h"
#include "debug/gm.h"
#include "debug/gm_commands.h"
#include "engine/button.h"
#include "engine/edit_box.h"
#include "engine/image.h"
#include "engine/list.h"

namespace {

struct GmInput {
    Node* whole;
    Label* title;
    EditBox* box;
    void bind(Binder& b) { b("", whole)("title", title)("txtIn", box); }
};

struct GmRow {
    static constexpr auto kTemplate = "item";
    Widget* cell;
    Label* name;
    GmInput first, second;
    Image *ground, *light;
    Button* run;
    void bind(Binder& b) {
        b("name", name)("input1", first)("input2", second)("bkg1", ground)("bkg2", light)("btnGO", run).self(cell);
    }

    void show(const GmCell& command) {
        name->set_text(command.title);
        first.title->set_text(command.first.empty() ? "命令参数: " : command.first);
        // The first input stays in view and says that nothing is needed, whereas an unused second
        // one is hidden.
        if (command.first.empty()) first.box->set_placeholder("无需任何参数");
        second.title->set_text(command.second);
        second.whole->set_visible(!command.second.empty());
    }
};

struct GmLayout {
    static constexpr auto kLayout = "debug/GMView";
    List* types;
    void bind(Binder& b) { b("types", types).row<GmRow>(); }
};

class GMView : public BaseTip {
public:
    explicit GMView(int32_t defCmd) : ui_(load<GmLayout>()) {
        bool shaded = false;
        for (const GmCell& command : gm_cells()) {
            const bool wanted = command.mCmdType == defCmd;
            // The wanted command goes to the top, others to the end. If two cells share it, as the
            // tax cells do, the later one ends up first and selected.
            GmRow& row = ui_.types->add_row<GmRow>(wanted ? 0 : -1);
            // The exchange gives the old value and flips it, so the second, fourth and further
            // even cells in table order get the picture.
            if (std::exchange(shaded, !shaded)) row.ground->set_picture("batCnvey/YJ_diS.png");
            fit(row, command);
            if (wanted) change_sel_state(row);
        }
    }

private:
    void fit(GmRow& row, const GmCell& command) {
        row.show(command);
        // The handlers keep references to the row, so a row must stay where it is while the panel
        // lives.
        row.cell->on_click([this, &row] { change_sel_state(row); });
        for (EditBox* box : {row.first.box, row.second.box}) {
            box->on_edit([this, &row](EditBox::Event event) {
                if (event == EditBox::Event::Began) change_sel_state(row);
            });
        }
        row.run->on_click([this, &row, &command] { OnClickRunCmdBTN(row, command); });
    }

    void change_sel_state(GmRow& row) {
        // The old light goes out before the new one is lit, so choosing the same row again leaves
        // it lit.
        if (mCurSel) mCurSel->light->set_visible(false);
        mCurSel = &row;
        row.light->set_visible(true);
    }

    /// Some cell must be selected, but the button runs its own.
    void OnClickRunCmdBTN(const GmRow& row, const GmCell& command) const {
        if (!is_debug()) return;
        // Without a selection nothing is run, even though the command would come from the button's
        // own row.
        const std::string_view refusal =
            mCurSel ? run_gm_cmd(command, row.first.box->text(), row.second.box->text()) : "请确定要执行的命令";
        if (!refusal.empty()) show_pop_tips(refusal);
    }

    GmLayout ui_;
    GmRow* mCurSel = nullptr;
};

}  // namespace

void create_GMView(int32_t defCmd) {
    if (is_debug()) add_to_main_center(make_node<GMView>(defCmd));
}
