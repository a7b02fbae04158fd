#include "common/popups/multiple_gift.h"

#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "protocol/catalogue.h"
#include "protocol/gift.h"
#include "tables/item.h"
#include "tables/multiple_gift.h"
#include "tests/common/windows_test.h"

namespace {

constexpr int32_t kGift = 100002, kServerId = 7;

struct MultipleGiftTest : WindowsTest {
    MultipleGiftTest() {
        table_of<JXItemCsv>().load();
        table_of<GiftCsvMulItem>().load_text("Index,SystemID,GiftID,Text\n1,7,100002,a\n2,7,100002,b\n");
        get_qvlogin_inf().role_id = 1;
        get_packet_mgr().msg_head_use_role();
        add_all_messages(get_packet_mgr().catalogue);
        jex_net().create(NET_GAME);
        openItemMulGiftView(kGift);
    }
    template <Message M>
    void answer(const M& message) {
        get_packet_mgr().NtfReadMsgfromStm(NET_GAME, {.id = M::kId, .body = encode(message)});
        get_packet_mgr().NtfApplyNetPackets(NET_GAME);
        NodeTree::end_frame();
    }
    /// The ids of what was sent since the last call; nothing can leave, so it is all kept.
    static std::vector<int32_t> sent() {
        std::vector<int32_t> ids;
        for (const Packet& packet : get_packet_mgr().failed()) ids.push_back(packet.id);
        get_packet_mgr().clear_failed();
        return ids;
    }
};

}  // namespace

TEST_F(MultipleGiftTest, TakesAllThatIsDueOnceAndCloses) {
    EXPECT_EQ(sent(), std::vector<int32_t>{JexMsgMulItemDataMsg::kId});
    tap("btn_buy");  // nobody knows yet
    EXPECT_TRUE(sent().empty());

    answer(JexMsgMulItemDataMsgAct{.mID = kServerId, .mData = {{1, 0, REWARD_TAKEN}}});
    tap("btn_buy");  // nothing is due
    EXPECT_TRUE(sent().empty());
    answer(JexMsgMulItemDataMsgAct{.mID = kServerId, .mData = {{1, 0, REWARD_TAKEN}, {2, 0, REWARD_READY}}});
    tap("btn_buy");
    tap("btn_buy");
    EXPECT_EQ(sent(), std::vector<int32_t>{JexMsgMulItemGetMsg::kId});

    answer(JexMsgMulItemGetMsgAct{.mRet = 1, .mID = kServerId});
    EXPECT_TRUE(find("btn_buy"));
    answer(JexMsgMulItemGetMsgAct{.mID = kServerId, .mList = {2}});
    EXPECT_FALSE(find("btn_buy"));
}
