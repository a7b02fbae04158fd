#include "net/stream.h"

#include <bit>
#include <cstring>

static_assert(std::endian::native == std::endian::little, "every device that runs the client is little endian");

template <class T>
void Stream::raw(T& number) {
    if (out_) {
        out_->append(reinterpret_cast<const char*>(&number), sizeof number);
        return;
    }
    number = 0;
    if (stopped_) return;
    if (in_.size() < sizeof number) return fail();
    std::memcpy(&number, in_.data(), sizeof number);
    in_.remove_prefix(sizeof number);
}

void Stream::value(int8_t& number) { raw(number); }
void Stream::value(uint8_t& number) { raw(number); }
void Stream::value(uint16_t& number) { raw(number); }
void Stream::value(int32_t& number) { raw(number); }
void Stream::value(int64_t& number) { raw(number); }
void Stream::value(double& number) { raw(number); }

void Stream::value(std::string& text) {
    auto length = static_cast<uint32_t>(text.size());
    raw(length);
    if (out_) {
        out_->append(text);
        return;
    }
    text.clear();
    if (length > in_.size()) return fail();
    text.assign(in_.substr(0, length));
    in_.remove_prefix(length);
}

bool Stream::fits(int32_t count) {
    if (count > 0 && static_cast<size_t>(count) > in_.size()) fail();
    return count > 0 && !failed_;
}
