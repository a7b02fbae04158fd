#include "net/stream.h"

#include <bit>
#include <cstring>

#include "base/log.h"
#include "base/random.h"
#include "net/fields.h"

static_assert(std::endian::native == std::endian::little, "every device that runs the client is little endian");

namespace {

thread_local std::vector<WireField>* fields_written = nullptr;  // while a message is taken apart

/// The field that was written last is more than a number.
void mark_field(WireField::Kind kind, std::string_view more = {}) {
    if (!fields_written) return;
    fields_written->back().kind = kind;
    fields_written->back().bytes += more;
}

}  // namespace

std::vector<WireField> fields_of(const MessageType& type, void* message) {
    std::vector<WireField> fields;
    std::string body;
    Stream stream = Stream::writer(body);
    fields_written = &fields;
    type.stream(message, stream);
    fields_written = nullptr;
    return fields;
}

Stream Stream::sampler(Random& random) {
    Stream stream{std::string_view()};
    stream.random_ = &random;
    return stream;
}

template <class T>
void Stream::raw(T& number) {
    if (out_) {
        out_->append(reinterpret_cast<const char*>(&number), sizeof number);
        if (fields_written) {
            const auto kind = std::is_integral_v<T> ? WireField::Number : WireField::Real;
            fields_written->push_back({kind, out_->substr(out_->size() - sizeof number)});
        }
        return;
    }
    if (stopped_) return;
    number = 0;
    if (random_) {
        // Mostly small, so that kinds and flags come up; wide enough at times to notice a lost half.
        const bool wide = sizeof number == 8 && random_->next() % 2 == 0;
        number = static_cast<T>(wide ? random_->next() >> 12 : random_->next() % 32);
        return;
    }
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
    if (stopped_) return;
    auto length = static_cast<uint32_t>(text.size());
    raw(length);
    if (out_) {
        out_->append(text);
        mark_field(WireField::Text, text);
        return;
    }
    text.clear();
    if (random_) {
        text.assign(length, 'a');
        return;
    }
    if (length > in_.size()) return fail();
    text.assign(in_.substr(0, length));
    in_.remove_prefix(length);
}

int32_t Stream::count(size_t held) {
    auto number = static_cast<int32_t>(held);
    value(number);
    if (!reading()) {
        mark_field(WireField::Count);
        return number;
    }
    if (random_) return number % 3;
    return fits(number) ? number : 0;
}

bool Stream::more() {
    if (failed_ || stopped_) return false;
    return random_ ? random_->next() % 2 == 0 : !in_.empty();
}

bool Stream::fits(int32_t count) {
    if (failed_ || stopped_) return false;
    if (count > 0 && !random_ && static_cast<size_t>(count) > in_.size()) fail();
    return count > 0 && !failed_;
}

void Stream::cut_off(int32_t announced) {
    log_line("Stream", {{"size", announced}}, "size is error");
    stop();
}

void Stream::sealed(std::string& bytes, size_t behind) {
    if (stopped_) return;
    if (out_) {
        out_->append(bytes);
        if (fields_written) fields_written->push_back({WireField::Sealed, bytes});
    } else if (random_) {
        bytes.assign(random_->next() % 32, 'a');
    } else if (in_.size() < behind) {
        fail();
    } else {
        bytes.assign(in_.substr(0, in_.size() - behind));
        in_.remove_prefix(bytes.size());
    }
}
