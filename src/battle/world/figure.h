#pragma once

#include <array>

#include "battle/sim/field.h"
#include "battle/world/card.h"

/// How a fighter is seen: a paper figure on a disc in its side's colour. It unfolds when it comes, hops along, lunges,
/// flashes when it is hit and is thrown over when it falls. All of that goes by the battle's time.
class BattleFigure : public Node {
public:
    BattleFigure(const BattleField& field, const Fighter& fighter, const std::string& dress);

    JexNdCard& card() { return card_; }
    float height() const { return JexNdCard::kHeight * scale_of_figure(); }
    float width() const { return height() * 0.8f; }
    Vec2 aside() const { return aside_; }  // from where it is to where it is seen
    bool fallen() const { return fallen_; }

    void set_figure_scale(float scale);  // of the size that its like have
    void set_disc_scale(float scale) { disc_scale_ = scale; }
    void set_disc(const std::string& picture) { disc_ = find_picture(picture); }
    Node& head();  // for what is worn above it, also while it is lifted
    void lift(float height);
    void drop(double seconds);

    // What happens to it
    void stepped(const Fighter& fighter);  // finds where it is best seen
    void stand_exactly();                  // where it was put, that is
    void arrive();
    void swing(bool skill, Vec2 way);  // towards its target
    void take_blow(bool heavy);
    void throw_back(Vec2 way);  // it is there at once, and is seen flying after
    void fall(Vec2 away);
    void stand_up();

    /// Each frame. `seconds` of the battle's time have passed at this `speed`; `cheers` when its side has won.
    struct Moment {
        float seconds = 0, speed = 1;
        bool running = false, cheers = false;
    };
    void show(const Fighter& fighter, const Moment& moment);

    /// Its life or its energy, what clings to it and what it wears above its head. They are drawn over all figures, so
    /// nobody hides them.
    void draw_bars(Canvas& canvas, Vec2 feet);
    bool bars = true, energy_bar = true;

    void draw(Canvas& canvas) override;
    void draw_children(Canvas& canvas) override;

private:
    float scale_of_figure() const { return natural_ * scale_; }
    void stand_in_ranks(int32_t id, bool own);
    bool is_below_bars() const;
    void show_statuses(const Fighter& fighter);
    void show_job(int32_t status, std::string_view sign);
    float stance_of(const Fighter& fighter) const;
    float room_of(const Fighter& fighter) const;
    void show_motion();

    const BattleField& field_;
    JexNdCard& card_;
    Node* head_ = nullptr;
    Picture disc_, ground_, life_, lost_, energy_, sign_, dome_, ice_, crown_, glow_, aura_;
    float natural_ = 1, scale_ = 1, disc_scale_ = 1, lifted_ = 0;
    Color uniform_, disc_tint_;
    float pace_ = 1;  // no two walk quite in step
    bool melee_ = false, notable_ = false, on_wall_ = false;

    float clock_ = 0;  // seconds that it has been seen
    float arrived_ = -9, struck_ = -9, hurt_ = -9, flashed_ = -9, fell_ = -9;
    Vec2 aside_;
    float stance_ = 0, room_ = 0;  // how far aside it wants to be, for its foe and for its neighbours
    Vec2 lunge_, thrown_;          // how far its last blow takes it, and its fall

    float life_share_ = 1, lost_share_ = 1;  // the second follows the first, and shows what a blow has taken
    float energy_share_ = -1;                // none
    int32_t status_ = 0;                     // that the sign means
    struct JobSign {
        int32_t status = 0;
        Picture picture;
    };
    std::array<JobSign, 3> jobs_;
    size_t job_count_ = 0;
    bool fallen_ = false, shielded_ = false, frozen_ = false;
};
