#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "common/guide/guide.h"
#include "common/guide/guide_view.h"
#include "common/guide/progress.h"
#include "net/message.h"

/// How he leads. He stands at one step of one guide, looks ten times a second whether its target can be touched, and
/// shows it exactly so long. Where the player has gone elsewhere, he goes ahead if the next steps are open already,
/// back to the stretch's beginning if the hall's tabs can be touched, and else he is silent.
class GuideInst::Leader {
public:
    Leader();

    // Questions
    int32_t led_step() const;  // 0: he waits
    bool is_off() const;
    bool is_seen() const;  // or will be in a moment
    bool holds_battle() const;
    int32_t site() const;
    const GuideRecord& record() const { return progress_.record(); }

    // News from screens; see guide.h
    void load();
    void appear();
    void told(int32_t step, Node* target);
    void refused();
    void happened(std::string_view event) { event_ = event; }
    void battle_over(int32_t kind, bool won);
    bool takes_over(int32_t kind, bool won);
    void show_over_battle(int32_t step, Node& scene);
    void lock(double seconds);
    void add_answer(Node& view, int32_t step, std::function<GuideAnswer()> find);

private:
    struct Answerer {
        Weak<Node> view;
        int32_t step;
        std::function<GuideAnswer()> find;
    };

    void tick(double dt);
    void hear(const AnyMessage& message);
    void server_says(int32_t step, const std::optional<std::string>& marks);

    const GuideCsv* current() const;  // also a step that stands for itself
    bool is_stage_passed(const GuideCsv& step) const;

    void go_on_from_record();
    const SystemGuideCsv* find_due() const;
    void begin(const SystemGuideCsv& guide);
    void end_single();
    void look();
    GuideAnswer find(const GuideCsv& step);
    bool is_open(const GuideCsv& step);
    const GuideCsv* find_ahead();
    void find_way_back();
    void seek();
    void show(Node* target);
    void hide();

    void touched();
    void finish();
    void go_to(const GuideCsv* step);
    void pass_on_to(const GuideCsv& ahead);
    void go_back();
    void give_up();

    GuideProgress progress_;
    Weak<GuideView> view_;
    std::vector<Answerer> answerers_;
    Subscription messages_, closed_;

    const GuideCsv* step_ = nullptr;    // of the guide under way
    const GuideCsv* single_ = nullptr;  // over the battle of this scene
    Weak<Node> scene_;
    std::map<int32_t, Weak<Node>> offered_;  // what screens have handed over for a step
    int32_t unsaid_ = 0;                     // he has left out this step, and what it says
    std::string event_;                      // has happened, and may begin a guide

    bool off_ = false, done_ = false, shown_ = false, sought_ = false, holds_level_up_ = false;
    int returns_ = 0, refusals_ = 0;       // since something was achieved
    double asked_for_ = 0;                 // a message is awaited for so much longer
    double next_look_ = 0, lost_ = 0;      // seconds: until then; without a target
    double between_ = 0, locked_for_ = 0;  // touches are kept away for so much longer
    double admires_ = 0;                   // the player looks at what he has got, for so much longer
    Vec2 rested_at_;                       // the target,
    double rested_ = 0;                    // for so many seconds
};
