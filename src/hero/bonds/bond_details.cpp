#include "app/effects.h"
#include "app/sounds.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/hub/red_dot.h"
#include "common/kit/game_words.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/table_nodes.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "hero/bonds/bond_rules.h"
#include "hero/bonds/bond_windows.h"
#include "hero/sounds.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/bonds.h"
#include "protocol/bond.h"
#include "tables/bond.h"
#include "tables/hero/ids.h"
#include "tables/unit.h"

namespace {

/// One level of a bond: the grade that it asks for, and what it gives.
struct BondLevelTip {
    Image* ground;
    RichText* title;
    Label* gives;
    std::optional<bool> reached;  // as it was last shown
    void bind(Binder& b) { b("", ground)("title", title)("val", gives); }

    void show(const FetterCsv& level, bool now_reached) {
        constexpr Color kPending{153, 153, 153};
        ground->set_picture(now_reached ? "fetters/jiban_zs_2.png" : "fetters/jiban_zs_1.png");
        TextStyle style = theme_text("strong");
        std::string words = level.getUnlockTip();
        if (!now_reached) {
            style.color = kPending;
            words += format_text("(%d/%d)", {members_held(level), static_cast<int>(level.mHeroParts.size())});
        }
        title->set(read_game_words(words, style));
        gives->set_text(level.getAttrDescStr());
        gives->set_color(now_reached ? theme_color("sun") : kPending);
        if (std::exchange(reached, now_reached) == false && now_reached) sweep();
    }

    void sweep() const {
        Skeleton& light = ground->add(CreateSkeletonAnimation("atlres/uiskle/zhanli", "saoguang"));
        light.set_name("sweep");
        light.set_scale(1.6f);
        light.set_position({ground->size().w / 2, ground->size().h / 2});
        light.remove_at_end();
        play_sfx_audio(kGreatRiseSound);
    }
};

struct BondDetailsLayout {
    static constexpr auto kLayout = "hero/FetterDetail";
    Image *scene, *cost_icon;
    Label* name;
    RichText* cost;
    Node *stage, *members;
    std::array<BondLevelTip, 3> tips;
    Button *raise, *story;
    void bind(Binder& b) {
        b("fetterImg", scene)("stage", stage)("fetterName", name)("Image_12", members)("tip{n}", tips);
        b("costItem/Image_24", cost_icon)("costItem/Label_25", cost)("Button_14", raise)("Button_11", story);
    }
};

class FetterShow : public QVBaseUI {
public:
    explicit FetterShow(int32_t bond) : ui_(load<BondDetailsLayout>()), bond_(bond) {
        set_name("FetterShow");
        ui_.story->on_click([bond] { createFetterStory(bond); });
        ui_.raise->on_click([this] { press(); });
        update_red_func2(*ui_.raise, RID_QYST_308003, bond);
        on_message(*this, [this](const JexFettersGet&) { updateView(); });
        on_message(*this, [this](const JexFetterUpGet&) { updateView(); });
        listen(BAG_UPDATE, [this] { updateView(); });
        if (const FetterCsv* first = get_fetter_data(bond, 1)) set_stage(*first);
        updateView();
    }

private:
    /// The members stand side by side; one whom the player hasn't got is a shadow of himself.
    void set_stage(const FetterCsv& level) {
        ui_.scene->set_picture("fetters/jiban_Limg_" + std::to_string(bond_) + ".png");
        const auto count = static_cast<float>(level.mHeroParts.size());
        const float apart = std::min(380.f, 840 / count);
        float x = -apart * (count - 1) / 2;
        for (const FetterCsv::Member& member : level.mHeroParts) {
            const JXUnitDT* unit = get_unit_data(member.mCfgID);
            const JXRWuCsv* looks = unit ? unit->get_unit_res() : nullptr;
            if (Owned<Skeleton> figure = looks ? create_view_anima(*looks) : nullptr) {
                figure->set_position({x, 0});
                figure->set_scale(figure->scale() * (apart / 380));
                figure->set_grey(!get_battle_bag().has_hero_of(member.mCfgID));
                ui_.stage->add(std::move(figure));
            }
            x += apart;
        }
    }

    void updateView() {
        const int32_t reached = bonds().level(bond_);
        const FetterCsv* next = next_bond_level(bond_);
        ui_.raise->set_grey(!next);
        ui_.raise->set_touch_enabled(next != nullptr);
        ui_.raise->set_title(!next ? "已满级" : reached == 0 ? "激活" : get_game_text(1617, "升级"));
        for (int32_t level = 1; level <= std::ssize(ui_.tips); ++level) {
            BondLevelTip& tip = ui_.tips[static_cast<size_t>(level) - 1];
            const FetterCsv* row = get_fetter_data(bond_, level);
            tip.ground->set_visible(row != nullptr);
            if (row) tip.show(*row, level <= reached);
        }
        const FetterCsv* shown = next ? next : get_fetter_data(bond_, reached);
        if (!shown) return;
        ui_.name->set_text(shown->mFettersName);
        show_cost(shown->costItem);
        show_members(*shown);
    }

    void show_cost(const ItemCount& cost) {
        const auto number = [](int64_t count) {
            return get_num_show_by_type(static_cast<double>(count), NUM_SHOW_TYPE9);
        };
        const int64_t held = get_battle_bag().get_my_unique_item(cost.mCfgID);
        ui_.cost_icon->set_picture(getItemIconByCfgID(cost.mCfgID));
        const std::string have = held < cost.mCount ? "{0xff0000" + number(held) + "}" : number(held);
        make_rich_text(*ui_.cost, number(cost.mCount) + "/" + have, theme_text("number"));
    }

    void show_members(const FetterCsv& level) {
        ui_.members->remove_children();
        for (const auto& [unit, grade] : level.mHeroParts) {
            HeroNode& cell = ui_.members->add(create_com_node_hero({.mCfgID = unit, .mColor = grade, .mHideLv = true}));
            cell.set_size({160, 199});
            cell.showMengBan(!get_battle_bag().owns_hero(unit, grade));
        }
    }

    void press() {
        if (request_.waits()) return;
        if (!can_raise_bond(bond_)) return show_tips_pop(1616, "条件不足");
        request_.send(JexFetterUpSend{bond_});
    }

    BondDetailsLayout ui_;
    int32_t bond_;
    RequestButton request_{{ui_.raise}};
};

}  // namespace

void createFetterShow(int32_t bond) {
    session().get<ViewSlot<FetterShow>>().open(Layer::Main, [&] { return make_node<FetterShow>(bond); },
                                               {.hide_before = true});
}
