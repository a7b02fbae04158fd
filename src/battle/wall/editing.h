#pragma once

#include "engine/node.h"
#include "protocol/formation.h"

class EditMask;
class QvBatMgr;
class QvTeamEditor;
class Skeleton;

/// The player changes his line-up on the castle itself: the panel of his units slides over it, and a mask dims what he
/// doesn't change.
class LineUpEditing {
public:
    explicit LineUpEditing(QvBatMgr& manager) : manager_(manager) {}
    ~LineUpEditing();

    /// Opens the panel for a kind of unit (`OBJT_…`), or turns the open one to this slot and takes its unit out.
    void create_unit_change(int32_t unit_kind, int64_t unit = 0, int32_t slot = 0);
    void remove_unit_change(bool animated);
    QvTeamEditor* editor() const;
    void show_change_mask(TeamMemberType group);  // its slots stand above the mask; TEAM_TYPE_NONE: no mask

    // The formation has changed, and the castle shows it
    void ref_battle_member(TeamMemberType group, int32_t slot, int64_t unit);  // it has come
    bool remove_battle_member(int64_t unit);
    void swap_battle_member(TeamMemberType group, int32_t target, int32_t dragged);  // this changes the formation too

private:
    void after_editor();
    void show_join_effect(Vec2 place);

    QvBatMgr& manager_;
    Weak<EditMask> mask_;
    Weak<QvTeamEditor> editor_;
    Weak<Skeleton> join_effect_;
};
