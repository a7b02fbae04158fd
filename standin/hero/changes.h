#pragma once

#include "protocol/artifact.h"
#include "protocol/hero_change.h"
#include "standin/refusals.h"
#include "standin/server.h"

// The requests about one hero that dress him or bring him to the altar. Each takes its price and tells the client, or
// refuses and changes nothing.

void tell_hero_change(StandIn& servers, int64_t hero, HERO_UPDATE_TYPE type, JexMsgHeroUpdate::Body body);

// gear.cpp
Refusal put_on(StandIn& servers, HeroBagRecord& hero, const HeroEquipOpt& pieces);
Refusal take_off(StandIn& servers, HeroBagRecord& hero, const HeroEquipOpt& pieces);
Refusal replace_piece(StandIn& servers, HeroBagRecord& hero, const HeroReplaceOpt& piece);
Refusal strengthen_piece(StandIn& servers, HeroBagRecord& hero, const HeroEquipUpOpt& piece);
/// What he wears of these types goes back into the bags.
void undress(StandIn& servers, HeroBagRecord& hero,
             std::initializer_list<EquipType> types = {ETYPE_COMMON, ETYPE_SPEACIL, ETYPE_ARTIFACT, ETYPE_EQUIPDMD});

// artifacts.cpp
void answer_artifacts(StandIn& servers);
void take_artifact_off(StandIn& servers, HeroBagRecord& hero);

// gems.cpp
void answer_gems(StandIn& servers);
void wear_gem(StandIn& servers, HeroBagRecord& hero, NetGem* gem);  // none: his slot is emptied

// altar.cpp
Refusal promote(StandIn& servers, int64_t hero, const QAUpData& material);
Refusal reset_hero(StandIn& servers, HeroBagRecord& hero);
Refusal decompose(StandIn& servers, const std::vector<int64_t>& heroes);
Refusal link_souls(StandIn& servers, HeroBagRecord& hero, const HeroSoulOpt& soul);
Refusal turn_soul_key(StandIn& servers, HeroBagRecord& hero, SoulOpt option);
void follow_partners(StandIn& servers);  // void heroes rise and fall with theirs

/// The veteran's two void heroes.
inline constexpr int64_t kVoidHero = 911, kOtherVoidHero = 912;
