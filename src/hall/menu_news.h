#pragma once

#include <cstdint>
#include <optional>

#include "protocol/gift.h"
#include "protocol/opening_chest.h"
#include "protocol/opening_week.h"
#include "protocol/recharge.h"

class QvMsgNode;

/// What the server said last of the offers that have a button in the hall. None: it hasn't yet.
struct MenuNews {
    std::optional<JexMsgRechargeGiftDataMsgAck> first_recharge;
    std::optional<JexMsgLimitGiftDataMsgAck> limited;
    std::optional<JexMsgSLZXDataMsgAck> ten_draws;
    std::optional<JexMsgOnlineDataMsgAck> online;
    std::optional<JexMsgActSevenDayGiftMsgAck> seven_days;
    std::optional<JexMsgActKFQHOpMsgAck> hundred_draws;
    double limited_at = 0, online_at = 0;  // by the steady clock: their seconds count from there
    int32_t last_day = 0;                  // the server's day on which the seventh login was seen
};
MenuNews& menu_news();

/// Each answer is kept, and the menus look again.
void hear_menu_news(QvMsgNode& world);
/// Asks for whatever has become open since the last time, and once a day for everything.
void ask_menu_news();

double get_limit_gift_left();  // seconds until the next limited gift ends; below 0: none runs
/// Seconds until the next reward for being online; 0: one is ready. None once all are taken, or the time for it is
/// over.
std::optional<double> get_online_wait();
