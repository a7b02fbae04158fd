#pragma once

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

/// What the card of an item shows, section by section. The thing itself says which; the card only draws them.

/// One attribute, with what the wearer gains on top.
struct TipAttribute {
    int32_t mPropID = 0;
    std::string mPropName;
    double mAttVal = 0;
    int32_t mMethod = 0;
    double addValue = 0;    // 0: nothing on top
    bool mbEnabled = true;  // false: dimmed, since it asks for another wearer
    std::string mformat;    // of what comes on top, with one "%s"; "": a plus before it
};

struct TipText {
    std::string title;  // "": the words alone
    std::string content;
};

struct TipAttributes {
    std::string title;
    std::vector<TipAttribute> content;
};

/// Bonuses in words, each lit while it works.
struct TipBonus {
    struct Line {
        std::string descText;
        bool state = false;
    };
    std::string title;
    std::vector<Line> content;
};

/// How many to use, at most so many.
struct TipSlider {
    std::string title;
    int64_t content = 0;
};

/// A box of which the player picks what it gives.
struct TipChoice {
    std::string title;
    int32_t content = 0;  // its pool
};

struct TipSkill {
    std::string title;
    int32_t mTrigId = 0;
    int32_t mUnitLv = 0;
};

using TipSection = std::variant<TipText, TipAttributes, TipBonus, TipSlider, TipChoice, TipSkill>;

/// The small card: a name in its colours and up to three lines.
struct TipHead {
    std::string title;
    uint32_t color = 0xffffff, outline = 0;
    std::string gradeBg;  // picture behind the icon; "": none
    std::vector<std::string> labels;
};

/// Why the card is open.
enum ItmTipViewType : int32_t {
    VTYPE_COMMON = 1,
    VTYPE_FENJIE = 2,    // to salvage
    VTYPE_QIANGHUA = 3,  // to strengthen
    VTYPE_BUY = 4,
    VTYPE_USE = 5,
    VTYPE_COM = 6,  // to compose
    VTYPE_INLAY = 7,
    VTYPE_HEROPT = 8,
};
