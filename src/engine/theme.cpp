#include "engine/theme.h"

#include <charconv>
#include <map>

#include "base/files.h"
#include "base/json.h"
#include "base/log.h"
#include "base/owner.h"

std::optional<Color> color_from_hex(std::string_view text) {
    if (!text.starts_with('#')) return {};
    std::string digits(text.substr(1));
    if (digits.size() == 3) digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
    if (digits.size() == 6) digits += "ff";
    uint32_t number = 0;
    const auto read = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    if (digits.size() != 8 || read.ptr != digits.data() + digits.size()) return {};
    return Color::hex(number >> 8, static_cast<uint8_t>(number));
}

namespace {

constexpr int kMostLikes = 8;  // styles that build on each other

class Theme {
public:
    Theme() {
        auto file = Json::parse(resource_files().read("theme.json"));
        if (!file) log_line("Theme", "theme.json is missing or no JSON");
        file_ = std::move(file).value_or(Json());
    }

    Color color(std::string_view name) {
        if (const auto color = color_from_hex(name)) return *color;
        const auto [known, fresh] = colors_.try_emplace(std::string(name));
        if (!fresh) return known->second;
        const auto color = color_from_hex(file_["colours"][name].text());
        if (!color) log_line("Theme", {{"colour", name}}, "unknown");
        return known->second = color.value_or(Color());
    }

    const TextStyle& text(std::string_view name) {
        const auto [known, fresh] = texts_.try_emplace(std::string(name));
        if (!fresh) return known->second;
        if (!file_["texts"].has(name)) log_line("Theme", {{"text", name}}, "unknown");
        return known->second = read_text(file_["texts"].has(name) ? name : "body", 0);
    }

private:
    TextStyle read_text(std::string_view name, int depth) {
        const Json& json = file_["texts"][name];
        TextStyle style;
        if (json.has("like") && depth < kMostLikes) style = read_text(json["like"].text(), depth + 1);
        const auto read_color = [&](std::string_view field, Color& color) {
            if (json.has(field)) color = this->color(json[field].text());
        };
        if (json.has("font")) style.font = json["font"].text();
        style.size = static_cast<float>(json["size"].number(style.size));
        read_color("colour", style.color);
        style.outline = static_cast<float>(json["outline"].number(style.outline));
        read_color("outline_colour", style.outline_color);
        style.shadow = {static_cast<float>(json["shadow"][0].number(style.shadow.x)),
                        static_cast<float>(json["shadow"][1].number(style.shadow.y))};
        read_color("shadow_colour", style.shadow_color);
        style.shadow_blur = static_cast<float>(json["shadow_blur"].number(style.shadow_blur));
        style.bold = json["bold"].flag(style.bold);
        style.italic = json["italic"].flag(style.italic);
        style.even_digits = json["even_digits"].flag(style.even_digits);
        return style;
    }

    Json file_;
    std::map<std::string, Color, std::less<>> colors_;
    std::map<std::string, TextStyle, std::less<>> texts_;
};

}  // namespace

Color theme_color(std::string_view name) { return app().get<Theme>().color(name); }
const TextStyle& theme_text(std::string_view name) { return app().get<Theme>().text(name); }
void reload_theme() { app().drop<Theme>(); }
