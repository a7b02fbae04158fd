#pragma once

#include <cstdint>

/// The value sets that tell the things of the game apart.

enum PoolKind : int32_t {  // the table that a thing belongs to
    POL_NONE = 0,
    POL_HERO = 1,
    POL_ITEM = 2,
    POL_ARTI = 3,
    POL_RELI = 4,
    POL_DMDS = 5,  // gem
    POL_RUNE = 6,
};

enum GotItemType : int32_t {  // the same, as mails number it
    GITYPE_ITEM = 1,
    GITYPE_RUNE = 2,
    GITYPE_ARTI = 3,
    GITYPE_RELIC = 4,
    GITYPE_UNIT = 5,
};

enum ItemKind : int32_t {
    IKND_ANY = 1,
    IKND_FUNC = 2,  // does something; what, tells its position (IFUN_*)
    IKND_EQP = 3,
    IKND_SUB = 4,  // accessory
    IKND_SHQ = 5,  // artifact
    IKND_DJQ = 6,  // voucher
    IKND_DMD = 7,  // gem
};

enum EquipKind : int32_t { EKIND_HAND = 1, EKIND_BODY = 2, EKIND_HEAD = 3, EKIND_FEET = 4, EKIND_DMDT = 5 };

enum EquipSlot : int32_t {
    EP_WEAPON = 1,
    EP_CUIRASS = 2,
    EP_HELMET = 3,
    EP_SHOES = 4,
    EP_JEWELTY = 5,  // accessory
    EP_ARTIFACT = 6,
    EP_DMDEQUIP = 7,  // gem
};

enum ItemQuality : int32_t {
    ICLR_GRAY = 1,
    ICLR_GREEN = 2,
    ICLR_BLUE = 3,
    ICLR_BLUE_EX = 4,
    ICLR_PURPLE = 5,
    ICLR_PURPLE_EX = 6,
    ICLR_ORING = 7,
    ICLR_ORING_EX = 8,
    ICLR_RED = 9,
    ICLR_RED_EX = 10,
};

inline constexpr int32_t MAX_ICLR_NUM = 6;  // star steps of one piece of equipment, 0 to 5

/// How well an item suits a hero: the product of three factors, 0 where it can't be worn.
enum EquipFit : int32_t { IEQUIP_NONE = 0, IEQUIP_ALL = 1, IEQUIP_RACE = 2, IEQUIP_JOB = 3, IEQUIP_KIND = 7 };

enum ItemTag : int32_t { ITAG_FRAG = 1, ITAG_TIME = 2, ITAG_HERO_FRAG = 3 };
enum FragmentCount : int32_t { TFRAG_NUM_BAR = 1, TFRAG_NUM_TXT = 2 };  // how cells show a fragment's count

enum ItemFunction : int32_t {
    IFUN_USE_Tm = 0,
    IFUN_USE = 1,
    IFUN_USE_Ex = 2,
    IFUN_SELECT = 3,  // the player picks one of its contents
    IFUN_RANDOM = 4,  // random composing,
    IFUN_JEWE = 5,    // that of a chosen accessory,
    IFUN_HERO = 6,    // and of a chosen hero
    IFUNE_GIFT = 8,
};
inline constexpr int32_t IFUN_COEF = 10;  // functional items: position = function * 10 + any digit

inline constexpr int32_t ITM_MY_GOLD = 100001;
inline constexpr int32_t ITM_MY_GEMS = 100002;
inline constexpr int32_t ITM_MY_EXP = 100003;
inline constexpr int32_t ARTIFACT_SP = 106001;  // the fragments that relics are made of
