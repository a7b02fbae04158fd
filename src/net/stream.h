#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// The body of a message, being written or being read.
///
/// A message names its fields once, in wire order, and that serves both directions:
///
///     void stream(Stream& s) { s(mUid); s.list(mItemList); s(mPageNum, mIsEnd); }
///
/// Reading never goes past the end of the body. A body that is too short, or a list that claims more entries than
/// bytes are left, fails the whole message: the reader then gives zeros until somebody drops it.
///
/// On the wire everything is little endian. A C++ type has one width: int32_t is an Int, int64_t an I64, uint16_t a
/// WORD, uint8_t a BYTE, int8_t a Char, double a Double, a string a Str (its length as an Int, then UTF-8).
class Stream {
public:
    static Stream reader(std::string_view body) { return Stream(body); }
    static Stream writer(std::string& body) { return Stream(body); }

    bool reading() const { return out_ == nullptr; }
    size_t left() const { return in_.size(); }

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
    bool stopped() const { return stopped_; }

    template <class... Fields>
    void operator()(Fields&... fields) {
        (field(fields), ...);
    }

    /// A count, then so many entries. A count of 0 or less reads nothing.
    template <class T>
    void list(std::vector<T>& entries) {
        int32_t count = static_cast<int32_t>(entries.size());
        value(count);
        if (reading()) {
            entries.clear();
            if (!fits(count)) return;
        }
        fixed(entries, count);
    }

    /// So many entries without a count of their own; the count stands elsewhere in the message.
    template <class T>
    void fixed(std::vector<T>& entries, int32_t count) {
        if (!reading()) {
            for (T& entry : entries) field(entry);
            return;
        }
        entries.clear();
        if (!fits(count)) return;
        for (int32_t i = 0; i < count && !failed_ && !stopped_; ++i) {
            T entry{};
            field(entry);
            if (!failed_ && !stopped_) entries.push_back(std::move(entry));
        }
    }

    /// A field at the end of a body that may be absent: there when bytes are left.
    template <class T>
    void last(std::optional<T>& value) {
        if (reading()) value = left() > 0 ? std::optional<T>(T{}) : std::nullopt;
        if (value) field(*value);
    }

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

    void value(int8_t& number);
    void value(uint8_t& number);
    void value(uint16_t& number);
    void value(int32_t& number);
    void value(int64_t& number);
    void value(double& number);
    void value(std::string& text);

    bool fits(int32_t count);  // whether so many entries can follow; if not, the message has failed
    template <class T>
    void raw(T& number);

    std::string_view in_;
    std::string* out_ = nullptr;
    bool failed_ = false;
    bool stopped_ = false;
};
