#include "app/effects.h"
#include "app/layers.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "common/cells/arrange.h"
#include "common/cells/item_cell.h"
#include "common/kit/locks.h"
#include "engine/action.h"
#include "engine/list.h"
#include "engine/panel.h"
#include "engine/skeleton.h"
#include "mini_games/open_games.h"
#include "mini_games/play/game_view.h"
#include "mini_games/popups/popups.h"
#include "tables/illu.h"

namespace {

constexpr double kShownAtLeast = 2, kRewardsAtLatest = 1;  // seconds
constexpr float kNewCardsMargin = 35;

struct NewCard {
    static constexpr auto kTemplate = "Panel_get";
    Image *picture, *flag;
    Label *name, *description;
    void bind(Binder& b) {
        b("Image_food", picture)("Image_zhen", flag)("Label_name", name)("Label_desc", description);
    }
    void show(const GameIlluCsv& card) {
        picture->set_picture(card.getFishRes());
        flag->set_picture(card.getFlagRes());
        name->set_text(card.mIlluName);
        description->set_text(card.mIlluDesc);
    }
};

struct PointsRow {
    static constexpr auto kTemplate = "Panel_rwdItem";
    Label* points;
    void bind(Binder& b) { b("Label_score", points); }
};

struct LandGameGetLayout {
    static constexpr auto kLayout = "mini_games/InnGetNewIllu";
    Node *fresh, *gains, *ground, *light, *go_on;
    Label* heading;
    List* rewards;
    void bind(Binder& b) {
        b("new", fresh)("get", gains)("Image_getBg", ground)("light", light)("new/Label_desc", heading);
        b("go_on", go_on)("ListView_52", rewards).row<NewCard>().row<PointsRow>();
    }
};

class LandGameGet : public QVBaseUI {
public:
    explicit LandGameGet(JexIlluResultMsgAck result) : ui_(load<LandGameGetLayout>()), result_(std::move(result)) {
        set_name("LandGameGet");
        add_mask_touch(false).on_click([this] { onClose(); });  // its own words say where to touch
        std::vector<const GameIlluCsv*> fresh;
        for (const int32_t id : result_.mActiveList) {
            if (const GameIlluCsv* card = get_illu_cfg(id)) fresh.push_back(card);
        }
        if (fresh.empty()) {
            show_rewards();
        } else {
            show_new_cards(fresh);
        }
    }

    void onClose() override {
        if (locked_) return;
        if (state_ == State::NEW) return show_rewards();
        events().raise(EVN_CLOSE_SMALL_GAME);
        remove();
    }

private:
    enum class State { NEW, RWD };

    void enter(State state) {
        state_ = state;
        ui_.fresh->set_visible(state == State::NEW);
        ui_.gains->set_visible(state == State::RWD);
        lock(true);
        lock_world_touch(kShownAtLeast);
        after(kShownAtLeast, [this] { lock(false); });
    }

    void lock(bool locked) {
        locked_ = locked;
        ui_.go_on->set_visible(!locked);
    }

    /// Two in a row; a single one in the middle.
    void show_new_cards(const std::vector<const GameIlluCsv*>& cards) {
        enter(State::NEW);
        play_sfx_sound("gamesfx/card_rare.mp3");
        ui_.heading->set_text(format_game_text(31004001, "%s异闻录", {get_cards_title(cards.front()->mIlluType)}));
        const auto rows = static_cast<float>((cards.size() + 1) / 2);
        const float width = ui_.ground->size().w;
        for (size_t i = 0; i < cards.size(); ++i) {
            auto& node = ui_.ground->add(make_row<NewCard>(*ui_.ground));
            node.row.show(*cards[i]);
            const Size size = node.size();
            const float side = cards.size() == 1 ? 0 : static_cast<float>(i % 2) - 0.5f;
            node.set_anchor({0.5, 0.5});
            node.set_position(
                {width / 2 + side * size.w, kNewCardsMargin + (rows - static_cast<float>(i / 2) - 0.5f) * size.h});
            node.set_scale(0);
            node.run(sequence({wait(0.15 * static_cast<double>(i)), ease_back_out(scale_to(0.3, 1.f))}));
            ui_.ground->set_size({width, rows * size.h + 2 * kNewCardsMargin});
        }
    }

    void show_rewards() {
        enter(State::RWD);
        play_sfx_sound("gamesfx/reward.mp3");
        Skeleton& light = ui_.light->add(CreateSkeletonAnimation("common/animation/huodejiangli", "chufa"));
        light.addAnimation(0, "xunhuan", true);
        light.on_cue([this](const std::string& cue) {
            if (cue == "next") fill_rewards();
        });
        light.on_complete([this](const std::string&) { fill_rewards(); });
        after(kRewardsAtLatest, [this] { fill_rewards(); });
    }

    void fill_rewards() {
        if (ui_.rewards->count() > 0) return;
        ui_.rewards->add_row<PointsRow>().points->set_text("获得积分：" + std::to_string(result_.mPoints));
        std::vector<Owned<Cell>> cells;
        for (const auto& [item, count] : result_.mItemList) cells.push_back(create_com_node_item({item, count}));
        for (const auto& [card, count] : result_.mGetList) cells.push_back(create_com_node_item({card, count}));
        if (cells.empty()) return;

        Owned<Node> grid = make_cell_grid(std::move(cells), {150, 150}, 24);
        auto row = make_node<Panel>(Size{ui_.rewards->size().w, grid->size().h});
        grid->set_anchor({0.5, 0});
        grid->set_position({row->size().w / 2, 0});
        row->add(std::move(grid));
        ui_.rewards->push(std::move(row));
    }

    LandGameGetLayout ui_;
    JexIlluResultMsgAck result_;
    State state_ = State::NEW;
    bool locked_ = false;
};

}  // namespace

void show_game_result(const JexIlluResultMsgAck& result) { add_to_main_center(make_node<LandGameGet>(result)); }
