#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

/// One value of a log line, whatever its type.
struct LogValue {
    std::string text;

    LogValue(std::string_view value) : text(value) {}
    LogValue(const char* value) : text(value) {}
    LogValue(const std::string& value) : text(value) {}
    template <class T>
    requires std::is_arithmetic_v<T> LogValue(T value) : text(std::to_string(value)) {}
    template <class T>
    requires std::is_enum_v<T> LogValue(T value) : text(std::to_string(static_cast<long long>(value))) {}
};

struct LogPair {
    std::string_view key;
    LogValue value;
};

/// Writes one line: the place, then key = value pairs, then the reason.
///
///     log_line("CreatePacketCS", {{"MsgID", id}}, "lostCreator");    // CreatePacketCS: MsgID = 42, Desc = lostCreator
void log_line(std::string_view place, std::initializer_list<LogPair> pairs, std::string_view reason = {});
inline void log_line(std::string_view place, std::string_view reason) { log_line(place, {}, reason); }

/// Collects the log's lines while it lives, so that a test can ask what was said; nothing is printed meanwhile.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    const std::string& text() const { return text_; }
    int lines() const;
    bool has(std::string_view words) const { return text_.find(words) != std::string::npos; }

private:
    friend void log_line(std::string_view, std::initializer_list<LogPair>, std::string_view);

    std::string text_;
    LogCapture* outer_;
};
