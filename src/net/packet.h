#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// One message as it travels: 18 bytes of head, then the body.
struct Packet {
    int32_t id = 0;
    int64_t header_id = 0;  // who sends it: the account until a server is entered, the role from then on
    std::string body;
    uint8_t version = 0, repeat = 0;
    uint16_t serial = 0;
};

inline constexpr size_t kHeadSize = 18;
inline constexpr size_t kLargestBody = 8 << 20;  // no message comes near it; whoever claims more sends no messages

std::string write_packet(const Packet& packet);

/// Takes bytes as they come and gives whole packets.
class PacketReader {
public:
    void add(std::string_view bytes) { bytes_.append(bytes); }
    /// The next packet, or none until more bytes have come.
    std::optional<Packet> next();
    /// The bytes are no packets: nothing more can be read from this line.
    bool broken() const { return broken_; }

private:
    std::string bytes_;
    size_t read_ = 0;  // so many of them have become packets
    bool broken_ = false;
};
