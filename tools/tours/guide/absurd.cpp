#include "absurd.h"

#include <cstring>
#include <optional>
#include <span>

#include "net/fields.h"

namespace {

using Fields = std::vector<WireField>;

constexpr size_t kLongList = 200, kLongestEntry = 40;

template <class T>
std::string bytes_of(T number) {
    return {reinterpret_cast<const char*>(&number), sizeof number};
}

std::string body_of(std::span<const WireField> fields) {
    std::string body;
    for (const WireField& field : fields) body += field.bytes;
    return body;
}

/// None where the body is not exactly one such message.
std::optional<Fields> take_apart(const MessageType& type, const std::string& body) {
    const auto message = type.make();
    Stream reader = Stream::reader(body);
    type.stream(message.get(), reader);
    if (reader.failed()) return {};
    Fields fields = fields_of(type, message.get());
    if (body_of(fields).size() != body.size()) return {};
    return fields;
}

template <class T>
T any_of(std::initializer_list<T> all, Random& dice) {
    return all.begin()[dice.next() % all.size()];
}

void bend(WireField& field, Random& dice) {
    if (field.kind == WireField::Number) {
        const int64_t huge = field.bytes.size() == 8 ? 1'000'000'000'000'000 : 1'000'000'000;
        const int64_t number = any_of<int64_t>({0, 0, 1, -1, -1, 7, 99, 987'654, huge, -huge}, dice);
        field.bytes = bytes_of(number).substr(0, field.bytes.size());
    } else if (field.kind == WireField::Real) {
        field.bytes = bytes_of(any_of({0.0, -1.0, 1e15, -1e15}, dice));
    } else if (field.kind == WireField::Text) {
        const auto text =
            any_of<std::string>({"", "-1,0|987654,1;:", "%s{0}<a", "\xff\xe4", std::string(600, 'W')}, dice);
        field.bytes = bytes_of(static_cast<uint32_t>(text.size())) + text;
    }
}

/// The list at this count gets so many copies of its first entry in place of all that it has. A body doesn't tell where
/// an entry ends, so lengths are tried until one can be read.
std::optional<Fields> with_list_of(size_t copies, size_t at, const MessageType& type,
                                   std::span<const WireField> fields) {
    uint32_t held = 0;
    std::memcpy(&held, fields[at].bytes.data(), sizeof held);
    const auto entries = fields.subspan(at + 1);
    for (size_t length = 1; held > 0 && length <= kLongestEntry && length * held <= entries.size(); ++length) {
        std::string body = body_of(fields.first(at)) + bytes_of(static_cast<uint32_t>(copies));
        const std::string entry = body_of(entries.first(length));
        for (size_t made = 0; made < copies; ++made) body += entry;
        if (auto changed = take_apart(type, body + body_of(entries.subspan(length * held)))) return changed;
    }
    return {};
}

void resize_a_list(const MessageType& type, Fields& fields, Random& dice) {
    std::vector<size_t> counts;
    for (size_t at = 0; at < fields.size(); ++at) {
        if (fields[at].kind == WireField::Count) counts.push_back(at);
    }
    if (counts.empty()) return;
    const size_t at = counts[dice.next() % std::min<size_t>(counts.size(), any_of({1, 4, 1000}, dice))];
    if (auto changed = with_list_of(any_of<size_t>({0, 1, kLongList}, dice), at, type, fields)) fields = *changed;
}

}  // namespace

Packet make_absurd(const MessageType& type, const Packet& packet, Random& dice) {
    auto fields = take_apart(type, packet.body);
    if (!fields || fields->empty()) return packet;
    if (dice.next() % 3 == 0) resize_a_list(type, *fields, dice);

    // One wrong field gets past the checks at the door; many find more at once.
    const double share = any_of({0.0, 0.1, 0.4}, dice);
    if (!fields->empty()) bend((*fields)[dice.next() % fields->size()], dice);
    for (WireField& field : *fields) {
        if (dice.fraction() < share) bend(field, dice);
    }
    return {.id = packet.id, .body = body_of(*fields)};
}

Packet invent(const MessageType& type, Random& dice) {
    const auto message = type.make();
    Stream sampler = Stream::sampler(dice);
    type.stream(message.get(), sampler);
    Fields fields = fields_of(type, message.get());
    for (WireField& field : fields) {  // 0 and 1 say "done" in most results, and are ids and kinds too
        if (field.kind != WireField::Number || dice.next() % 2 == 0) continue;
        field.bytes = bytes_of(dice.next() % 2).substr(0, field.bytes.size());
    }
    return make_absurd(type, {.id = type.id, .body = body_of(fields)}, dice);
}
