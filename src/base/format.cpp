#include "base/format.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace {

constexpr int kMostWidth = 64;  // texts may come from outside: no mark asks for more room than this

/// One mark such as %-08.3f, taken apart.
struct Mark {
    std::string flags;
    int width = 0;
    int precision = -1;
    char kind = 0;
};

std::string print_double(const Mark& mark, double value) {
    const std::string pattern = "%" + mark.flags + "*.*f";
    if (std::abs(value) > 1e18) return std::to_string(value > 0 ? INT64_MAX : INT64_MIN);
    char buffer[160];
    std::snprintf(buffer, sizeof buffer, pattern.c_str(), mark.width, mark.precision < 0 ? 6 : mark.precision, value);
    return buffer;
}

std::string print_integer(const Mark& mark, int64_t value) {
    const std::string pattern = "%" + mark.flags + (mark.kind == 'x' ? "*.*llx" : "*.*lld");
    char buffer[160];
    std::snprintf(buffer, sizeof buffer, pattern.c_str(), mark.width, mark.precision, static_cast<long long>(value));
    return buffer;
}

std::string print_text(const Mark& mark, std::string text) {
    if (mark.precision >= 0) text.resize(std::min(text.size(), static_cast<size_t>(mark.precision)));
    const size_t width = static_cast<size_t>(mark.width);
    if (text.size() < width)
        text.insert(mark.flags.find('-') == std::string::npos ? 0 : text.size(), width - text.size(), ' ');
    return text;
}

std::string shortest(double value) {
    char buffer[40];
    std::snprintf(buffer, sizeof buffer, "%.14g", value);
    return buffer;
}

std::string print(const Mark& mark, const FormatArg& arg) {
    const auto* integer = std::get_if<int64_t>(&arg.value);
    const auto* real = std::get_if<double>(&arg.value);
    switch (mark.kind) {
        case 'f':
            if (integer) return print_double(mark, static_cast<double>(*integer));
            if (real) return print_double(mark, *real);
            break;
        case 'd':
        case 'x':
            if (integer) return print_integer(mark, *integer);
            if (real && std::abs(*real) < 1e18) return print_integer(mark, static_cast<int64_t>(*real));
            break;
        default: break;
    }
    if (integer) return print_text(mark, std::to_string(*integer));
    if (real) return print_text(mark, shortest(*real));
    return print_text(mark, std::get<std::string>(arg.value));
}

int read_number(std::string_view text, size_t& at) {
    int number = 0;
    for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at) {
        number = std::min(number * 10 + (text[at] - '0'), kMostWidth);
    }
    return number;
}

/// Reads the mark that begins behind a '%'; its kind stays 0 where it is none that we know.
Mark read_mark(std::string_view text, size_t& at) {
    Mark mark;
    for (; at < text.size() && std::string_view("-+ 0").find(text[at]) != std::string_view::npos; ++at) {
        if (mark.flags.find(text[at]) == std::string::npos) mark.flags += text[at];
    }
    mark.width = read_number(text, at);
    if (at < text.size() && text[at] == '.') mark.precision = read_number(text, ++at);
    while (at < text.size() && (text[at] == 'l' || text[at] == 'h')) ++at;
    if (at >= text.size()) return mark;
    switch (text[at]) {
        case 'i':
        case 'u': mark.kind = 'd'; break;
        case 'g': mark.kind = 's'; break;
        case 'd':
        case 'x':
        case 'f':
        case 's': mark.kind = text[at]; break;
        default: return mark;
    }
    ++at;
    return mark;
}

}  // namespace

std::string format_text(std::string_view text, std::initializer_list<FormatArg> args) {
    std::string result;
    const FormatArg* arg = args.begin();
    for (size_t at = 0; at < text.size();) {
        if (text[at] != '%') {
            result += text[at++];
            continue;
        }
        const size_t begin = at++;
        if (at < text.size() && text[at] == '%') {
            result += '%';
            ++at;
            continue;
        }
        const Mark mark = read_mark(text, at);
        if (mark.kind == 0) {
            at = begin + 1;
            result += '%';
        } else if (arg != args.end()) {
            result += print(mark, *arg++);
        }
    }
    return result;
}
