#include "common/cells/hero_line.h"

#include "common/kit/text_entry.h"
#include "player/hero_share.h"

std::optional<Json> make_detail_from_chat(std::string_view line) {
    const size_t open = line.find("<<"), close = line.find(">>");
    if (open == line.npos || close == line.npos || close < open + 2) return std::nullopt;
    const std::string_view card = line.substr(open + 2, close - open - 2);
    if (card.size() < 2) return Json(Json::Fields{});
    if (card.size() >= kLongestCard) return std::nullopt;  // nobody sends such a one, and reading it could take long
    auto read = Json::parse(card);
    return read && read->is_object() ? read : std::nullopt;
}

std::vector<RichElement> make_detail_rich_text(const Json& card, const TextStyle& style) {
    RichWords name{.text = plain_line(card["Names"].text()), .style = style, .link = "card", .underlined = true};
    name.style.color = {231, 29, 115};
    std::vector<RichElement> elements;
    elements.emplace_back(RichWords{card["TypeI"].integer() == 1 ? "我的英雄 " : "我的分享 ", style});
    elements.emplace_back(std::move(name));
    return elements;
}
