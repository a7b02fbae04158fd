#include "app/layers.h"
#include "app/sounds.h"
#include "base/numbers.h"
#include "castle/next_steps.h"
#include "castle/pages.h"
#include "castle/units/announcement.h"
#include "castle/units/unit_order.h"
#include "castle/units/unit_panel.h"
#include "common/cells/free_place.h"
#include "common/hub/red_dot.h"
#include "engine/action.h"
#include "engine/list.h"
#include "engine/panel.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "tables/building.h"
#include "tables/castle/ids.h"
#include "tables/unit.h"

namespace {

/// What tells the three lists apart.
struct UnitListKind {
    std::string name;   // of the view
    std::string place;  // what its pictures begin with
    std::vector<int32_t> units;
    TeamMemberType group;
    int32_t red;
    std::string owned_title, locked_title;
    Owned<UnitPanel> (*make_panel)(int32_t unit);
    bool shows_fragments = false;
    std::function<void()> ask_server;  // at the start, and whenever the player comes back to the list
};

constexpr size_t kInRow = 4;
constexpr Size kSlot{244, 356};

Vec2 slot_middle(size_t column) { return {kSlot.w * (static_cast<float>(column) + 0.5f), kSlot.h / 2}; }
void add_free_slot(Node& row, size_t column) {
    add_free_place(row, static_cast<int>(column), slot_middle(column), {228, 322});
}

struct UnitHeading {
    static constexpr auto kTemplate = "heading";
    Label* name;
    void bind(Binder& b) { b("Label_name", name); }
};

struct UnitCard {
    static constexpr auto kTemplate = "card";
    HeroHalf* card;
    Widget* fragments;
    Progress* bar;
    Image* arrow;
    Label* count;
    void bind(Binder& b) {
        b("heroNode", card)("Image_46", fragments)("ProgressBar_25", bar)("Image_fragment", arrow)("Label_num", count);
    }

    void show_fragments(const UpgradeStep& unlock) const {
        const ItemCount needed = unlock.costs.empty() ? ItemCount{} : unlock.costs.back();
        const int64_t held = get_battle_bag().get_my_unique_item(needed.mCfgID);
        const bool enough = held >= needed.mCount;
        fragments->set_visible(true);
        count->set_text(get_num_show1_str(static_cast<double>(held), static_cast<double>(needed.mCount)));
        bar->set_picture(enough ? "training/LJ_manji03.png" : "training/LJ_SJtiao02.png");
        bar->set_percent(enough ? 100 : 100 * static_cast<float>(held) / static_cast<float>(needed.mCount));
        arrow->set_picture(enough ? "training/LJ_manjiantou02.png" : "training/LJ_SJjiantou01.png");
    }
};

struct UnitListLayout {
    static constexpr auto kLayout = "castle/UnitList";
    Image* ground;
    std::array<Image*, 5> props;
    List* list;
    void bind(Binder& b) { b("scene", ground)("prop_{n}", props)("list", list).row<UnitHeading>().row<UnitCard>(); }
};

/// All leaders, armies or buildings as cards: first the player's, then the locked ones. It stands still while a panel
/// lies over it.
class UnitList : public QVBaseUI {
public:
    explicit UnitList(UnitListKind kind);

private:
    void updateListView(int32_t newcomer = 0);
    Node& add_row() { return ui_.list->push(make_node<Panel>(Size{kSlot.w * kInRow, kSlot.h})); }
    void add_shelf(const std::string& title, const std::vector<int32_t>& units);
    void fill_with_free_slots();
    Owned<Node> createItemWithData(int32_t unit);
    void show_unlock(const UnitCard& card, int32_t unit) const;  // how near it is
    void open_panel(int32_t unit);
    void come_back(int32_t newcomer = 0);
    void objMoveAction(int32_t unit);

    const UnitListKind kind_;
    UnitListLayout ui_;
    std::map<int32_t, Weak<Node>> cards_;
    Weak<UnitPanel> panel_;
};

UnitList::UnitList(UnitListKind kind) : kind_(std::move(kind)), ui_(load<UnitListLayout>()) {
    set_name(kind_.name);
    ui_.ground->set_picture(kind_.place + "_ground.png");
    for (size_t i = 0; i < ui_.props.size(); ++i) {
        ui_.props[i]->set_picture(kind_.place + "_prop" + std::to_string(i + 1) + ".png");
    }
    come_back();
    listen(closeNewActiveLayer, [this](int32_t unit) {
        come_back(unit);
        objMoveAction(unit);
    });
    listen(BAG_UPDATE, [this] {
        for (const auto& [unit, card] : cards_)
            if (card) show_unlock(static_cast<RowNode<UnitCard>&>(*card.get()).row, unit);
    });
    // The player may have closed the panel before its answer came.
    const auto catch_up = [this] {
        if (!panel_) updateListView();
    };
    on_message(*this, [catch_up](const JexTrainingOpMsgAck& done) {
        if (done.mEntityType != TrainingType::ARCHER) catch_up();
    });
    on_message(*this, [catch_up](const JexGetTrainingEntityMsgAck&) { catch_up(); });  // after a break
    on_message(*this, [catch_up](const JexBuildUpMsgAck&) { catch_up(); });
}

void UnitList::come_back(int32_t newcomer) {
    updateListView(newcomer);
    if (kind_.ask_server) kind_.ask_server();
}

void UnitList::updateListView(int32_t newcomer) {
    const Vec2 offset = ui_.list->offset();
    ui_.list->clear();
    cards_.clear();
    const UnitShelves shelves = sort_unit_cards(kind_.units, kind_.group, newcomer);
    add_shelf(kind_.owned_title, shelves.owned);
    add_shelf(kind_.locked_title, shelves.locked);
    fill_with_free_slots();
    ui_.list->scroll_to(offset, 0);
}

void UnitList::add_shelf(const std::string& title, const std::vector<int32_t>& units) {
    if (units.empty()) return;
    ui_.list->add_row<UnitHeading>().name->set_text(title);
    Node* row = nullptr;
    for (size_t i = 0; i < units.size() || i % kInRow != 0; ++i) {
        if (i % kInRow == 0) row = &add_row();
        if (i >= units.size()) {
            add_free_slot(*row, i % kInRow);
            continue;
        }
        Node& card = row->add(createItemWithData(units[i]));
        card.set_position(slot_middle(i % kInRow));
        cards_[units[i]] = &card;
    }
}

/// Down to the foot of the panel, without making it scroll.
void UnitList::fill_with_free_slots() {
    while (ui_.list->inner().size().h + kSlot.h <= ui_.list->size().h) {
        Node& row = add_row();
        for (size_t column = 0; column < kInRow; ++column) add_free_slot(row, column);
    }
}

Owned<Node> UnitList::createItemWithData(int32_t unit) {
    auto made = make_row<UnitCard>(*ui_.list);
    made->set_name("unit_" + std::to_string(unit));
    made->set_anchor({0.5f, 0.5f});
    HeroHalf& card = *made->row.card;
    const int32_t level = own_level_of(unit);
    show_unit_card(card, unit, level);
    const bool named = level > 0 || !kind_.shows_fragments;  // the bar takes the name's place
    card.showName(named);
    card.showNameBg(named);
    card.showBatTag(get_battle_bag().check_on_team(kind_.group, unit));
    if (level == 0) card.add_half_com_lock(1);
    show_unlock(made->row, unit);
    card.getTouchNode().on_click([this, unit] { open_panel(unit); });
    update_red_func2(*made, kind_.red, unit);
    return made;
}

void UnitList::show_unlock(const UnitCard& card, int32_t unit) const {
    if (own_level_of(unit) > 0) return;
    card.card->showActiveTag(can_active_unit(unit));
    if (kind_.shows_fragments) card.show_fragments(next_step_of(unit));
}

void UnitList::open_panel(int32_t unit) {
    if (panel_) return;
    play_public_click_sound();
    panel_ = add_to_main_center(kind_.make_panel(unit));
    if (!panel_) return;
    panel_->on_closed([list = Weak<UnitList>(this)] {
        if (list) list->come_back();
    });
}

void UnitList::objMoveAction(int32_t unit) {
    const auto found = cards_.find(unit);
    if (found == cards_.end() || !found->second) return;
    const Weak<Node> target = found->second;
    ui_.list->jump_to(ui_.list->index_of(*target->parent()), 0.5f);
    target->set_visible(false);
    Node& flying = add(createItemWithData(unit), 1000);
    flying.set_name("flying_card");
    flying.set_position({size().w / 2, size().h / 2});
    const Vec2 home = from_world(target->parent()->to_world(target->position()));
    const auto arrive = [target] {
        if (target) target->set_visible(true);
    };
    flying.run(sequence(
        {wait(0.2), ease_back_in(move_to(0.2, home)), wait(0.2), call(std::function<void()>(arrive)), remove_self()}));
}

std::vector<int32_t> ids_of_kind(int32_t kind) {
    std::vector<int32_t> units;
    for (const JXUnitDT* unit : get_unit_kind_data(kind)) units.push_back(unit->mUnitID);
    return units;
}

}  // namespace

Owned<Node> make_building_page() {
    std::vector<int32_t> buildings;
    for (const JXBuildCsv& row : get_all_building_cfg()) buildings.push_back(row.mBuildID);
    return make_node<UnitList>(UnitListKind{.name = "BuildMain",
                                            .place = "institute/workshop",
                                            .units = std::move(buildings),
                                            .group = TEAM_TYPE_BUILD,
                                            .red = RID_BUILD_309006,
                                            .owned_title = get_game_text(1995, "已解锁建筑"),
                                            .locked_title = get_game_text(1996, "未解锁建筑"),
                                            .make_panel = make_building_panel,
                                            .ask_server = [] { JexSendMsgToS(JexGetBuildMsg{}); }});
}

Owned<Node> make_army_page() {
    return make_node<UnitList>(UnitListKind{.name = "TrainingArmyMain",
                                            .place = "training/camp",
                                            .units = ids_of_kind(OBJT_YJUN),
                                            .group = TEAM_TYPE_EXFORCE,
                                            .red = RID_TRAIN_306006,
                                            .owned_title = get_game_text(1457, "已拥有远征军"),
                                            .locked_title = get_game_text(1458, "未拥有远征军"),
                                            .make_panel = make_army_panel});
}

Owned<Node> make_leader_page() {
    return make_node<UnitList>(UnitListKind{.name = "LeadMain",
                                            .place = "training/hall",
                                            .units = ids_of_kind(OBJT_LEAD),
                                            .group = TEAM_TYPE_LEAD,
                                            .red = RID_TRAIN_306007,
                                            .owned_title = get_game_text(1465, "已拥有领军"),
                                            .locked_title = get_game_text(1466, "未拥有领军"),
                                            .make_panel = make_leader_panel,
                                            .shows_fragments = true});
}
