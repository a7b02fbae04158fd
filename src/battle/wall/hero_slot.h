#pragma once

#include "battle/wall/slot.h"

class Image;
class Progress;
struct HeroNews;

struct HeroSlotWidgets {
    SlotWidgets slot;
    Image *mark, *bar_ground;
    Node *energy, *fire, *full;
    Node* ready;  // he was told to use his skill, and waits for somebody to use it on
    Node* lacks;  // he was told too early
    Progress* bar;
    void bind(Binder& b);
};

/// A hero's place on the wall. Before the battle he stands on a mark in the colour of his grade; in it his energy
/// shows below him, and a touch releases his skill.
class QvMainHero : public WallSlot {
public:
    QvMainHero(QvBatMgr& manager, int32_t slot, const HeroSlotWidgets& ui);
    ~QvMainHero() override;

    int32_t get_obj_id() const;  // 0: nobody
    int32_t get_unit() const { return mCfgID; }
    void reload_hero_equips();
    void ref_mp_prog();

    void prepaire_for_battle() override;
    void stop_for_battle() override;
    bool takes_drop(Vec2 point) const override;

    // The guide, who teaches dragging: his layer lies over the field, so the hero gets a double there
    bool is_guide_slot() const;
    bool is_guide_drag() const;
    void on_guide_enable(Node& guide);
    void on_guide_close();

private:
    void create_cpp_obj(const QvBagHERO& hero, BattleWorld& world) override;
    void show_unit(const QvBagHERO* hero) override;
    int get_my_z(bool on_top) const override;
    bool is_normal_drag() const override;
    Vec2 carry(Vec2 way, Vec2 finger) override;
    void on_move_back() override;
    bool run_drag_swap(Vec2 finger) override;
    void on_click() override;

    void on_click_release();
    bool is_full() const;
    void show_full();
    void add_ring_hint();
    void remove_ring_hint();
    void show_mp_inf(bool show);
    void hear(const HeroNews& news);
    void show_energy(bool show);
    void show_guide_mp(bool show);
    void put_guide_card();

    HeroSlotWidgets ui_;
    int32_t mCfgID = 0;
    bool mbSkl = false;  // he has a skill to release
    bool casts_ = false;
    Weak<Node> mQuanND;  // a hand that points at a full bar, in a new player's first stages
    Weak<Node> mRoleG;
};
