#pragma once

#include <cstdint>
#include <string_view>

#include "engine/clip_node.h"
#include "engine/image.h"
#include "engine/skeleton.h"

struct HeroGrade;
struct JXItemCsv;
struct JXRWuCsv;
struct JXUnitDT;
struct ScnBatCsv;

/// What rows of the tables only name, as nodes. All of it is decoration: where a row has none, or its picture is
/// missing, there is no node. Moving pictures play in a loop.

inline constexpr std::string_view SHADOW_NODE = "ShdNode";

Owned<Image> create_shadow_img(const JXRWuCsv& look);     // under a figure's feet
Owned<Skeleton> create_view_anima(const JXRWuCsv& look);  // the large picture of hero screens, in its own size,
Vec2 view_offset(const JXRWuCsv& look);                   // and how far from the middle of a stage it stands
Owned<Skeleton> get_light_effect_node(const JXUnitDT& leader, int32_t aura_level = 1);  // goes behind its figure
Owned<Skeleton> create_scn_effect(const ScnBatCsv& scene);  // already at its place on the battlefield

// The rainbow that runs round the highest grades and the best hero fragments
Owned<Skeleton> create_cai_bankuang(const HeroGrade& grade);   // round a half portrait,
Owned<Skeleton> create_cai_quantu(const HeroGrade& grade);     // a whole one,
Owned<Skeleton> create_cai_fangkuang(const HeroGrade& grade);  // a square icon
Owned<Skeleton> create_cai_fangkuang(const JXItemCsv& item);

// What cuts a portrait to the shape of its frame
Owned<ClipNode> create_half_YX_clip_node();
Owned<ClipNode> create_171_173_clip_node();
Owned<ClipNode> create_142_142_clip_node();
Owned<ClipNode> create_clip2_half_YX();  // the portrait goes onto its child "IcnNd"
