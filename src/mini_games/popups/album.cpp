#include "app/layers.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/chest.h"
#include "common/cells/tab_bar.h"
#include "common/hub/points.h"
#include "common/kit/fill_list.h"
#include "common/kit/request_button.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "mini_games/game_data.h"
#include "mini_games/open_games.h"
#include "mini_games/popups/popups.h"
#include "tables/mini_games/ids.h"
#include "tables/mini_games/pools.h"
#include "tables/task.h"

namespace {

constexpr MiniGame kAlbumTabs[] = {GT_TTXI, GT_FRAME, GT_FIND, GT_DROP, GT_INN, GT_ALL};

int32_t cards_there_are(int32_t type) {
    if (type != GT_ALL) return get_illu_count(type);
    int32_t all = 0;
    for (const MiniGame tab : kAlbumTabs) all += get_illu_count(tab);
    return all;
}

struct CountBar {
    Progress* bar;
    Label* count;
    void bind(Binder& b) { b("bar", bar)("txt_bar", count); }
    void show(int64_t have, int64_t of) {
        bar->set_percent(of > 0 ? std::min(100.f, static_cast<float>(have) * 100 / static_cast<float>(of)) : 0);
        count->set_text(std::to_string(have) + "/" + std::to_string(of));
    }
};

struct AlbumCell {
    static constexpr auto kTemplate = "Panel_item1";
    Widget* cell;
    Image *box, *picture;
    Node *gift, *veil;
    Label* name;
    void bind(Binder& b) {
        b.self(cell)("Image_box", box)("Image_fish", picture)("Image_lockBg", gift)("veil", veil)("Label_name", name);
    }
    void show(const GameIlluCsv& card, const IlluInfo* held) {
        picture->set_visible(held);
        veil->set_visible(!held);
        gift->set_visible(held && held->mStat == 0);
        if (!held) return;
        box->set_picture("land/common/heroes/tjxq_imgbox_2.png");
        picture->set_picture(card.getFishRes());
        name->set_text(card.mIlluName);
    }
};

/// How much of a type is collected, and the way to its next chest.
struct AlbumProgress {
    static constexpr auto kTemplate = "Panel_item2";
    Label *name, *goal;
    Image* sign;
    CountBar collected, way;
    Node* gift;
    BoxNode* chest = nullptr;
    void bind(Binder& b) {
        b("Label_name", name)("sign", sign)("Image_pbBg2", collected)("Image_pbBg1", way);
        b("Label_finishTips", goal)("Image_gift", gift);
    }

    void show(MiniGame type) {
        const int32_t kind = type + GP_OFF, count = get_game_data_mgr().count_collected(type);
        name->set_text(get_cards_title(type));
        sign->set_picture("mygame/enter/sign_" + std::to_string(type) + ".png");
        collected.show(count, cards_there_are(type));
        if (const PointCsv* next = get_next_cfg_not_nil(kind, count)) {
            way.show(count, next->mPointGet);
            goal->set_text(next->mTitles);
        }
        if (const PointCsv* reward = get_cur_gift_cfg(kind, count, get_game_data_mgr().getHadRewardCount(kind))) {
            if (!chest) add_chest();
            chest->updateView(*reward);
        }
    }

    void add_chest() {
        chest = &gift->add(make_node<BoxNode>());
        chest->set_name("chest");
        chest->set_scale(0.8f);
        chest->set_anchor({0.5, 0.5});
        chest->set_position({gift->size().w / 2, gift->size().h / 2});
        chest->label().set_visible(false);
    }
};

struct LandGameHeroesLayout {
    static constexpr auto kLayout = "mini_games/LandGameHeroes";
    TabBar* tabs;
    Button* help;
    Node *type_page, *total_page;
    Image* banner;
    Label *heading, *tip, *how;
    List *cards, *types;
    CountBar collected;
    AlbumProgress all;
    void bind(Binder& b) {
        b("Panel_btn", tabs)("Button_help", help)("Panel_1", type_page)("Panel_2", total_page)("banner", banner);
        b("Label_type", heading)("Label_tips", tip)("Panel_1/ListView_41", cards)("Panel_2/ListView_41", types);
        b("Label_how", how)("Image_49", collected)("Image_all", all).row<AlbumCell>().row<AlbumProgress>();
    }
};

class LandGameHeros : public QVBaseUI {
public:
    LandGameHeros() : ui_(load<LandGameHeroesLayout>()) {
        set_name("LandGameHeros");
        std::vector<TabBar::Tab> tabs;
        for (const MiniGame type : kAlbumTabs) {
            sendPointGet(type + GP_OFF);
            tabs.push_back({type, get_cards_title(type)});
        }
        ui_.tabs->set_tabs(tabs, kAlbumTabs[0], [this](int) {
            ui_.cards->clear();
            refresh();
        });
        ui_.help->on_click([] { openRuleDescView(SID_MYGAME); });
        listen(EVN_CARDS_CHANGED, [this] { refresh(); });
        refresh();
    }

private:
    void refresh() {
        const int32_t type = ui_.tabs->selectTag();
        ui_.type_page->set_visible(type != GT_ALL);
        ui_.total_page->set_visible(type == GT_ALL);
        if (type == GT_ALL) {
            show_total();
        } else {
            show_type(type);
        }
    }

    void show_type(int32_t type) {
        ui_.banner->set_picture(get_cards_banner(type));
        ui_.heading->set_text(format_game_text(31004001, "%s异闻录", {get_cards_title(type)}));
        ui_.tip->set_text(format_game_text(2202, "完成%s获得", {get_cards_title(type)}));
        ui_.collected.show(get_game_data_mgr().count_collected(type), cards_there_are(type));
        ui_.how->set_text(get_game_description(type));
        size_t place = 0;
        for (const GameIlluCsv* card : get_illu_idx_cfg(type)) {
            AlbumCell& cell = row_at<AlbumCell>(*ui_.cards, place++);  // not another one under the finger
            cell.show(*card, get_game_data_mgr().getIlluDataWithId(card->mIlluId));
            cell.cell->on_click([this, id = card->mIlluId] { claim_or_show(id); });
        }
    }

    void claim_or_show(int32_t card) {
        const IlluInfo* held = get_game_data_mgr().getIlluDataWithId(card);
        if (!held || held->mStat != 0) return show_card_tip(card);
        claim_.send(JexGetRwdMsg{card});
    }

    void show_total() {
        for (size_t tab = 0; tab < std::size(kAlbumTabs); ++tab) {
            const MiniGame type = kAlbumTabs[tab];
            (type == GT_ALL ? ui_.all : row_at<AlbumProgress>(*ui_.types, tab)).show(type);
        }
    }

    LandGameHeroesLayout ui_;
    RequestButton claim_{std::vector<Button*>{}};
};

}  // namespace

void show_card_album() { add_to_main_center(make_node<LandGameHeros>()); }
