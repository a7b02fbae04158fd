// The bounce game: fire while the pointer swings, and watch.

#include "app/effects.h"
#include "app/screen.h"
#include "common/kit/toast.h"
#include "device/settings.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/directions.h"
#include "engine/picture_file.h"
#include "engine/ribbon.h"
#include "mini_games/bounce/element.h"
#include "mini_games/bounce/numbers.h"
#include "mini_games/play/game_view.h"

namespace {

constexpr double kBounceReady = 7, kWindUpSeconds = 0.2;
constexpr int kOnTheField = 900;

struct TTXiSceneLayout {
    static constexpr auto kLayout = "mini_games/TTXiScene";
    Node *field, *pointer, *launcher, *mask, *hint;
    Button* fire;
    GameClock clock;
    Label *score, *plays, *countdown;
    void bind(Binder& b) {
        b("Panel_21", field)("dirAni", pointer)("paotai", launcher)("maskNode", mask)("hint", hint)("fire", fire);
        b("Image_clockBg", clock)("Label_score", score)("Label_times", plays)("clock", countdown);
    }
};

class TTXiJoyScene : public GameView {
public:
    TTXiJoyScene(const JxTTXiLvl& level, const JxSkillInf& skill)
        : GameView(Leaving::AfterQuestion),
          ui_(load<TTXiSceneLayout>()),
          rules_(get_game_card_data(GT_TTXI), level, skill, ui_.pointer->position()) {
        set_name("TTXiJoyScene");
        ui_.fire->on_click([this] { OnClickFireBTN(); });
        init_ttxi_space();
        add_missile();
        show_state();
        count_down_to(kBounceReady);
        after(kBounceReady, [this] {
            walls_ = make_field_walls(painted_walls_.get());
            go_on();
        });
    }

    void tick(double dt) override {
        if (paused_ || rules_.is_over()) return;  // no clock runs behind the prizes
        const BounceRules::News news = rules_.tick(dt, walls_);
        show_state();
        show_hits(news.hits);
        if (news.must_fire) {
            before_release_bullet();
            ui_.countdown->set_visible(false);
        }
        if (news.shot_over) add_finish_anima();
    }

private:
    void init_ttxi_space() {
        if (!rules_.init_ttxi_space()) return;
        for (const auto& [id, old] : std::exchange(elements_, {})) {
            if (old) old->run(sequence({fade_to(1, 0), remove_self()}));
        }
        for (const auto& [id, element] : rules_.elements()) {
            TXiNdObj& node = ui_.field->add(make_node<TXiNdObj>(element), kOnTheField);
            NtfRunfadeIn(node, 0, 1);
            elements_[id] = &node;
        }
    }

    void add_missile() {
        missile_ = &ui_.field->add(make_node<Node>(), kOnTheField + 1);
        missile_->set_name("mZidan");
        missile_->set_scale(0.6f);
        const JxBulletInf* row = get_bullet_inf(1);
        if (auto looks = row ? NtfCreateArmatureOf(row->mResBul, "mygame/ziridiv/txires/atlres/bullets/") : nullptr) {
            missile_->add(std::move(looks), 100);
        }
    }

    void show_state() {
        ui_.pointer->set_rotation(rules_.aim().angle());
        show_missile();
        show_clocks();
    }

    void show_missile() {
        missile_->set_position(rules_.missile().position);
        missile_->set_rotation(static_cast<float>(90 - cal_angle_of(rules_.missile().m_MvDir)));
    }

    void show_clocks() {
        ui_.clock.show(rules_.run_time_left(), rules_.run_time(), std::floor(rules_.run_time_left()));
        ui_.countdown->set_text(std::to_string(static_cast<int>(std::ceil(rules_.fire_countdown()))));
        ui_.plays->set_text(std::to_string(rules_.plays_left()));
    }

    void show_hits(const std::vector<HitReport>& hits) {
        if (hits.empty()) return;
        for (const HitReport& hit : hits) {
            if (TXiNdObj* element = elements_[hit.m_StarID].get()) element->hit_by_ttxi_bullet(hit);
        }
        if (const TXiNdObj* struck = elements_[hits.front().m_StarID].get()) struck->play_hit_sfx();
        show_score(*ui_.score, number_as_km(rules_.score()));
    }

    void go_on() {
        paused_ = false;
        ui_.mask->set_visible(false);
        ui_.hint->set_visible(false);
    }

    void OnClickFireBTN() {
        if (paused_ || rules_.flies()) return play_bounce_sound("Island_Button.mp3");
        play_bounce_sound("space_fire.mp3");
        if (!before_release_bullet()) show_tips_pop(2211, "今日次数已用完");
    }

    bool before_release_bullet() {
        if (!rules_.fire()) return false;
        paused_ = true;
        show_clocks();
        after(kWindUpSeconds, [this] { on_release_bullet(); });
        return true;
    }

    void on_release_bullet() {
        paused_ = false;
        play_bounce_sound("shoot.mp3");
        streak_ = &ui_.field->add(make_node<Ribbon>(*missile_, 90.f, 0.3, find_picture("A01Com/tuoweitiao.png")),
                                  kOnTheField - 5);
        for (Node* part : {ui_.pointer, ui_.launcher}) part->run(sequence({fade_to(1, 0), show(false)}));
    }

    void add_finish_anima() {
        paused_ = true;
        play_bounce_sound("endgame.mp3");
        Node& overlay = layout().add(make_from_template(*ui_.field, "shot_over"), 5000);
        overlay.run(sequence({wait(0.5), fade_to(0.5, 0), call([this] { on_recycle_and_on(); }), remove_self()}));
    }

    void on_recycle_and_on() {
        rules_.reset_ttxi_scene();
        ui_.pointer->set_rotation(0);
        show_clocks();
        for (Node* part : {ui_.pointer, ui_.launcher}) {
            part->stop_actions();
            part->set_visible(true);
            NtfRunfadeIn(*part, 0.5, 1);
        }
        init_ttxi_space();
        if (streak_) streak_->remove();
        missile_->run(
            sequence({fade_to(1, 0), call([this] { show_missile(); }), fade_to(1, 1), call([this] { go_on(); })}));
        if (!rules_.is_over()) return;
        ui_.mask->set_visible(true);
        finish_after_cheer(rules_.play());
    }

    TTXiSceneLayout ui_;
    BounceRules rules_;
    std::future<Pixels> painted_walls_ = read_pixels_aside(kFieldWalls);
    JxHitUtl walls_{{0, 0}, {kDesignSize.w, kDesignSize.h}};
    std::map<int32_t, Weak<TXiNdObj>> elements_;
    Node* missile_ = nullptr;
    Weak<> streak_;
    bool paused_ = true;
};

}  // namespace

Owned<GameView> create_ttxi_scene() {
    load_ttxi_tables();
    const JxTTXiLvl* level = get_ttxi_level(static_cast<int32_t>(LCGetUserCfgInt("TTXiLvl", 1)));
    const JxSkillInf* skill = get_game_skill_inf(1);
    if (!level || !skill) return nullptr;
    return make_node<TTXiJoyScene>(*level, *skill);
}
