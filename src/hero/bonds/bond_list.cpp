#include "app/view.h"
#include "common/hub/city_windows.h"
#include "common/hub/red_dot.h"
#include "common/kit/names.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "hero/bonds/bond_rules.h"
#include "hero/bonds/bond_windows.h"
#include "player/battle_bag.h"
#include "player/bonds.h"
#include "protocol/bond.h"
#include "tables/bond.h"
#include "tables/hero/ids.h"

namespace {

struct BondFace {
    Widget* place;
    Image* head;
    void bind(Binder& b) { b.self(place)("head", head); }
};

struct FetterListItem {
    static constexpr auto kTemplate = "fetterItem";
    Widget* row;
    Image* banner;
    Label* name;
    Progress* bar;
    std::array<Image*, 5> marks;
    std::array<BondFace, 5> faces;
    int32_t bond = 0;
    void bind(Binder& b) {
        b.self(row)("banner", banner)("name", name)("ProgressBar_14", bar)("mark_{n}", marks)("face_{n}", faces);
    }

    void updateView() const {
        const auto& levels = get_fetter_kind_of(bond);
        const auto count = static_cast<float>(levels.size());
        const int32_t reached = bonds().level(bond);
        banner->set_picture("fetters/jiban_Simg_" + std::to_string(bond) + ".png");
        bar->set_percent(levels.empty() ? 0 : 100 * static_cast<float>(reached) / count);
        for (size_t i = 0; i < marks.size(); ++i) {
            marks[i]->set_visible(i < levels.size());
            if (i >= levels.size()) continue;
            marks[i]->set_picture(std::cmp_less(i, reached) ? "fetters/jiban_icon_2.png" : "fetters/jiban_icon_3.png");
            marks[i]->set_anchor({0.5f, 0.5f});
            marks[i]->set_position({static_cast<float>(i + 1) * bar->size().w / count, bar->size().h / 2});
        }
        if (!levels.empty()) show_members(*levels.begin()->second);
    }

    void show_members(const FetterCsv& level) const {
        name->set_text(level.mFettersName);
        for (size_t i = 0; i < std::min(faces.size(), level.mHeroParts.size()); ++i) {
            const int32_t unit = level.mHeroParts[i].mCfgID;
            faces[i].place->set_visible(true);
            faces[i].head->set_picture(getIconPathWithCfgId(unit));
            faces[i].head->set_color(get_battle_bag().has_hero_of(unit) ? Color{} : Color{70, 70, 80});
        }
    }
};

struct BondListLayout {
    static constexpr auto kLayout = "hero/FetterUI";
    List* list;
    Button* rules;
    void bind(Binder& b) { b("listView", list)("Image_47", rules).row<FetterListItem>(); }
};

class FetterUI : public QVBaseUI {
public:
    FetterUI() {
        const auto ui = load<BondListLayout>();
        ui.rules->on_click([] { openRuleDescView(SID_QYST); });
        for (const int32_t bond : getFetterList()) {
            FetterListItem& item = ui.list->add_row<FetterListItem>();
            item.bond = bond;
            item.row->on_click([bond] { createFetterShow(bond); });
            update_red_func2(*item.banner, RID_QYST_308003, bond);
            items_.push_back(&item);
        }
        on_message(*this, [this](const JexFettersGet&) { updateView(); });
        on_message(*this, [this](const JexFetterUpGet&) { updateView(); });
        updateView();
    }

    void onEnter() override { ntf_show_main_city(false); }
    void onExit() override { ntf_show_main_city(true); }

private:
    void updateView() {
        for (const FetterListItem* item : items_) item->updateView();
        update_red_dot(RID_QYST_308003);
    }

    std::vector<const FetterListItem*> items_;
};

}  // namespace

void createFetterUI() { open_one<FetterUI>(); }
