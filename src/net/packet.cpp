#include "net/packet.h"

#include <cstring>

namespace {

/// The head's fields in wire order.
template <class Length, class Id, class Each>
void for_head(Length& length, Id& id, auto& packet, Each each) {
    each(length);
    each(id);
    each(packet.version);
    each(packet.repeat);
    each(packet.serial);
    each(packet.header_id);
}

}  // namespace

std::string write_packet(const Packet& packet) {
    std::string bytes;
    bytes.reserve(kHeadSize + packet.body.size());
    const auto length = static_cast<uint32_t>(packet.body.size());
    const auto id = static_cast<uint16_t>(packet.id);
    for_head(length, id, packet,
             [&](const auto& number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof number); });
    return bytes + packet.body;
}

std::optional<Packet> PacketReader::next() {
    if (broken_ || bytes_.size() - read_ < kHeadSize) return std::nullopt;
    Packet packet;
    uint32_t length = 0;
    uint16_t id = 0;
    const char* head = bytes_.data() + read_;
    for_head(length, id, packet, [&](auto& number) {
        std::memcpy(&number, head, sizeof number);
        head += sizeof number;
    });
    if (length > kLargestBody) {
        broken_ = true;
        return std::nullopt;
    }
    if (bytes_.size() - read_ < kHeadSize + length) return std::nullopt;
    packet.id = id;
    packet.body.assign(head, length);
    read_ += kHeadSize + length;
    if (read_ == bytes_.size() || read_ > (64 << 10)) {
        bytes_.erase(0, read_);
        read_ = 0;
    }
    return packet;
}
