#include "common/popups/pack_down.h"

#include <ranges>

#include "app/view.h"
#include "base/format.h"
#include "base/game_text.h"
#include "common/kit/share_height.h"
#include "device/package_list.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/progress.h"

namespace {

struct PackRow {
    static constexpr auto kTemplate = "item";
    Label *name, *title, *text;
    Progress* bar;
    void bind(Binder& b) { b("name", name)("txt_name", title)("txt", text)("Prog", bar); }

    void show(const QvPckInf& part) {
        name->set_text(part.mfile);
        title->set_text(part.mName);
        bar->set_percent(static_cast<float>(part.mProgs));
        const std::string done = part.mTime > 0 ? get_game_text(1906, "已完成") : format_text("%.0f%%", {part.mProgs});
        text->set_text(part.mState.empty() ? done : part.mState);
    }
};

struct PackDownLayout {
    static constexpr auto kLayout = "logins/DwnPack";
    List* parts;
    void bind(Binder& b) { b("types", parts).row<PackRow>(); }
};

class QvPackDwn : public BaseTip {
public:
    explicit QvPackDwn(bool closable) : BaseTip(closable ? Lock::No : Lock::Yes), ui_(load<PackDownLayout>()) {
        refresh();
        listen(EVN_PACK_CHANGE, [this] { refresh(); });
    }

private:
    void refresh() {
        const QvPckDwnMgr& parts = get_pack_dwn_mgr();
        int row = 0;
        for (const QvPckInf& part : parts.get_down_list() | std::views::reverse) row_at(row++).show(part);
        for (const QvPckInf& part : parts.get_local_list()) row_at(row++).show(part);
        share_height(*ui_.parts, 130, 200, 14);
    }
    PackRow& row_at(int index) {
        Node* old = ui_.parts->row(index);
        return old ? static_cast<RowNode<PackRow>*>(old)->row : ui_.parts->add_row<PackRow>();
    }

    PackDownLayout ui_;
};

}  // namespace

void show_pack_down(bool closable) { show_view(Layer::Main, make_node<QvPackDwn>(closable), {.more_z = 1000}); }
