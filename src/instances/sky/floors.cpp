#include "app/debug.h"
#include "app/layers.h"
#include "app/skeleton_node.h"
#include "app/sounds.h"
#include "base/log.h"
#include "base/random.h"
#include "battle/course/result.h"
#include "common/cells/head_cell.h"
#include "common/cells/item_cell.h"
#include "common/cells/player_row.h"
#include "common/cells/reward_row.h"
#include "common/guide/guide.h"
#include "common/hub/red_dot.h"
#include "common/kit/game_words.h"
#include "common/kit/locks.h"
#include "common/kit/names.h"
#include "common/kit/row_table.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "common/popups/message_box.h"
#include "debug/gm.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/rich_text.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "instances/copy_view.h"
#include "instances/land_model.h"
#include "instances/rules.h"
#include "instances/sky/popups.h"
#include "instances/windows.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "protocol/tower.h"
#include "tables/constant.h"
#include "tables/instances/ids.h"
#include "tables/instances/sky.h"

namespace {

constexpr int GUIDE_STEP853 = 853;

struct FloorRow {
    static constexpr auto kTemplate = "Panel_item";
    Image *wall, *door, *plate;
    Widget *gate, *lock, *first, *prize, *effects;
    Label* number;
    ItemNode* reward;
    Button* jump;
    void bind(Binder& b) {
        b("bg", wall)("door", door)("selectTip", plate)("gate", gate)("Image_lock", lock)("firstTip", first)(
            "Panel_reward", prize)("effects", effects);
        b("Label_index", number)("itemReward", reward)("JumpBTN", jump);
    }
    void show(const CopyCsvSky& floor, int32_t current);
    void show_wall(const CpyCsvSkyResLv& art);
};

void FloorRow::show(const CopyCsvSky& floor, int32_t current) {
    effects->remove_children();
    const CpyCsvSkyResLv* art = floor.get_my_res();
    if (!art) return log_line("lostSkyRes", {{"resID", floor.mResFloor}});
    gate->set_touch_enabled(true);
    for (const auto& part : gate->children()) part->set_visible(true);
    const bool ahead = floor.mTowerH >= current, rich = ahead && !floor.mAddReward.empty();
    number->set_text(std::to_string(floor.mTowerH));
    wall->set_picture(art->mResFloor);
    door->set_picture(art->mResDoor);
    plate->set_visible(floor.mTowerH == current);
    plate->set_picture(rich ? "sky/TK_xuanzhong01.png" : "sky/TK_xuanzhong02.png");
    first->set_visible(ahead);
    lock->set_visible(floor.mTowerH > current);
    prize->set_visible(rich);
    if (rich) reward->updateView({.mCfgID = floor.mAddReward[0].mCfgID, .mCount = floor.mAddReward[0].mCount});
    if (floor.mTowerH > current)
        effects->add(make_skeleton("atlres/uiskle/DX_zuanshi")).setAnimation(0, "zuanshi", true);
    if (floor.mTowerH != current) return;
    effects->add(make_skeleton("atlres/uiskle/DX_zhandou")).setAnimation(0, "animation", true);
    effects->add(make_skeleton(art->mResEff)).setAnimation(0, art->mEffAni, true);
}

void FloorRow::show_wall(const CpyCsvSkyResLv& art) {
    gate->set_touch_enabled(false);
    for (const auto& part : gate->children()) part->set_visible(part.get() == wall);
    wall->set_picture(art.mResFloor);
    prize->set_visible(false);
    jump->set_visible(false);
}

struct FloorsLayout {
    static constexpr auto kLayout = "instances/CopyDetail";
    Image *sky, *icon;
    Widget *area, *guide, *arrow;
    Skeleton* clouds;
    Label* name;
    Button *help, *extra, *daily;
    RichText* extra_words;
    PlayerIconNode* head;
    TopThree best;
    void bind(Binder& b) {
        b("Image_bg", sky)("Panel_tableView", area)("clouds", clouds)("txt_title", name)("btn_help", help)("Panel_rank",
                                                                                                           best);
        b("Button_guide", guide)("Image_guide", arrow)("head", head);
        b("Button_reward", extra)("Icon", icon)("richText", extra_words)("Button_rewardDay", daily);
    }
};

/// One tower from the outside, twenty floors above and below the one that is to be fought.
class CopyDetail : public CopyView {
public:
    CopyDetail(const StructMsgTower& tower, Node* owner);
    void onClose() override;
    void onExit() override;

private:
    void hear_server();
    void ask_server();
    void rebuild();
    void catch_up();
    void look_at(int32_t floor, double seconds = 0);
    float row_height() const {
        return (floors_->most_offset().y + floors_->size().h) / static_cast<float>(std::max(floors_->rows(), 1));
    }
    void fill(FloorRow& row, int32_t floor);
    void follow_scrolling();
    void send_cloud();
    void show_extra_reward();
    void show_daily_reward();
    void open_extra_rewards() { create_copy_level_reward(tower_, curIndex - 1); }
    JexGetTowerDetailMsgAck detail() const;
    void touch_floor(int32_t floor);
    void start_battle(int32_t floor);
    void back_from_battle(bool won) override;
    void fly_up();

    FloorsLayout ui_;
    const int32_t tower_;
    int32_t passed_;
    Weak<Node> owner_;
    BestThree best_{ui_.best, tower_, floor_score};
    TableView* floors_;
    int32_t curIndex = 1;      // as the list shows it, which lags behind during a jump
    int32_t highest_ = 0;      // only a wall: no floor ends under the title
    int32_t newJumpIndex = 0;  // the floor that is being fought for, until the list has got there
    std::vector<Reward> jumpReward;
    bool flying_ = false;
    const int32_t music_before_ = playing_music();
};

CopyDetail::CopyDetail(const StructMsgTower& tower, Node* owner)
    : ui_(load<FloorsLayout>()), tower_(tower.mTowerID), passed_(tower.mLayerNum), owner_(owner) {
    const CpyCsvSkyResEntry& art = *get_copy_sky_entry_res(tower_);
    play_sfx_audio(art.mSfxID);
    ui_.sky->set_picture(art.mResBak);
    ui_.name->set_text(instance_name(tower_));
    ui_.help->on_click([this] { openRuleDescView(tower_); });
    ui_.head->updateView(own_head());
    ui_.guide->on_click([this] { look_at(curIndex, 0.2); });
    ui_.extra->on_click([this] { open_extra_rewards(); });
    ui_.daily->on_click([this] { show_daily_reward(); });
    ui_.daily->set_visible(tower_ == ENDLESS);
    init_red_view(layout(), "CopyDetail", tower_);

    floors_ = &add_row_table<FloorRow>(
        *ui_.area, [this](FloorRow& row, int index) { fill(row, highest_ - index); }, 0);
    floors_->setBounceable(false);
    floors_->on_scroll([this](ScrollView::Event) { follow_scrolling(); });
    rebuild();
    show_extra_reward();
    ui_.clouds->on_complete([this](const std::string&) { send_cloud(); });
    send_cloud();
    guide_target(*this, GUIDE_STEP853, [this] {
        Node* floor = floors_->cellAtIndex(highest_ - curIndex);
        return floor ? floor->find("gate") : nullptr;
    });

    listen(COPY_JUMP_GET, [this](const std::vector<Reward>& rewards) {
        if (newJumpIndex == 0) return show_reward_window(rewards);  // too late for the flight
        jumpReward = rewards;
    });
    listen(EVN_CLOSE_OVER_GUIDE, [this] { after(0, [this] { fly_up(); }); });
    hear_server();
    ask_server();
}

void CopyDetail::onClose() {
    if (Node* owner = owner_.get()) owner->remove();
    JexSendMsgToS(JexGetSkyListMsg{get_role_id()});
    remove();
}

/// A tab that the player goes to has begun its own.
void CopyDetail::onExit() {
    if (playing_music() == get_copy_sky_entry_res(tower_)->mSfxID) play_sfx_audio(music_before_);
}

void CopyDetail::hear_server() {
    listen(LAND_UPDATE, [this](int32_t what) {
        if (what == tower_) show_extra_reward();
        if (what == SID_SKY) catch_up();
    });
    listen(VERDICT_MISSED, [this] { newJumpIndex = 0; });
    on_message(*this, [this](const JexGetTowerRewardMsgAck& reply) {
        if (reply.mRet != 0) show_tips_pop(1274, "领取奖励失败");
        JexSendMsgToS(JexGetTowerDetailMsg{tower_});
    });
    on_message(*this, [this](const JexTowerChallengeMsgAck& result) {
        if (result.mRet != 0) {
            if (!flying_) newJumpIndex = 0;  // no jump for a victory that doesn't count
            return log_line("on_msg_518", "挑战失败");
        }
        if (result.mTowerID != tower_) return;
        passed_ = result.mLayer;
        if (newJumpIndex <= curIndex) rebuild();
        ask_server();
    });
}

void CopyDetail::ask_server() {
    JexSendMsgToS(JexGetTowerDetailMsg{tower_});
    best_.ask();
}

/// A victory counts also when its verdict was lost.
void CopyDetail::catch_up() {
    const auto& towers = land_model().towers();
    const auto known = towers.find(tower_);
    if (newJumpIndex > curIndex || flying_ || known == towers.end() || known->second.mLayerNum == passed_) return;
    passed_ = known->second.mLayerNum;
    rebuild();
    best_.ask();
}

JexGetTowerDetailMsgAck CopyDetail::detail() const {
    const JexGetTowerDetailMsgAck* known = land_model().floors(tower_);
    return known ? *known : JexGetTowerDetailMsgAck{};
}

void CopyDetail::rebuild() {
    const int32_t last = get_max_level(tower_);
    curIndex = std::clamp(passed_, 0, last) + 1;
    highest_ = std::min(curIndex + 20, last) + 1;
    const int32_t lowest = std::max(curIndex - 20, 0);  // 0: what the tower stands on
    floors_->updateView(highest_ - lowest + 1);
    look_at(curIndex);
    follow_scrolling();
}

/// What lies above a floor is worth more of the screen than what lies below it. The uppermost one stands just below the
/// title, with all that it promises.
void CopyDetail::look_at(int32_t floor, double seconds) {
    constexpr int32_t kAbove = 3;
    constexpr float kTitle = 120;
    const float from = static_cast<float>(highest_ - floor - kAbove) * row_height() - kTitle;
    floors_->scroll_to({0, std::max(from, 0.f)}, seconds);
}

void CopyDetail::fill(FloorRow& row, int32_t floor) {
    const CopyCsvSky* record = get_copy_sky_data(tower_, std::min(std::max(floor, 1), highest_ - 1));
    if (!record) return;
    if (floor < 1 || floor == highest_) {
        if (const CpyCsvSkyResLv* art = record->get_my_res()) row.show_wall(*art);
        return;
    }
    row.show(*record, curIndex);
    row.gate->on_click([this, floor] { touch_floor(floor); });
    row.reward->setSwallow(true);
    row.reward->getTouchNode().on_click([this] { open_extra_rewards(); });
    row.jump->set_visible(is_debug());
    row.jump->on_click([this, floor] { send_change_battle_level(tower_, floor, 0); });
}

/// The sky moves too, but less; and the player's face shows the way back to his floor.
void CopyDetail::follow_scrolling() {
    const float seen = floors_->size().h, all = floors_->most_offset().y + seen, from = floors_->offset().y;
    const float high = row_height();
    const float current = high * static_cast<float>(std::max(highest_ - curIndex, 0));
    const bool above = current + high <= from, below = current >= from + seen;
    ui_.guide->set_visible(above || below);
    ui_.arrow->set_rotation(above ? 270 : 90);
    const float spare = ui_.sky->size().h - ui_.sky->parent()->size().h;
    ui_.sky->set_position({ui_.sky->position().x, ui_.sky->parent()->size().h / 2 + spare * (from / all - 0.5f)});
}

/// One after the other they drift past, each at its own height.
void CopyDetail::send_cloud() {
    constexpr float kFromEdge = 50;
    const Size sky = layout().size();
    ui_.clouds->set_position({sky.w / 2, static_cast<float>(LCRandAB(kFromEdge, sky.h - kFromEdge))});
    ui_.clouds->setAnimation(0, format_text("yun%d", {LCRandAB(1, 5)}), false);
}

void CopyDetail::show_extra_reward() {
    const auto [state, floor] =
        next_milestone(curIndex, detail().mVecAddRewardLayer, SKY_TABLE_STEP_ADD(), get_max_level(tower_));
    const std::string words =
        state == NextMilestone::Waits ? get_game_text(1914, "领取奖励")
        : state == NextMilestone::Ahead
            ? format_game_text(1275, "还差{tp = 'font' , fi = '|#0f0'}%d{tp = 'font' }层", {floor - curIndex + 1})
            : get_game_text(1915, "成就奖励");
    ui_.extra_words->set(read_game_words(words, theme_text("number")));
    const CopyCsvSky* row = get_copy_sky_data(tower_, floor);
    if (row && !row->mAddReward.empty()) ui_.icon->set_picture(getItemIconByCfgID(row->mAddReward[0].mCfgID));
}

void CopyDetail::show_daily_reward() {
    const bool taken = detail().mDayRewardStat == 1;
    const int32_t floor = taken ? std::min(curIndex, get_max_level(tower_)) : detail().mYesterdayLayer;
    const CopyCsvSky* row = get_copy_sky_data(tower_, floor);
    if (!row) return;
    const auto take = [request = JexGetTowerRewardMsg{tower_, TOWER_DAILY, {std::max(floor, 1)}}] {
        JexSendMsgToS(request);
    };
    openFuncBox({.title = get_game_text(1908, "每日奖励"),
                 .text = taken ? format_game_text(1284, "您当前达到%d层，明天可以领取以下奖励", {floor})
                         : floor == 0 ? get_game_text(1286, "通关层数越高，次日可领奖励越多")
                                      : format_game_text(1282, "昨天您已达到%d层，可以领取以下奖励", {floor}),
                 .buttons = {taken ? BoxButton{get_game_text(1285, "明日再来")}
                                   : BoxButton{get_game_text(1283, "那我就收下了"), take}}},
                BoxThings{as_rewards(row->mDailyReward)});
}

void CopyDetail::touch_floor(int32_t floor) {
    const CopyCsvSky* current = get_copy_sky_data(tower_, curIndex);
    if (!current) return log_line("lostCopySky", {{"copyKind", tower_}, {"curIndex", curIndex}});
    const CpyCsvSkyResLv* art = current->get_my_res();
    if (floor < curIndex || !art) return;
    if (floor > curIndex || (tower_ != ENDLESS && detail().mPassLayer >= get_const_value(CBATTLE_SKY))) {
        if (floor > curIndex) {
            show_tips_pop(1281, "当前关卡未解锁");
        } else {
            show_tips_pop(1277, "今日通关数量已达上限");
        }
        return play_sfx_audio(art->mSndLock);
    }
    play_sfx_audio(art->mSndOpen);
    open_floor_box(instance_name(tower_) + format_game_text(1276, "第%d层", {floor}), *current,
                   quick_target(tower_, floor, detail().mPassLayer),
                   [self = Weak<CopyDetail>(this), sound = art->mSndFigt](int32_t chosen) {
                       play_sfx_audio(sound);
                       if (CopyDetail* view = self.get()) view->start_battle(chosen);
                   });
}

void CopyDetail::start_battle(int32_t floor) {
    const CopyCsvSky& row = *get_copy_sky_data(tower_, floor);
    newJumpIndex = floor;
    fight({.mCopyID = row.mCopyID,
           .mStageID = floor,
           .mAtrCoef = row.mTowerDiffPara,
           .mBatName = get_game_text(27000001, "天空之城"),
           .mBatDesc = get_game_text(1280, "领地之天空之城")},
          "tower/");
}

void CopyDetail::back_from_battle(bool won) {
    if (!won) newJumpIndex = 0;
}

/// After a quick challenge a bird of fire carries the player past the floors that he has skipped.
void CopyDetail::fly_up() {
    if (newJumpIndex <= curIndex || std::exchange(flying_, true)) return;
    lock_world_touch(5);
    after(0.1, [this] { look_at(newJumpIndex + 1, 2.6); });
    after(2.8, [this] {
        newJumpIndex = 0, flying_ = false;
        rebuild();
        show_extra_reward();
    });
    QvAtlND& bird = layout().add(create_skeleton_node(true, "atlres/uiskle/pata_fenghuang"), 2000);
    bird.set_position({layout().size().w / 2, layout().size().h / 2});
    bird.add_skeleton_event_handler([this](QvAtlND&, const std::string& cue) {
        if (cue != "next2") return;
        EndWaitLock();
        if (!jumpReward.empty()) show_reward_window(std::exchange(jumpReward, {}));
    });
    bird.setAnimation(0, "pata_fenghuang", false);
}

}  // namespace

void on_enter_tower(const StructMsgTower& tower, Node* owner) {
    play_sfx_audio(get_copy_sky_entry_res(tower.mTowerID)->mSndOpen);
    add_to_main_center(make_node<CopyDetail>(tower, owner));
}
