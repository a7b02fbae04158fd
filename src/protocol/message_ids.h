#pragma once

#include <cstdint>

/// The messages' ids by name. As a rule a request is odd and its reply the next number.
enum MessageId : int32_t {
    // Bag
    BAG_GM_MSG = 400,
    GET_BAG_MSG = 401,
    GET_BAG_MSG_ACK = 402,
    UPDATE_BAG_INFO_MSG = 403,
    UPDATE_BAG_INFO_MSG_ACK = 404,
    BAG_SPITEM_OPT = 405,
    BAG_SPITEM_OPT_BACK = 406,
    BAG_FUNCITEM_SEND = 407,
    BAG_FUNCITEM_GET = 408,

    // Artifacts and relics
    BAG_ARTIFACT_SEND = 491,
    BAG_ARTIFACT_GET = 492,
    BAG_RELIC_INIT = 493,
    BAG_RELIC_GET = 494,
    RELIC_OPT_SEND = 495,
    RELIC_OPT_GET = 496,
    ARTIFACT_OPT_SEND = 497,
    ARTIFACT_OPT_GET = 498,
    BAG_ARTIFACT_UPDATE = 1492,
    BAG_RELIC_UPDATE = 1494,

    // Heroes
    HERO_BAG_GET = 431,
    HERO_BAG_INIT = 432,
    HERO_SEND_OPT = 433,
    HERO_OPT_BACK = 434,
    HERO_UPDATE = 436,
    HERO_BAG_ADD = 437,
    HERO_BAG_ADD_BACK = 438,
    HERO_ARTIFACT_OPT_SEND = 439,
    HERO_ARTIFACT_OPT_BACK = 440,
    HERO_DRAWINGS_GET = 441,
    HERO_DRAWINGS_INIT = 442,
    REWARD_SEND_GET = 443,
    REWARD_GET_BACK = 444,
    HMSG_CTS_445 = 445,
    HMSG_STC_446 = 446,
    HMSG_CTS_447 = 447,
    HMSG_STC_448 = 448,
    MSG_HERO_C2S_449 = 449,
    MSG_HERO_S2C_450 = 450,
    COMMON_ITEM_GOT = 500,
};
