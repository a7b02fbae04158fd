#include "player/hero_share.h"

#include "base/text.h"
#include "player/little_game.h"

TEST_F(LittleGame, HeroAsACard) {
    QvBagHERO elf(1, ELF);
    elf.init_from_net({.mHeroLv = 30, .mColor = 3});
    elf.set_hero_equip(ETYPE_COMMON, EP_WEAPON, SWORD);
    const std::string text = hero_card(elf).dump();
    elf.rebuild_props();
    const auto seen = create_chat_hero(*Json::parse(text));
    ASSERT_TRUE(seen);
    EXPECT_FALSE(seen->mbSelf);
    EXPECT_EQ(seen->mHeroUseLv, 30);
    EXPECT_EQ(seen->mPower, elf.mPower);
    EXPECT_EQ(seen->mAtrMY, elf.mAtrMY);
    EXPECT_GT(seen->get_cur_atr(PROP_Attack), 0);
    EXPECT_EQ(seen->get_hero_equip(EP_WEAPON)->mCfgID, SWORD);

    // Anybody can write such a line.
    for (const std::string& broken :
         {replace_all(text, "\"TypeI\":1", "\"TypeI\":2"), replace_all(text, "\"CfgID\":11", "\"CfgID\":404"),
          replace_all(text, "\"Key\":1,", "\"Key\":8,"), replace_all(text, "\"Key\":1,", "\"Key\":\"x\","),
          replace_all(text, "\"Level\":30", "\"Level\":1e300"), std::string("{}")}) {
        EXPECT_NE(broken, text);
        EXPECT_FALSE(create_chat_hero(*Json::parse(broken))) << broken;
    }
}
