#include "expression.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

#include "base/text.h"

namespace {

struct Colour {
    std::array<double, 4> part{0, 0, 0, 255};
};

double number(const std::string& text) { return to_number(text).value_or(0); }

std::string show(double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.3f", value);
    std::string shown = text;
    while (shown.back() == '0') shown.pop_back();
    if (shown.back() == '.') shown.pop_back();
    return shown == "-0" ? "0" : shown;
}

/// #rgb, #rgba, #rrggbb or #rrggbbaa.
Colour read_colour(const std::string& text) {
    Colour colour;
    const size_t digits = text.size() < 7 ? 1 : 2;
    for (size_t i = 0; i < 4 && 1 + (i + 1) * digits <= text.size(); ++i) {
        const double value = std::strtol(text.substr(1 + i * digits, digits).c_str(), nullptr, 16);
        colour.part[i] = digits == 1 ? value * 17 : value;
    }
    return colour;
}

std::string show(const Colour& colour) {
    char text[16];
    const auto part = [&](int i) { return static_cast<int>(std::lround(std::clamp(colour.part[i], 0.0, 255.0))); };
    std::snprintf(text, sizeof text, "#%02x%02x%02x%02x", part(0), part(1), part(2), part(3));
    return part(3) == 255 ? std::string(text, 7) : text;
}

std::string mix(const std::string& from, const std::string& to, double share) {
    Colour a = read_colour(from);
    const Colour b = read_colour(to);
    for (size_t i = 0; i < 4; ++i) a.part[i] += (b.part[i] - a.part[i]) * share;
    return show(a);
}

/// Looks like chance, but the same seed always gives the same number from 0 to 1.
double scatter(double seed) {
    const double value = std::sin(seed * 12.9898 + 4.1414) * 43758.5453;
    return value - std::floor(value);
}

std::string call(std::string_view name, const std::vector<std::string>& args) {
    const auto arg = [&](size_t i) { return i < args.size() ? args[i] : std::string(); };
    const auto value = [&](size_t i) { return number(arg(i)); };
    if (name == "mix") return mix(arg(0), arg(1), value(2));
    if (name == "light") return mix(arg(0), "#ffffff", value(1));
    if (name == "dark") return mix(arg(0), "#0d0716", value(1));
    if (name == "fade") {
        Colour colour = read_colour(arg(0));
        colour.part[3] *= value(1);
        return show(colour);
    }
    if (name == "at") return arg(static_cast<size_t>(std::clamp(value(0), 1.0, std::max(1.0, args.size() - 1.0))));
    if (name == "min") return show(std::min(value(0), value(1)));
    if (name == "max") return show(std::max(value(0), value(1)));
    if (name == "floor") return show(std::floor(value(0)));
    if (name == "mod") return show(std::fmod(value(0), value(1)));
    if (name == "sin") return show(std::sin(value(0) * M_PI / 180));
    if (name == "cos") return show(std::cos(value(0) * M_PI / 180));
    if (name == "pick") return arg(1 + std::hash<std::string>()(arg(0)) % std::max<size_t>(1, args.size() - 1));
    if (name == "or") return arg(0).empty() ? arg(1) : arg(0);
    if (name == "rand") return show(scatter(value(0)));
    return {};
}

class Reader {
public:
    Reader(std::string_view text, const Values& values, std::vector<std::string>& unknown)
        : text_(text), values_(values), unknown_(unknown) {}

    std::string comparison() {
        std::string left = sum();
        if (take("==")) return left == sum() ? "1" : "0";
        if (take("!=")) return left != sum() ? "1" : "0";
        if (take("<")) return number(left) < number(sum()) ? "1" : "0";
        if (take(">")) return number(left) > number(sum()) ? "1" : "0";
        return left;
    }

private:
    std::string sum() {
        std::string left = product();
        while (true) {
            if (take("+")) {
                left = show(number(left) + number(product()));
            } else if (take("-")) {
                left = show(number(left) - number(product()));
            } else {
                return left;
            }
        }
    }

    std::string product() {
        std::string left = single();
        while (true) {
            if (take("*")) {
                left = show(number(left) * number(single()));
            } else if (take("/")) {
                const double by = number(single());
                left = show(by == 0 ? 0 : number(left) / by);
            } else {
                return left;
            }
        }
    }

    std::string single() {
        if (take("-")) return show(-number(single()));
        if (take("(")) {
            std::string inner = comparison();
            take(")");
            return inner;
        }
        if (take("'")) return until('\'');
        if (text_.empty()) return {};
        const std::string word = next_word();
        if (word.empty()) {
            if (!text_.empty()) text_.remove_prefix(1);  // nothing that we know: go on behind it
            return {};
        }
        if (word[0] == '#' || to_number(word)) return word;
        if (take("(")) {
            const auto args = arguments();
            if (word != "of") return call(word, args);
            const auto* value = args.empty() ? nullptr : values_.find(args[0]);  // a table's cell may name a colour
            return value ? *value : args.empty() ? "" : args[0];
        }
        if (const auto* value = values_.find(word)) return *value;
        unknown_.push_back(word);
        return word;
    }

    std::vector<std::string> arguments() {
        std::vector<std::string> args;
        while (!text_.empty() && !take(")")) {
            args.push_back(comparison());
            take(",");
        }
        return args;
    }

    std::string until(char end) {
        const size_t length = std::min(text_.find(end), text_.size());
        std::string part(text_.substr(0, length));
        text_.remove_prefix(std::min(length + 1, text_.size()));
        return part;
    }

    std::string next_word() {
        skip_spaces();
        size_t length = 0;
        const auto belongs = [](unsigned char c) {
            return std::isalnum(c) || c == '_' || c == '.' || c == '#' || c > 127;
        };
        while (length < text_.size() && belongs(text_[length])) ++length;
        std::string word(text_.substr(0, length));
        text_.remove_prefix(length);
        return word;
    }

    bool take(std::string_view sign) {
        skip_spaces();
        if (!text_.starts_with(sign)) return false;
        text_.remove_prefix(sign.size());
        return true;
    }

    void skip_spaces() {
        while (text_.starts_with(' ')) text_.remove_prefix(1);
    }

    std::string_view text_;
    const Values& values_;
    std::vector<std::string>& unknown_;
};

}  // namespace

const std::string* Values::find(std::string_view name) const {
    for (const auto* values = this; values; values = values->outer) {
        for (const auto& [key, value] : values->own) {
            if (key == name) return &value;
        }
    }
    return nullptr;
}

void Values::set(std::string_view name, std::string value) {
    for (auto& [key, old] : own) {
        if (key == name) {
            old = std::move(value);
            return;
        }
    }
    own.emplace_back(name, std::move(value));
}

std::string evaluate(std::string_view expression, const Values& values, std::vector<std::string>& unknown) {
    return Reader(expression, values, unknown).comparison();
}

std::string fill_in(std::string_view text, const Values& values, std::vector<std::string>& unknown) {
    std::string filled;
    while (true) {
        const size_t open = text.find('{');
        const size_t close = text.find('}', open);
        filled += text.substr(0, open);
        if (open == std::string_view::npos || close == std::string_view::npos) return filled;
        filled += evaluate(text.substr(open + 1, close - open - 1), values, unknown);
        text.remove_prefix(close + 1);
    }
}

bool is_true(std::string_view value) { return !value.empty() && value != "0"; }
