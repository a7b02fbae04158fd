#include "castle/units/talent_page.h"

#include "app/layers.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "base/log.h"
#include "castle/sounds.h"
#include "castle/units/talent_tips.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "common/popups/message_box.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/scroll_view.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/castle/ids.h"
#include "tables/constant.h"

namespace {

constexpr float TCH_ND_SIZE = 160, TCH_ND_SPACE = 68, TCH_ND_WIDTH = 110, TREE_WIDTH = 900;

struct JXBldTechNd {
    static constexpr auto kTemplate = "talent";
    Widget *node, *badge;
    Image *icon, *lock;
    Label* points;
    void bind(Binder& b) { b.self(node)("icon", icon)("badge", badge)("points", points)("lock", lock); }
};

struct TalentPageLayout {
    static constexpr auto kLayout = "castle/TalentPage";
    ScrollView* tree;
    Button* reset;
    Label* points;
    void bind(Binder& b) {
        b("ScrollView_11", tree)("Button_reset", reset)("Label_talentNum", points).row<JXBldTechNd>();
    }
};

class UIBuildTech : public BaseNode {
public:
    explicit UIBuildTech(const JXBuildCsv& building);

private:
    struct Shown {
        JXBldTechNd* row;
        Image* link = nullptr;  // to the talent that it needs
    };

    JXTchTree& tree() const;
    Vec2 place_of(const JXTchOBJ& tech) const;
    void draw_branch_node(const JXTchOBJ& tech);
    Image& draw_link(Vec2 from, Vec2 to);
    void initTreeData();
    TalentState state_of(int32_t tech) const;
    void refresh();
    void open_tips(int32_t tech);
    void ask_to_reset();

    const int32_t building_;
    TalentPageLayout ui_;
    RequestButton reset_{{ui_.reset}};
    std::map<int32_t, Shown> nodes_;
    Weak<BuildTalentTips> tips_;
};

UIBuildTech::UIBuildTech(const JXBuildCsv& building)
    : building_(building.mBuildID), ui_(load<TalentPageLayout>(Fit::Own)) {
    set_anchor({});
    int32_t deepest = 1;
    tree().draw_tech_tree([&](int32_t, int32_t depth, const JXTchOBJ* tech) {
        if (tech) deepest = std::max(deepest, depth);
    });
    ui_.tree->set_inner_size({TREE_WIDTH, (TCH_ND_SIZE + TCH_ND_SPACE) * static_cast<float>(deepest) + 20});
    tree().draw_tech_tree([this](int32_t, int32_t, const JXTchOBJ* tech) {
        if (tech) draw_branch_node(*tech);
    });
    initTreeData();

    ui_.reset->on_click([this] { ask_to_reset(); });
    on_message(*this, [this](const JexBuildDetailMsgAck& detail) {
        if (detail.mRet == 0 && detail.mUid == get_role_id() && detail.mBuildingID == building_) initTreeData();
    });
    on_message(*this, [this](const JexBuildUpMsgAck&) { refresh(); });
    on_message(*this, [this](const JexTalentUpMsgAck& done) {
        if (done.mRet != 0 || done.mBuildingID != building_) return;
        tree().set_tech_points(done.mTechID, done.mNewLevel);
        play_sfx_audio(kSoundRaised);
        refresh();
    });
    on_message(*this, [this](const JexTalentResetMsgAck& done) {
        if (done.mRet == 0 && done.mBuildingID == building_) initTreeData();
    });
}

JXTchTree& UIBuildTech::tree() const { return get_building_cfg(building_)->get_mytech_tree(); }

Vec2 UIBuildTech::place_of(const JXTchOBJ& tech) const {
    const float across = static_cast<float>(tech.mBrchID - 2), down = static_cast<float>(tech.mDeepID - 1);
    return {TREE_WIDTH / 2 + across * (TCH_ND_SIZE + TCH_ND_WIDTH),
            ui_.tree->inner().size().h - 30 - TCH_ND_SIZE / 2 - down * (TCH_ND_SIZE + TCH_ND_SPACE)};
}

void UIBuildTech::draw_branch_node(const JXTchOBJ& tech) {
    const JXBldTchCsv* first = tech.get_first_data();
    if (!first) return;
    auto& node = ui_.tree->inner().add(make_row<JXBldTechNd>(*ui_.tree), 100, tech.mTchID);
    node.set_name("techNd" + std::to_string(tech.mBrchID) + std::to_string(tech.mDeepID));
    node.set_anchor({0.5f, 0.5f});
    node.set_position(place_of(tech));
    node.row.icon->set_picture(first->get_icon_img());
    node.row.node->on_click([this, id = tech.mTchID] { open_tips(id); });
    node.row.node->set_swallow(false);

    Shown& shown = nodes_[tech.mTchID] = {&node.row};
    const JXTchOBJ* needed = tech.get_pre_tch();
    if (!needed) return;
    const Vec2 from = place_of(*needed), to = place_of(tech), corner{to.x, from.y};
    if (from.x != to.x) shown.link = &draw_link(from, corner);
    if (from.y != to.y) shown.link = &draw_link(corner, to);
}

Image& UIBuildTech::draw_link(Vec2 from, Vec2 to) {
    constexpr float kThick = 10;
    Image& link = ui_.tree->inner().add(make_node<Image>("institute/jz_tf_xian.png"), 90);
    link.set_anchor({0.5f, 0.5f});
    link.set_size({std::abs(to.x - from.x) + kThick, std::abs(to.y - from.y) + kThick});
    link.set_position((from + to) * 0.5f);
    return link;
}

void UIBuildTech::initTreeData() {
    tree().reset_tech_tree();
    if (const QvBagHERO* own = get_battle_bag().get_bag_hero(building_)) {
        for (const auto& [tech, points] : own->mTechInfoList) tree().set_tech_points(tech, points);
    }
    refresh();
}

TalentState UIBuildTech::state_of(int32_t tech) const {
    const JXTchOBJ* talent = get_tech_obj(tech);
    return {tree().get_tech_points(tech), talent && tree().add_point_enable(*talent)};
}

void UIBuildTech::refresh() {
    const int32_t left = get_battle_bag().mAchievePoint;
    ui_.points->set_text(std::to_string(left));
    ui_.reset->set_grey(tree().get_cur_all_point() <= 0);
    for (const auto& [tech, shown] : nodes_) {
        const TalentState state = state_of(tech);
        const JXTchOBJ* talent = get_tech_obj(tech);
        shown.row->points->set_text(format_text("%d/%d", {state.points, talent ? talent->mMaxPNT : 0}));
        shown.row->badge->set_visible(state.open);
        shown.row->lock->set_visible(!state.open);
        shown.row->icon->set_grey(!state.open);
        if (shown.link) shown.link->set_grey(!state.open);
    }
    if (tips_) tips_->show(state_of(tips_->tech()), left);
}

void UIBuildTech::open_tips(int32_t tech) {
    if (tips_) return;
    tips_ = add_to_main_center(make_node<BuildTalentTips>(tech));
    refresh();
}

void UIBuildTech::ask_to_reset() {
    if (reset_.waits()) return;
    if (tree().get_cur_all_point() <= 0) return show_tips_pop(get_game_text(1992, "暂无可重置的天赋"));
    const ItemCount price = get_const_price(CBUILD_RESETTECH);
    const int64_t owned = get_battle_bag().get_my_unique_item(price.mCfgID);
    const auto reset = [page = Weak<UIBuildTech>(this), enough = owned >= price.mCount] {
        if (!enough) return show_tips_pop(get_game_text(46000003, "钻石不足"));
        if (page) page->reset_.send(JexTalentResetMsg{page->building_});
    };
    openFuncBox({.text = format_game_text(1993, "是否花费%d钻石对建筑科技进行重置？", {price.mCount}),
                 .buttons = {{.on_click = reset}, {}}},
                BoxOwned{{.mCfgID = price.mCfgID, .mCount = owned}});
}

}  // namespace

Owned<Node> make_talent_page(int32_t building) {
    const JXBuildCsv* row = get_building_cfg(building);
    if (!row) return make_node<Node>();
    return make_node<UIBuildTech>(*row);
}
