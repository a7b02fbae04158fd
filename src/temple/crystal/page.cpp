#include <cmath>
#include <numbers>

#include "app/on_message.h"
#include "app/remind_once.h"
#include "app/skeleton_node.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "base/level_text.h"
#include "common/cells/held_counter.h"
#include "common/cells/upgrade_panel.h"
#include "common/guide/guide.h"
#include "common/kit/locks.h"
#include "common/kit/table_nodes.h"
#include "common/kit/toast.h"
#include "common/popups/tab_window.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/temple/ids.h"
#include "tables/temple/steps.h"
#include "tables/unit.h"
#include "temple/crystal/slot_table.h"
#include "temple/pages.h"
#include "temple/slots.h"

namespace {

constexpr int kPriestPlaces = 6, GUIDE_STEP1016 = 1016;
constexpr int32_t kBreakSound = 2041001;

struct PriestPlace {
    Widget *all, *figure;
    Label* level;
    void bind(Binder& b) { b("", all)("hicn", figure)("Label_lv", level); }

    void show(const QvBagHERO* priest, bool weakest) {
        all->set_visible(priest);
        if (!priest) return;
        level->set_text(level_text(priest->mHeroLv));
        level->set_color(theme_text(weakest ? "good" : "number").color);
        if (figure->extra_tag() == priest->mCfgID) return;
        figure->set_extra_tag(priest->mCfgID);
        figure->remove_children();
        const JXRWuCsv* look = priest->get_hero_cfg()->get_unit_res();
        if (Owned<Skeleton> alive = look ? create_view_anima(*look) : nullptr) figure->add(std::move(alive));
    }
};

struct CrystalLayout {
    static constexpr auto kLayout = "temple/CrystalMain";
    std::array<PriestPlace, kPriestPlaces> priests;
    std::array<Widget*, kChargesALevel> pips;
    Widget *held, *crystal, *level_box, *up, *step, *list, *choices, *arrow, *beside;
    Label *level, *count, *sort_name;
    Button *breakthrough, *sort, *by_race, *by_quality;
    void bind(Binder& b) {
        for (size_t i = 0; i < priests.size(); ++i) b("cloneModel" + std::to_string(i + 1), priests[i]);
        for (size_t i = 0; i < pips.size(); ++i) b("Image_power" + std::to_string(i + 1), pips[i]);
        b("held", held)("crystal", crystal)("Image_lvBg", level_box)("Image_lvBg/Label_lv", level)("Button_break",
                                                                                                   breakthrough);
        b("Panel_up", up)("step", step)("ListView_40", list)("Label_selectValue", count)("Label_typeValue", sort_name);
        b("Button_sortType", sort)("Panel_select", choices)("Image_jiantou", arrow)("Panel_hero", beside);
        b("Button_race", by_race)("Button_quality", by_quality);
        SlotTable::bind_rows(b);
    }
};

int32_t slot_crystals() { return get_const_whole(CIDEnum::shrinePropId1); }

/// The priests round the crystal, and below them the slots that share their level.
class CrystalMain : public BaseNode {
public:
    CrystalMain();

private:
    void hear_change(std::optional<E_HT_TYPE> reason);
    void hear_reply(const JexOpHeroMsgAck& reply);
    void show_all();
    void show_header();
    void show_count();
    void offer_unlock();
    void show_choices(bool open);

    void break_through();
    void reveal(int places);
    void end_breakthrough();
    QvAtlND& play(const std::string& name, const std::string& animation, Vec2 world, QvAtlND::Handler at_end = {});
    Vec2 middle() const { return ui_.crystal->to_world(Vec2{}); }

    CrystalLayout ui_;
    SlotTable table_{*ui_.list};
    UpgradePanel& step_ = add_upgrade_panel(*ui_.step);
    RequestButton breaking_{{ui_.breakthrough}};
    bool waitingSkelShow = false;
};

CrystalMain::CrystalMain() : ui_(load<CrystalLayout>()) {
    follow_held_item(*ui_.held, slot_crystals());
    ui_.breakthrough->on_click([this] { breaking_.send(JexOpHeroMsg{E_HT_TYPE::LIMIT}); });
    ui_.sort->on_click([this] { show_choices(!ui_.choices->visible()); });
    ui_.beside->on_click([this] { show_choices(false); });
    for (const auto& [button, type] :
         {std::pair{ui_.by_race, CrystalSlots::RACE}, {ui_.by_quality, CrystalSlots::QUALITY}}) {
        button->on_click([this, type] {
            show_choices(false);
            crystal_slots().choose_sort(type);
        });
    }
    listen(CRYSTAL_UPDATE, [this](const std::optional<E_HT_TYPE>& reason) { hear_change(reason); });
    on_message(*this, [this](const JexOpHeroMsgAck& reply) { hear_reply(reply); });
    on_message(*this, [this](const JexGetHeroTempleMsgAck& part) {
        if (part.isLast()) offer_unlock();
    });
    every(1, [](double) { crystal_slots().refresh_due_slots(); });
    show_choices(false);
    show_all();
    JexSendMsgToS(JexGetHeroTempleMsg{get_role_id()});
}

void CrystalMain::hear_change(std::optional<E_HT_TYPE> reason) {
    if (waitingSkelShow) return;
    if (reason != E_HT_TYPE::LIMIT) {
        show_all();
        const std::optional<TempleLevel>& hall = crystal_slots().level();
        const bool new_level = reason == E_HT_TYPE::LVUP && hall && hall->mEnergyNum == 0;
        if (new_level) table_.flash(0, crystal_slots().maxSlot());
        return;
    }
    after(
        5, [this] { hear_change({}); }, "unanswered");  // the reply shows it, unless that is lost
    if (!breaking_.waits()) show_all();
}

void CrystalMain::hear_reply(const JexOpHeroMsgAck& reply) {
    if (reply.mRet != 0 || (reply.mOpType != E_HT_TYPE::LIMIT && reply.mOpType != E_HT_TYPE::LVUP)) return;
    show_tips_pop(1431, "操作成功");
    if (reply.mOpType == E_HT_TYPE::LIMIT) return break_through();
    play("tupo_01", "002", middle());
}

void CrystalMain::show_all() {
    const BatOBJBag& bag = get_battle_bag();
    const bool serve = crystal_slots().level() && !crystal_slots().is_broken_through();
    bool marked = false;
    for (size_t i = ui_.priests.size(); i-- > 0;) {
        const QvBagHERO* priest =
            serve && i < bag.mVahaFateIds.size() ? bag.get_bag_hero(bag.mVahaFateIds[i]) : nullptr;
        ui_.priests[i].show(priest, priest && priest->mHeroLv == bag.getVahaHeroLv() && !std::exchange(marked, true));
    }
    show_header();
    if (crystal_slots().level()) table_.show();
    show_count();
}

void CrystalMain::show_header() {
    const std::optional<TempleLevel>& hall = crystal_slots().level();
    const bool own = crystal_slots().is_broken_through();
    const int32_t shared = get_battle_bag().getVahaHeroLv();
    ui_.level_box->set_visible(hall.has_value());
    ui_.breakthrough->set_visible(hall && !own && shared >= get_const_value(CIDEnum::upSpiritMinLv));
    ui_.up->set_visible(own);
    if (!own) return ui_.level->set_text(format_text("等级%d", {shared}));

    ui_.level->set_text(format_text(get_game_text(1436, "等级%d/%d"), {hall->mSpiritLv, hall->mCanUpSpirit}));
    for (size_t i = 0; i < ui_.pips.size(); ++i) ui_.pips[i]->set_visible(static_cast<int32_t>(i) < hall->mEnergyNum);
    step_.show({.step = hall_step(hall->mSpiritLv, hall->mEnergyNum, hall->mCanUpSpirit),
                .action = hall->mEnergyNum == kChargesALevel ? "升级" : "充能",
                .send = [](RequestButton& button) { button.send(JexOpHeroMsg{E_HT_TYPE::LVUP}); },
                .top_words = get_game_text(1613, "等级已达上限")});
}

void CrystalMain::show_count() {
    ui_.count->set_text(std::to_string(table_.heroes_shown()) + "/" + std::to_string(crystal_slots().slots().size()));
    const bool by_race = crystal_slots().sort_type() == CrystalSlots::RACE;
    ui_.sort_name->set_text(by_race ? get_game_text(1434, "按种族排序") : get_game_text(1435, "按品质排序"));
}

void CrystalMain::offer_unlock() {
    const TempleCsvShrine* price = crystal_slots().next_slot_price();
    if (AUTO_OPEN_CRYSTAL_TIPS() || !shown() || !price) return;
    if (get_battle_bag().get_my_unique_item(slot_crystals()) < price->mCostItem1) return;
    AUTO_OPEN_CRYSTAL_TIPS() = true;
    const auto next = static_cast<int>(crystal_slots().slots().size());
    table_.jump_to(next);
    after(0.1, [next] { SlotTable::touch(next); });
}

void CrystalMain::show_choices(bool open) {
    ui_.choices->set_visible(open);
    ui_.beside->set_visible(open);
    ui_.arrow->set_rotation(open ? -90 : 90);
}

// The breakthrough: the priests go up in the crystal, and come out of it into the first slots -------------------------

QvAtlND& CrystalMain::play(const std::string& name, const std::string& animation, Vec2 world, QvAtlND::Handler at_end) {
    QvAtlND& played = add(create_skeleton_node(true, "atlres/uiskle/" + name, std::move(at_end)), 200);
    played.set_position(from_world(world));
    played.setAnimation(0, animation, false);
    return played;
}

void CrystalMain::break_through() {
    if (std::exchange(waitingSkelShow, true)) return;
    if (!shown()) return end_breakthrough();  // he looks at another page
    lock_world_touch(5);
    play_sfx_audio(kBreakSound);
    ui_.breakthrough->set_visible(false);
    table_.jump_to(0);
    for (const PriestPlace& priest : ui_.priests) {
        const Vec2 crystal = priest.all->parent()->from_world(middle());
        priest.all->run(sequence({change(0.5, [](Node& node, float part) { node.set_white(part); }),
                                  parallel({scale_to(0.2, 0), move_to(0.2, crystal)}), show(false)}));
    }
    play("X_huiji", "animation", middle(), [this](QvAtlND&, const std::string&) {
        play("tupo_01", "001", middle(), [this](QvAtlND&, const std::string&) {
            table_.show(kPriestPlaces);
            for (int places = 1; places <= kPriestPlaces; ++places)
                after(0.5 + 0.1 * places, [this, places] { reveal(places); });
            after(1.3, [this] {
                EndWaitLock();
                end_breakthrough();
            });
        }).set_scale(2.5f);
    });
}

void CrystalMain::reveal(int places) {
    table_.show(kPriestPlaces, places);
    table_.flash(places - 1, places);
    show_count();
    play("tupo_01", "002", middle()).set_scale(0.6f);
    const Vec2 way = table_.world_place(places - 1) - middle();
    play("tupo_beam", "003", middle()).set_rotation(std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>);
}

void CrystalMain::end_breakthrough() {
    waitingSkelShow = false;
    show_all();
    if (auto* window = dynamic_cast<TabWindow*>(parent())) window->update_btn_show();
    if (get_guide_instance().is_guide_step(GUIDE_STEP1016)) get_guide_instance().send_guide_event(GUIDE_STEP1016);
}

}  // namespace

Owned<Node> make_crystal_page() { return make_node<CrystalMain>(); }
