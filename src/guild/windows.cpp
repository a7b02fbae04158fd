#include "guild/windows.h"

#include "base/game_text.h"
#include "engine/image.h"
#include "engine/label.h"
#include "guild/requests.h"
#include "tables/guild/ids.h"

namespace {

constexpr int32_t kHuntPage = 13;

ViewSlot<BaseView>& slot_of(GuildWindow kind) { return union_ctrl().windows[static_cast<size_t>(kind)]; }

struct PageWindowLayout {
    static constexpr auto kLayout = "guild/UnionUI";
    Image* upper;
    Label* title;
    void bind(Binder& b) { b("shang", upper)("txt_title", title); }
};

Owned<BaseView> make_page(UnionPage page) {
    switch (page) {
        case UNION_PAGE_HALL: return make_union_hall();
        case UNION_PAGE_RANK: return make_union_rank_list();
        case UNION_PAGE_DUNE: return make_union_dungeon();
        default: return make_apply_union_list();
    }
}

/// The frame round one page. For another page another window takes its place.
class UnionUI : public QVBaseUI {
public:
    explicit UnionUI(UnionPage page) {
        const auto ui = load<PageWindowLayout>();
        BaseView& shown = add(make_page(page), layout().z() + 1);
        shown.set_anchor({});
        shown.set_position({});
        if (page == UNION_PAGE_DUNE) {
            ui.upper->set_picture("union/unionBg2.png");
            ui.title->set_text(get_game_text(21000058, "公会副本"));
        } else if (page != UNION_PAGE_NONE) {
            ui.title->set_text(get_game_text(21000057, "公会"));
        }
    }

    void onClose() override { removeUnionBaseView(); }
};

}  // namespace

bool is_guild_window_open(GuildWindow kind) { return slot_of(kind).get() != nullptr; }
void close_guild_window(GuildWindow kind) { slot_of(kind).close(); }

void close_guild_windows() {
    for (ViewSlot<BaseView>& window : union_ctrl().windows) window.close();
    union_ctrl().optUnionId.reset();
}

void showUnionCopy(bool isShow) {
    for (const GuildWindow kind : {GuildWindow::Home, GuildWindow::Page, GuildWindow::Boss}) {
        if (BaseView* open = slot_of(kind).get()) open->set_visible(isShow);
    }
}

void createUnionBaseView(int32_t pageTag) {
    removeUnionBaseView();
    open_guild_window<UnionUI>(GuildWindow::Page, static_cast<UnionPage>(std::min<int32_t>(pageTag, UNION_PAGE_DUNE)));
    if (pageTag == kHuntPage) createDungeonPreview(UTAG_MWSN);
}

void removeUnionBaseView() {
    close_guild_window(GuildWindow::Page);
    union_ctrl().optUnionId.reset();  // a preview that comes now has no list to lie over
}

void ask_for_preview(int64_t guild) {
    union_ctrl().optUnionId = guild;
    sendMemberInfoReq(guild, UMTYPE_FORMAL);
}
