#pragma once

#include "battle/sim/tower_map.h"
#include "engine/node.h"

class BattleObj;
class BattleWorld;
class Image;
class Label;
class Progress;
class TdTeamMbr;
struct TdUpCsv;

/// Lets a unit heal when it has been left in peace for a while.
void add_auto_life(BattleObj& object);

/// A point of the map, as a node at its place. It shows nothing until the world says so, and lasts for one try.
class QvTdBasePNT : public Node {
public:
    QvTdBasePNT(BattleWorld& world, const TowerMap::Point& point);

    bool is_point_type(int32_t type) const { return type == type_; }
    bool is_point_cpp(int32_t object) const { return object != 0 && object == object_; }
    BattleObj* get_td_cpp() const;  // who belongs to it; none while nobody does
    Vec2 get_base_pos() const { return position(); }

    void show_td_point() { set_visible(true); }
    virtual void update_td_point(double) {}  // once the waves have begun
    virtual void reset_td_point() { set_visible(false); }

protected:
    void give_level(const TdUpCsv* level);

    BattleWorld& world_;
    int32_t object_ = 0;

private:
    int32_t type_;
};

/// Where a hero or a building can be put, raised and taken away again. Paying is the scene's business.
class TdKeyPoint : public QvTdBasePNT {
public:
    TdKeyPoint(BattleWorld& world, const TowerMap::Point& point);

    bool is_card_on() const { return member_ != nullptr; }
    const TdTeamMbr* member() const { return member_; }
    int32_t level() const { return level_; }
    const TdUpCsv* next_level() const;  // none at the highest
    int32_t refund() const;

    bool place(TdTeamMbr& member);  // false where the world has no such unit
    void upgrade();
    void take_off();

    void add_place_icon(bool shown);
    void switch_td_up_icon(int32_t gold);
    void show_reach();
    void hide_rang_flags();

    // A barracks, whose guards stand where the player says
    bool gathers() const;
    void show_gather_area();
    bool is_in_gather(Vec2 place) const;
    void use_gather_point(Vec2 place);
    void add_build_evn(double seconds);  // in so long it calls the next guard
    void ref_td_mp(double energy, double most);

    void update_td_point(double dt) override;

private:
    void show_level();
    Vec2 nearest_road() const;

    TdTeamMbr* member_ = nullptr;
    int32_t level_ = 0, spent_ = 0;
    double calls_in_ = 0, call_takes_ = 0;
    Image &place_icon_, &up_icon_;
    Label& level_text_;
    Progress& bar_;
    Weak<> area_;
};

/// Where the leader appears. It keeps his level and his place over his falls.
class TdLeadPoint : public QvTdBasePNT {
public:
    using QvTdBasePNT::QvTdBasePNT;

    void add_cpp_leader(const TdTeamMbr& member, bool with_effect, bool revives);
    void set_relife_pos(Vec2 place, Vec2 home) { fell_at_ = place, home_ = home; }
    void leader_move_to(Vec2 place);
    void leader_move_stop();
    void show_select_eff(bool shown);

    int32_t get_lead_level() const { return level_; }
    float get_up_prog() const;
    void add_lead_exp(int32_t points);

private:
    int32_t upgrades_ = 0, level_ = 1, experience_ = 0;
    Vec2 fell_at_, home_;
    Weak<> ring_;
};

/// None for a kind that isn't known.
Owned<QvTdBasePNT> create_td_point(BattleWorld& world, const TowerMap::Point& point);
