#include <gtest/gtest.h>

#include <cstring>

#include "base/log.h"
#include "base/random.h"
#include "protocol/catalogue.h"

namespace {

constexpr int kRounds = 300;  // enough for every kind of body that a message can have

std::string write(const MessageType& type, const std::shared_ptr<void>& message) {
    std::string body;
    Stream stream = Stream::writer(body);
    type.stream(message.get(), stream);
    return body;
}

/// None where the body is no such message.
std::shared_ptr<void> read(const MessageType& type, std::string_view body) {
    auto message = type.make();
    Stream stream = Stream::reader(body);
    type.stream(message.get(), stream);
    return stream.failed() ? nullptr : message;
}

std::shared_ptr<void> filled(const MessageType& type, Random& random) {
    auto message = type.make();
    Stream stream = Stream::sampler(random);
    type.stream(message.get(), stream);
    return message;
}

}  // namespace

TEST(Catalogue, NoTwoMessagesHaveOneNumber) {
    const LogCapture log;
    MessageCatalogue all;
    add_all_messages(all);
    EXPECT_EQ(log.text(), "");
}

/// A button that sends one without it is off until its time-out.
TEST(Catalogue, EveryWatchedRequestHasItsReply) {
    MessageCatalogue all;
    add_all_messages(all);
    for (const MessageType* type : all.all()) {
        const bool is_request = type->id % 2 != 0;
        if (is_request && type->watched) EXPECT_TRUE(all.find(reply_to(type->id))) << type->id << " " << type->name;
    }
}

/// Every message comes out as it went in, and no body from outside does harm.
TEST(Catalogue, EveryMessageSurvivesItsWay) {
    MessageCatalogue all;
    add_all_messages(all);
    ASSERT_FALSE(all.all().empty());
    for (const MessageType* type : all.all()) {
        SCOPED_TRACE(std::to_string(type->id) + " " + std::string(type->name));
        const LogCapture log;
        Random random(static_cast<uint64_t>(type->id));
        EXPECT_NE(read(*type, write(*type, type->make())), nullptr) << "an empty one isn't read";
        for (int round = 0; round < kRounds && !HasFailure(); ++round) {
            const std::string body = write(*type, filled(*type, random));
            const auto message = read(*type, body);
            ASSERT_NE(message, nullptr);
            EXPECT_EQ(write(*type, message), body);

            // Cut off: it fails, unless what is left is a whole message whose last fields may be absent.
            const std::string cut = body.substr(0, random.next() % (body.size() + 1));
            const auto rest = read(*type, cut);
            EXPECT_TRUE(!rest || write(*type, rest) == cut);

            // Any number in it may claim to be huge.
            std::string swollen = body;
            if (swollen.size() >= 4) std::memcpy(&swollen[random.next() % (swollen.size() - 3)], "\xff\xff\xff\x7f", 4);
            read(*type, swollen);
        }
    }
}
