#include "player/little_game.h"
#include "protocol/territory_city.h"
#include "tables/constant.h"
#include "territory/cities/bounties.h"
#include "territory/territory_tax.h"

TEST_F(LittleGame, TaxesGatherUntilTheyAreCollected) {
    hear_tax_messages(world);
    table_of<ConstCsv>().load_text("ConstID,cstValue,cstValue2\n5122,60,1\n5124,600,3\n");
    QvLordTax& tax = get_lord_tax();
    EXPECT_EQ(tax.mTaxStateTime.size(), 2u);  // a threshold that is missing isn't asked
    receive(JxGetTaxTimeMsgAck{7, 100, 200});
    receive(JxGetTaxOneKeyMsgAck{7, TAX_MINE_CHECK, 0, 0, JxStructMineTax{{{GOLD, 1}}, {}}});
    EXPECT_EQ(tax.mMineTaxTime, 200);
    receive(JxGetTaxOneKeyMsgAck{7, TAX_MINE_CHECK, 0, 0, JxStructMineTax{}});
    EXPECT_EQ(tax.mMineTaxTime, 0);
    receive(JxGetTaxOneKeyMsgAck{7, TAX_CITY, 0, 1});
    EXPECT_EQ(tax.mCityTaxTime, 100);  // refused
    receive(JxGetTaxOneKeyMsgAck{7, TAX_CITY});
    EXPECT_EQ(tax.mCityTaxTime, 0);
    EXPECT_EQ(tax.mObjMsg.back().mTaxType, TAX_CITY);
}

TEST_F(LittleGame, BountiesWaitWhenAnyPageHasOne) {
    hear_bounty_messages(world);
    receive(JxGetTotalTaskMsgAck{.mTaskList = {{1, 1, 0, BOUNTY_DONE}}});
    EXPECT_FALSE(getCanVal());
    receive(JxGetTotalTaskMsgAck{.mTaskList = {{2, 1, 0, BOUNTY_RUNS}}, .mIsEnd = 1});
    EXPECT_TRUE(getCanVal());
    receive(JxGetTotalTaskMsgAck{.mIsEnd = 1});
    EXPECT_FALSE(getCanVal());
}
