#pragma once

#include <functional>

#include "battle/sim/battle.h"
#include "battle/world/card.h"
#include "player/battle_gear.h"

class BattleWorld;

/// How a unit is put on the field: ready to fight, or only there to be looked at.
enum ObjectState : int32_t { OBJ_ST_IDLE = 2, OBJ_ST_VIEW = 4 };

/// A unit of a battle as a node: a figure on a disc in its side's colour, with its life above it.
///
/// Who makes one sets its properties, groups and equipment first and then calls `apply_obj_init`, which works out its
/// attributes. The simulation moves it from then on.
class BattleObj : public Node {
public:
    BattleObj(BattleWorld& world, int32_t id, const std::string& dress = {});

    int32_t get_obj_id() const { return id_; }
    bool is_unit_kind(int32_t kind) const;

    // Place and looks
    void initPosition(Vec2 place);  // where it stands and belongs, in the battle's space
    void setPosition(Vec2 place);   // where it stands now
    Vec2 getPosition() const { return now_; }
    void setHomePosition(Vec2 place);
    Vec2 getHomePosition() const;
    void setMoveOffset(Vec2 offset) { offset_ = offset; }
    void updateScale(float scale);
    void update_shadow_scale(float scale) { disc_scale_ = scale; }
    void set_face_dir(Vec2 direction);
    void lock_face_dir(int32_t face, bool mirrored = false);
    void setLocalZOrder(int32_t z);  // kept from then on; others stand before who is higher up
    int32_t getLocalZOrder() const { return z(); }
    void set_card_up(float height) { card_up_ = height; }
    void fall_card_down(double seconds);
    JexNdCard* get_card_node() { return &card_; }
    bool show_join_effect();
    void show_bars(bool on) { bars_ = on; }

    void force_update_once();  // shows it where it was just put
    /// A badge over its head, of the race that one may choose; it gives the badge back, or none without a picture.
    Node* add_color_help(const std::string& icon, const std::string& frame, float raise);
    void remove_color_help();

    // What it is
    void change_flag(bool on, int32_t flag);
    void set_place_slot(int32_t slot);
    void enable_guaj_attack(bool on) { change_flag(on, BOF_GJ_ATK); }
    void add_temp_prop(int32_t property, double value);
    void add_other_prop(int32_t property, double value) { add_temp_prop(property, value); }
    void push_expend_atr(const std::string& group, std::string_view attributes);
    void remove_expend_atr(const std::string& group);
    void add_equip(int32_t slot, int32_t item);
    void clear_equips();
    void add_artifact(int32_t artifact, int32_t level) { add_arti_skl(artifact, level); }
    void add_arti_skl(int32_t artifact, int32_t level);  // takes the last one's place
    void add_new_skill(int32_t trigger);
    void ref_cfg_props(std::string_view json);  // a list of {"mID", "mVal"}
    void apply_gear(const BattleGear& gear);

    void apply_obj_init(int32_t state);
    void update_obj_props();
    void update_enter_props() { update_obj_props(); }
    double get_obj_prop(int32_t property) const;
    double get_obj_attr(int32_t property) const { return get_obj_prop(property); }
    bool has_active_skill() const;
    bool apply_triger_of(int32_t trigger);  // uses a skill at once

    void empty_halo_owners();   // what others have put on it is gone,
    void clear_halo_targets();  // and what it has put on others

    // Called units: where they appear around it, and where they gather
    void setCallOffset(Vec2 offset) { push_call_off(offset); }
    void push_call_off(Vec2 offset);
    void set_gather_pos(Vec2 place);

    /// Hears "ShowMP" with a number and "SklShow" with "id|operation|value".
    void attach_event_call(std::function<void(const std::string& event, const std::string& text)> callback) {
        on_event_ = std::move(callback);
    }

    // For the world -------------------------------------------------------------------------------------------------

    void tell(const std::string& event, const std::string& text);
    void stepped(const Fighter& fighter);           // after each step of the simulation
    void report(const Fighter& fighter);            // tells whoever listens to it, one thing at a time
    void show(const Fighter& fighter, float part);  // between two of them
    void swing(bool skill, Vec2 towards);
    void fall();
    void draw(Canvas& canvas) override;
    void draw_children(Canvas& canvas) override;

private:
    Fighter* fighter() const;
    Loadout* loadout() const;
    float life_height() const;
    void show_statuses(const Fighter& fighter);

    BattleWorld& world_;
    int32_t id_;
    JexNdCard& card_;
    Picture disc_, ground_, life_, energy_;
    Vec2 before_, now_, offset_;
    float scale_ = 1, disc_scale_ = 1, card_up_ = 0;
    double shown_life_ = 1, energy_share_ = 0;
    Vec2 lunge_;             // the way of its last blow, as far as its body goes with it
    int32_t struck_ = -100;  // the step in which that began
    Picture sign_, dome_, crown_;
    int32_t sign_of_ = 0;  // the status that the sign means
    bool shielded_ = false;
    int32_t last_cast_ = 0, flashed_ = -100;
    double last_damage_ = -1;
    Loadout::Extra artifact_skill_;
    bool fixed_z_ = false, bars_ = true, hurt_ = false, fallen_ = false, wall_ = false;
    bool shows_energy_ = false;
    std::function<void(const std::string&, const std::string&)> on_event_;
};
