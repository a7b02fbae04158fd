#pragma once

#include "engine/node.h"
#include "mini_games/bounce/rules.h"

/// An element on the field, around its position. A ring of marks shows how many hits it takes; they light up one by
/// one.
class TXiNdObj : public Node {
public:
    explicit TXiNdObj(const BounceRules::Element& element);

    void hit_by_ttxi_bullet(const HitReport& hit);  // a destroyed one goes by itself
    void play_hit_sfx() const;

private:
    void add_looks(const JxTTXiInf& kind);
    void add_marks(int count);
    void add_explode_core(double points);
    void run_scale_eff();
    void show_hit_eff();
    void show_txstar_explode();
    void show_hit_score(double points);
    Node* add_effect(const std::string& name, const std::string& animation, double seconds);

    const JxTTXiInf* kind_;
    float radius_;
    Node* front_ = nullptr;
    std::vector<Node*> lights_;
    Weak<> hit_effect_;
};

/// A moving picture of this game that plays for ever; none where there is no such picture.
Owned<Node> NtfCreateArmatureOf(const std::string& name, const std::string& folder);
void play_bounce_sound(const std::string& file);
