#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

/// A value that a text from the game's data may show.
struct FormatArg {
    std::variant<int64_t, double, std::string> value;

    FormatArg(std::string_view text) : value(std::string(text)) {}
    FormatArg(const char* text) : value(std::string(text)) {}
    FormatArg(const std::string& text) : value(text) {}
    template <class T>
    requires std::is_integral_v<T> FormatArg(T number) : value(static_cast<int64_t>(number)) {}
    template <class T>
    requires std::is_floating_point_v<T> FormatArg(T number) : value(static_cast<double>(number)) {}
};

/// Puts values into a text: %s, %d, %f, %x, with flags, width and precision as usual, and %%.
///
/// The text may come from a table that was downloaded, so whatever it asks for is harmless: a value of another type
/// is shown as what it is, a missing one as nothing, and an unknown mark stays as it stands.
std::string format_text(std::string_view text, std::initializer_list<FormatArg> args);
