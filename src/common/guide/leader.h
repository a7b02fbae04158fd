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
    bool teaches() const { return is_lesson() || phase_ == Phase::Leaves; }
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
    bool is_lesson() const;  // more than the words that the next battle can begin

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
    void stand_at(const GuideCsv* step);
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

    enum class Phase {
        Waits,    // nothing is due
        Leads,    // to the step's target
        Asked,    // it was touched, and the server hasn't answered
        Done,     // he goes on as soon as the touch has done its work
        Between,  // the next target is on its way
        Leaves,   // the lesson is over, and the player still where it has led him
    };
    void enter(Phase phase);
    bool keeps_hands_off() const { return clock_ < hands_off_; }
    bool is_shown() const { return view_ && view_->shows_step(); }

    Phase phase_ = Phase::Waits;
    double clock_ = 0;                 // seconds in this phase; while he leads, without a target
    double news_ = 0, hands_off_ = 0;  // of those the player looks at what he has got, and keeps his hands off
    double dark_until_ = 0;            // a slow device was still loading what he leads to
    double locked_for_ = 0;            // a screen keeps them away for so much longer
    double next_look_ = 0;
    bool off_ = false, sought_ = false;
    int returns_ = 0, refusals_ = 0;  // since something was achieved
    Vec2 rested_at_;                  // the target,
    double rested_ = 0;               // for so many seconds
};
