#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

class Random;

/// The body of a message, being written or being read.
///
/// A message names its fields once, in wire order, and that serves both directions:
///
///     void stream(Stream& s) { s(mUid, mItemList, mPageNum, mIsEnd); }
///
/// Reading never goes past the end of the body. A body that is too short, or a list that claims more entries than
/// bytes are left, fails the whole message: the reader then gives zeros until somebody drops it.
///
/// On the wire everything is little endian. A C++ type has one width: int32_t is an Int, int64_t an I64, uint16_t a
/// WORD, uint8_t a BYTE, int8_t a Char, double a Double, a string a Str (its length as an Int, then UTF-8), a vector a
/// list (its count as an Int, then the entries), a map a list too, where of two entries with one key the later counts.
class Stream {
public:
    static Stream reader(std::string_view body) { return Stream(body); }
    static Stream writer(std::string& body) { return Stream(body); }
    /// Reads from nowhere: every field gets some small value, every list an entry or two. Tests fill messages with it.
    static Stream sampler(Random& random);

    bool reading() const { return out_ == nullptr; }

    /// The body is no message of this kind: it will be dropped.
    void fail() {
        failed_ = true;
        in_ = {};
    }
    bool failed() const { return failed_; }

    /// What follows can't be understood, what was read counts: every later field keeps its default.
    void stop() {
        in_ = {};
        stopped_ = true;
    }

    template <class... Fields>
    void operator()(Fields&... fields) {
        (field(fields), ...);
    }

    /// A count, then so many entries. A count of 0 or less reads nothing.
    template <class T>
    void list(std::vector<T>& entries) {
        fixed(entries, count(entries.size()));
    }

    /// The same with an end to what a reader takes: the rest of the message is then lost.
    template <class T>
    void list(std::vector<T>& entries, int32_t most) {
        const int32_t announced = count(entries.size());
        fixed(entries, reading() ? std::min(announced, most) : announced);
        if (reading() && announced > most) cut_off(announced);
    }

    /// The count of what follows, for the rare list that `list` can't stream: written as given, or read. A reader gets
    /// 0 when so many can't follow.
    int32_t count(size_t held);

    /// So many entries without a count of their own; the count stands elsewhere in the message.
    template <class T>
    void fixed(std::vector<T>& entries, int32_t count) {
        if (!reading()) {
            for (T& entry : entries) field(entry);
            return;
        }
        if (stopped_) return;
        entries.clear();
        if (!fits(count)) return;
        for (int32_t i = 0; i < count; ++i) {
            T entry{};
            field(entry);
            if (failed_ || stopped_) return;
            entries.push_back(std::move(entry));
        }
    }

    /// Entries up to the end of the body.
    template <class T>
    void rest(std::vector<T>& entries) {
        if (!reading()) return fixed(entries, 0);
        while (more()) field(entries.emplace_back());
    }

    /// A field at the end of a body that may be absent: there when bytes are left.
    template <class T>
    void last(std::optional<T>& value) {
        if (reading()) value = more() ? std::optional<T>(T{}) : std::nullopt;
        if (value) field(*value);
    }

    /// One of several bodies. Which one, an earlier field tells: `kind` is an empty body of that sort, and that sort is
    /// what goes over the wire even if the sender filled another. std::monostate has no bytes.
    template <class... Bodies>
    void body(std::variant<Bodies...>& held, std::variant<Bodies...> kind) {
        auto& chosen = reading() || held.index() != kind.index() ? kind : held;
        std::visit(
            [this]<class Body>(Body& one) {
                if constexpr (!std::is_same_v<Body, std::monostate>) one.stream(*this);
            },
            chosen);
        if (reading()) held = std::move(kind);
    }

    /// The same where the variant holds the bodies in the order of their numbers. A number without one has no bytes.
    template <class... Bodies>
    void body(std::variant<std::monostate, Bodies...>& held, int32_t number) {
        std::variant<std::monostate, Bodies...> kind;
        int32_t place = 0;
        ((++place == number ? void(kind = Bodies{}) : void()), ...);
        body(held, std::move(kind));
    }

    /// Bytes that only another place can understand: all up to the last so many of the message.
    void sealed(std::string& bytes, size_t behind);

private:
    explicit Stream(std::string_view body) : in_(body) {}
    explicit Stream(std::string& body) : out_(&body) {}

    template <class T>
    void field(T& item) {
        if constexpr (std::is_enum_v<T>) {
            auto number = static_cast<int32_t>(item);
            value(number);
            item = static_cast<T>(number);
        } else if constexpr (requires { item.stream(*this); }) {
            item.stream(*this);
        } else {
            value(item);
        }
    }
    template <class T>
    void field(std::vector<T>& entries) {
        list(entries);
    }

    template <class Key, class Value>
    void field(std::map<Key, Value>& entries) {
        const int32_t announced = count(entries.size());
        if (!reading()) {
            for (auto& [held, value] : entries) {
                Key key = held;
                (*this)(key, value);
            }
            return;
        }
        if (stopped_) return;
        entries.clear();
        for (int32_t i = 0; i < announced && !failed_; ++i) {
            Key key{};
            field(key);
            field(entries[key]);
        }
    }

    void value(int8_t& number);
    void value(uint8_t& number);
    void value(uint16_t& number);
    void value(int32_t& number);
    void value(int64_t& number);
    void value(double& number);
    void value(std::string& text);

    bool more();               // whether anything follows
    bool fits(int32_t count);  // whether so many entries can follow; if not, the message has failed
    void cut_off(int32_t announced);
    template <class T>
    void raw(T& number);

    std::string_view in_;
    std::string* out_ = nullptr;
    Random* random_ = nullptr;  // of a sampler
    bool failed_ = false;
    bool stopped_ = false;
};
