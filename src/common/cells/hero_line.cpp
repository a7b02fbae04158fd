#include "common/cells/hero_line.h"

#include "base/text.h"
#include "engine/theme.h"

namespace {

constexpr size_t kLongestName = 24;  // characters; it comes from another player

std::string shorten(std::string_view text) {
    std::string start;
    Utf8Reader reader(text);
    for (size_t i = 0; i < kLongestName && !reader.at_end(); ++i) append_utf8(start, reader.next());
    return start;
}

}  // namespace

std::optional<Json> make_detail_from_chat(std::string_view line) {
    const size_t open = line.find("<<"), close = line.find(">>");
    if (open == line.npos || close == line.npos || close < open + 2) return std::nullopt;
    const std::string_view card = line.substr(open + 2, close - open - 2);
    if (card.size() < 2) return Json(Json::Fields{});
    auto read = Json::parse(card);
    return read && read->is_object() ? read : std::nullopt;
}

Owned<RichText> make_detail_rich_text(const Json& card, std::function<void()> open, std::string_view before,
                                      const TextStyle* style) {
    const TextStyle plain = style ? *style : theme_text("body");
    TextStyle name = plain;
    name.color = theme_color("rose");
    const bool hero = card["TypeI"].integer() == 1;
    auto text = make_node<RichText>();
    text->set_row(RichWords{std::string(before) + (hero ? "我的英雄 " : "我的分享 "), plain},
                  RichWords{.text = shorten(card["Names"].text()), .style = name, .link = "card", .underlined = true});
    text->on_link([open = std::move(open)](const std::string&) {
        if (open) open();
    });
    return text;
}
