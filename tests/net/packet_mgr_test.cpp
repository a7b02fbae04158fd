#include "net/packet_mgr.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "net/heartbeat.h"
#include "net/message_node.h"

namespace {

struct Question {
    static constexpr int kId = 731;
    static constexpr auto kName = "Question";
    int32_t mAsked = 0;
    void stream(Stream& s) { s(mAsked); }
};

struct Answer {
    static constexpr int kId = 732;
    static constexpr auto kName = "Answer";
    int32_t mRet = 0;
    void stream(Stream& s) { s(mRet); }
};

class Packets : public testing::Test {
protected:
    void SetUp() override {
        renew_session();
        packets().catalogue.add<Question, Answer>();
        add_heart_messages(packets().catalogue);
    }
    void TearDown() override { renew_session(); }

    static JexPacketMgr& packets() { return get_packet_mgr(); }
    static void receive(int code, const std::string& body_end = "") {
        packets().NtfReadMsgfromStm(NET_GAME, {.id = Answer::kId, .body = encode(Answer{code}) + body_end});
    }

    LogCapture log;
};

}  // namespace

TEST_F(Packets, HandlersComeAndGoWhileAMessageIsApplied) {
    std::string heard;
    QvMsgNode world, late;
    auto view = std::make_unique<QvMsgNode>();
    world.on([&](const Answer& answer) {
        heard += "w" + std::to_string(answer.mRet);
        view.reset();  // closes a view whose turn would come
        late.on([&](const Answer&) { heard += "l"; });
        late.on([&](const Answer&) { heard += "L"; });  // takes the place of the one before
    });
    view->on([&](const Answer&) { heard += "v"; });
    packets().needs.show_Error_Mes = [&](const AnyMessage& reply) {
        heard += "!" + std::to_string(reply.type->result(reply.body.get()));
    };
    receive(4, "more than the client knows");
    receive(5);
    EXPECT_EQ(heard, "");  // reading isn't acting
    packets().NtfApplyNetPackets(NET_GAME);
    EXPECT_EQ(heard, "!4w4L!5w5L");
    EXPECT_TRUE(log.has("existMsgIDCb"));
}

TEST_F(Packets, BrokenAndUnknownMessagesAreDropped) {
    int heard = 0;
    const Subscription waiting = wait_for_message([&](const Answer&) { ++heard; });
    EXPECT_FALSE(packets().NtfReadMsgfromStm(NET_GAME, {.id = Answer::kId, .body = "ab"}));
    EXPECT_FALSE(packets().NtfReadMsgfromStm(NET_GAME, {.id = 999}));
    packets().NtfApplyNetPackets(NET_GAME);
    EXPECT_EQ(heard, 0);
    EXPECT_TRUE(log.has("readEr") && log.has("lostCreator"));
}

TEST_F(Packets, PaymentOnlyPutsOffTheReconnect) {
    int reconnects = 0;
    packets().needs.enable_reconnect = [&] { ++reconnects; };
    jex_net().create(NET_GAME);  // never connected
    packets().set_paying(true);
    packets().SendPacketBy(NET_GAME, 1, message_type<Question>(), encode(Question{3}));
    packets().SendPacketBy(NET_GAME, 1, message_type<JxMsgHeartCS>(), "");
    EXPECT_EQ(reconnects, 0);
    EXPECT_EQ(packets().failed().size(), 1u);  // a late heartbeat helps nobody
    packets().set_paying(false);
    EXPECT_EQ(reconnects, 1);
}

TEST(PacketReader, TakesBytesAsTheyCome) {
    const Packet packet{.id = 10001, .header_id = 1'000'001, .body = "body", .repeat = 2, .serial = 777};
    const std::string bytes = write_packet(packet) + write_packet({.id = 7});
    PacketReader reader;
    std::vector<Packet> read;
    for (const char byte : bytes) {
        reader.add({&byte, 1});
        while (auto next = reader.next()) read.push_back(*next);
    }
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(write_packet(read[0]), write_packet(packet));
    EXPECT_EQ(read[1].id, 7);
    reader.add(std::string(kHeadSize, '\xff'));  // claims 4 GB
    EXPECT_FALSE(reader.next());
    EXPECT_TRUE(reader.broken());
}
