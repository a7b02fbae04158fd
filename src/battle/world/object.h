#pragma once

#include <functional>
#include <optional>
#include <set>

#include "battle/world/figure.h"
#include "player/battle_gear.h"

class BattleWorld;

/// What happens to a hero and his skill.
struct HeroNews {
    enum Kind {
        Able,    // he can use it again,
        Unable,  // and until then he can't
        Leaves,  // the battle is over
        Casts,   // it begins: `value` is the skill
        Harms,   // it has done so much damage until now,
        Cares,   // or, where it does none, healed and shielded so much; 0 for one that does nothing of the kind
        Ends,    // it has done its work
    } kind;
    int32_t use = 0;  // of a skill, numbered through the battle
    double value = 0;

    friend bool operator==(const HeroNews&, const HeroNews&) = default;
};

/// How a unit is put on the field: ready to fight, or only there to be looked at.
enum ObjectState : int32_t { OBJ_ST_IDLE = 2, OBJ_ST_VIEW = 4 };

/// A unit of a battle as a node of its scene.
///
/// Who makes one sets its properties, groups and equipment first and then calls `apply_obj_init`, which works out its
/// attributes. The simulation moves it from then on. Once the unit has left the battle, nothing here does anything.
class BattleObj : public Node {
public:
    BattleObj(BattleWorld& world, const Fighter& fighter, const std::string& dress = {});

    int32_t get_obj_id() const { return id_; }
    bool is_unit_kind(int32_t kind) const;

    // Place, in the scene's space
    void initPosition(Vec2 place);  // where it stands and belongs
    void setPosition(Vec2 place);   // where it stands now
    Vec2 getPosition() const { return now_; }
    void setHomePosition(Vec2 place);  // where it belongs; who can walk goes there
    Vec2 getHomePosition() const;
    void setMoveOffset(Vec2 offset);  // from its picture to the body that others run into
    /// Who fights on foot stands before who is higher up, whatever was set; everybody else keeps it.
    void setLocalZOrder(int32_t z);

    // Looks
    void updateScale(float scale) { figure_.set_figure_scale(scale); }  // 1: as large as its like
    void update_shadow_scale(float scale) { figure_.set_disc_scale(scale); }
    void set_mark(const std::string& picture) { figure_.set_disc(picture); }  // that it stands on
    void set_face_dir(Vec2 direction);
    void lock_face_dir(int32_t face, bool mirrored = false);  // `FACE_TO_NN` lets it turn again
    void set_card_up(float height) { figure_.lift(height); }
    void fall_card_down(double seconds) { figure_.drop(seconds); }
    JexNdCard* get_card_node() { return &figure_.card(); }
    bool show_join_effect();  // false where there is no scene to show it in
    void show_bars(bool on) { figure_.bars = on; }
    void force_update_once();  // shows it as it is now, without waiting for the next frame

    /// A badge over its head with its race, in the frame of its grade. It gives the badge back, which has room for a
    /// number right of its middle; none without an icon.
    Node* add_color_help(const std::string& icon, const std::string& frame, float raise);
    void remove_color_help();

    // What it is
    void change_flag(bool on, int32_t flag);
    void set_place_slot(int32_t slot);
    /// In the idle show those on the wall's places fight, and those who are told to; the rest only looks on.
    void enable_guaj_attack(bool on) { change_flag(on, BOF_GJ_ATK); }
    void add_temp_prop(int32_t property, double value);  // takes the place of what was set before
    void push_expend_atr(const std::string& group, std::string_view attributes);
    void remove_expend_atr(const std::string& group);
    void add_equip(int32_t slot, int32_t item);
    void clear_equips();                                 // and the artifact's skill
    void add_arti_skl(int32_t artifact, int32_t level);  // takes the last one's place
    void add_new_skill(int32_t trigger);
    void ref_cfg_props(std::string_view json);  // a list of {"mID", "mVal"}
    void apply_gear(const BattleGear& gear);

    void apply_obj_init(int32_t state);
    void update_obj_props();  // after a change; it keeps its share of life
    double get_obj_prop(int32_t property) const;
    double get_own_prop(int32_t property) const;  // without what auras and other effects add
    double get_obj_attr(int32_t property) const { return get_obj_prop(property); }
    bool has_active_skill() const;
    bool apply_triger_of(int32_t trigger);  // uses a skill at once; before the fight it learns it

    void empty_halo_owners();   // what others have put on it is gone,
    void clear_halo_targets();  // and what it has put on others

    // Called units: where all of them appear, where each one does from there, and where they gather
    void setCallOffset(Vec2 offset);
    void push_call_off(Vec2 offset);
    void set_gather_pos(Vec2 place);

    /// For the slot of a hero on the wall, which then shows his energy itself. The idle show tells nothing.
    using EventCall = std::function<void(const HeroNews&)>;
    void attach_event_call(EventCall callback);

    // For the world -------------------------------------------------------------------------------------------------

    BattleFigure& figure() { return figure_; }
    void tell(const HeroNews& news);
    void stepped(const Fighter& fighter);  // after each step of the simulation
    void show(const Fighter& fighter, float part, const BattleFigure::Moment& moment);  // between two of them

private:
    Fighter* fighter() const;
    Loadout* loadout() const;
    bool looks_on(const Fighter& fighter) const;
    void complete_loadout();

    BattleWorld& world_;
    int32_t id_;
    BattleFigure& figure_;
    Vec2 before_, now_, body_;  // its picture's places, and the way from there to its body
    std::optional<Vec2> home_;
    std::optional<int32_t> state_;
    std::set<int32_t> given_;  // properties that were set by hand
    Loadout::Extra artifact_skill_;
    bool fixed_z_ = false;
    EventCall on_event_;
};
