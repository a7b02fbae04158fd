#include "common/popups/item_card.h"

#include "base/clock.h"
#include "common/popups/item_use.h"
#include "engine/button.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/bag_update.h"
#include "player/change_bag.h"
#include "protocol/artifact.h"
#include "protocol/catalogue.h"
#include "tables/gem.h"
#include "tables/item.h"
#include "tables/item_pool.h"
#include "tables/relic.h"
#include "tests/common/windows_test.h"

namespace {

constexpr int32_t GEMS = 100002, POTION = 1, FRAGMENT = 2, CHEST = 3, SOME_RELIC = 50;

/// A card over a bag with a few things; what it sends can't leave and is kept.
struct ItemCardTest : WindowsTest {
    ItemCardTest() {
        table_of<JXItemCsv>().load_text(
            "ItemID,ItemKind,ItemPos,ItemColor,ItemSp,ItemHeight,FlagCnt\n1,2,10,3,,,\n2,1,0,3,1|10,,\n3,2,30,3,,5|0,"
            "1\n"
            "100002,1,0,3,,,\n");
        table_of<ItemPoolsCsv>().load_text(
            "PoolIndex,PoolID,RewardKind,RewardID,RewardNum\n901,5,2,1,1\n902,5,2,2,1\n");
        create_battle_bag();
        for (const auto& [item, count] :
             std::map<int32_t, int64_t>{{POTION, 5}, {FRAGMENT, 25}, {CHEST, 2}, {GEMS, 50}}) {
            change_battle_bag().mItems.emplace(item, QvBagITEM(item, item)).first->second.mCount = count;
        }
        get_qvlogin_inf().role_id = 7;
        get_packet_mgr().msg_head_use_role();
        add_all_messages(get_packet_mgr().catalogue);
        jex_net().create(NET_GAME);
    }

    template <class Message = JexItemFunSendMsg>
    static std::vector<Message> sent() {
        std::vector<Message> messages;
        for (const Packet& packet : get_packet_mgr().failed()) {
            if (packet.id != Message::kId) continue;
            EXPECT_TRUE(decode(packet.body, messages.emplace_back()));
        }
        get_packet_mgr().clear_failed();
        return messages;
    }
    static void answer(int32_t result) {
        const JexItemFuncGetMsg reply{.mRet = result};
        get_packet_mgr().NtfReadMsgfromStm(NET_GAME, {.id = JexItemFuncGetMsg::kId, .body = encode(reply)});
        get_packet_mgr().NtfApplyNetPackets(NET_GAME);
        NodeTree::end_frame();
    }
    bool open() const { return find("Panel_16") != nullptr; }
};

}  // namespace

TEST_F(ItemCardTest, UsesOnceHoweverOftenItIsTouched) {
    openItemDetailsView({.thing = {.mCfgID = POTION}, .view = VTYPE_USE});
    tick(0.5);
    tap("Button_sub");
    tap("btn_use");
    tap("btn_use");
    auto messages = sent();
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(messages[0].mUid, 7);
    EXPECT_EQ(messages[0].mItemNum, 4);

    answer(1);  // refused: the card stays, and may try again
    EXPECT_TRUE(open());
    tap("btn_use");
    EXPECT_EQ(sent().size(), 1);
    tick(11);  // no answer at all
    tap("btn_use");
    EXPECT_EQ(sent().size(), 1);
    answer(265);
    EXPECT_FALSE(open());
}

TEST_F(ItemCardTest, ComposesWholeThings) {
    openItemDetailsView({.thing = {.mCfgID = FRAGMENT}, .view = VTYPE_COM});
    tick(0.5);
    tap("btn_com");
    const auto messages = sent();
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(messages[0].mItemNum, 20);

    change_battle_bag().mItems.at(FRAGMENT).mCount = 9;
    openItemDetailsView({.thing = {.mCfgID = FRAGMENT}, .view = VTYPE_COM});
    tick(0.5);
    tap("btn_com");
    EXPECT_TRUE(sent().empty());
}

TEST_F(ItemCardTest, TakesNoMoreFromBoxesThanThereAreBoxes) {
    openItemDetailsView({.thing = {.mCfgID = CHEST}, .view = VTYPE_USE});
    tick(0.5);
    tap("btn_use");
    EXPECT_TRUE(sent().empty() && find("btn_use")->grey());
    const auto* less = dynamic_cast<const Button*>(find("sub"));
    EXPECT_TRUE(less->dimmed());
    for (int i = 0; i < 5; ++i) tap("add");
    EXPECT_FALSE(find("btn_use")->grey() || less->dimmed());
    tap("btn_use");
    const auto messages = sent();
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(messages[0].mItemNum, 2);
    ASSERT_EQ(messages[0].mGetItems.size(), 1);
    EXPECT_EQ(messages[0].mGetItems[0].mCount, 2);
}

TEST_F(ItemCardTest, SalvagesAsManyRelicsAsAreChosen) {
    table_of<RelicCsv>().load_text("RelicID,RelicColor\n50,3\n");
    change_battle_bag().mRelics.emplace(SOME_RELIC, QvBagRelic(SOME_RELIC, SOME_RELIC)).first->second.mCount = 3;
    openItemDetailsView({.thing = {.mCfgID = SOME_RELIC}, .view = VTYPE_FENJIE});
    tick(0.5);
    tap("Button_sub");
    tap("btn_4");
    const auto messages = sent<JexRelicOPTSend>();
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(messages[0].mOptType, eMSG_DECOMPOSE_RELIC);
    ASSERT_EQ(messages[0].mRelics.size(), 1);
    EXPECT_EQ(messages[0].mRelics[0].mCount, 2);
    EXPECT_FALSE(open());
}

TEST_F(ItemCardTest, FollowsAGemThatTheServerChanges) {
    table_of<GemCsv>().load_text("DmdID,Real\n701,1\n");
    table_of<GemGradeCsv>().load_text("Grade,UseLmt\n1,10\n2,20\n");
    change_battle_bag().add_one_dmd(QvBagDmD(NetGem{.mCfgID = 701, .mDbID = 9, .mCount = 1, .mDmDLv = 1, .mGrade = 1}));
    openItemDetailsView({.thing = get_battle_bag().find_dmd(9)->shown()});
    const auto limit = [this] { return getWidgetByName<Label>(find("row_4"), "value")->text(); };
    const std::string before(limit());
    change_battle_bag().change_dmd(9, [](QvBagDmD& gem) { gem.mGrade = 2; });
    events().raise(MDM_GRDE_UPDATE, false);
    EXPECT_NE(limit(), before);

    change_battle_bag().remove_bag_dmd(9);
    events().raise(MDM_GRDE_UPDATE, false);
    NodeTree::end_frame();
    EXPECT_FALSE(open());
}

TEST_F(ItemCardTest, BuysOnlyWhatThePlayerCanPay) {
    int64_t bought = 0;
    CARD_BUY.answer([&](const ItemCardRequest& request) {
        bought += request.goods->goodsId;
        return true;
    });
    for (const int64_t price : {50, 51}) {
        openItemDetailsView({.thing = {.mCfgID = POTION},
                             .view = VTYPE_BUY,
                             .goods = ShopGoods{GEMS, price, static_cast<int32_t>(price)}});
        tick(0.5);
        tap("btn_buy");
        tap("btn_buy");
    }
    EXPECT_EQ(bought, 50);

    const auto price_colour = [this] { return dynamic_cast<const Label*>(find("txt_price"))->style().color; };
    const Color too_dear = price_colour();
    change_battle_bag().mItems.at(GEMS).mCount = 51;
    events().raise(BAG_UPDATE);
    EXPECT_NE(price_colour(), too_dear) << "a price follows the bag";

    openItemDetailsView({.thing = {.mCfgID = 999}});
    EXPECT_FALSE(open());
}
