#pragma once

#include "hero/altar/model.h"
#include "protocol/hero_change.h"

class BaseNode;
class RequestButton;

// What the altar asks of the server, and what the player sees of the answers. Nothing is sent while the buttons wait.

void sendUpMsg(RequestButton& buttons, const Promotion& promotion);
/// Back to back; one reward window lists who has risen. A single one is answered like any other promotion.
void send_promotions(RequestButton& buttons, const std::vector<Promotion>& promotions);
void sendResetMsg(RequestButton& buttons, int64_t hero);
void sendDecomMsg(RequestButton& buttons, const HeroIds& heroes);
void sendConnHeroMsg(RequestButton& buttons, int64_t hero, int64_t partner, SoulOpt option);
void sendConnKeyMsg(RequestButton& buttons, int64_t hero, SoulOpt option);

void hear_altar_replies(BaseNode& altar);
