#include "login/notice.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "app/base_config.h"
#include "app/events.h"
#include "base/text.h"
#include "device/http.h"
#include "login/text_page.h"

namespace {

constexpr std::string_view kHeading = "\n{0xFFE9A8";

/// What a tag does to the text. Closing tags begin with "/".
std::string_view words_for(std::string_view tag) {
    static constexpr std::pair<std::string_view, std::string_view> kWords[] = {
        {"h1", kHeading}, {"h2", kHeading}, {"h3", kHeading}, {"/h1", "}\n"}, {"/h2", "}\n"}, {"/h3", "}\n"},
        {"br", "\n"},     {"/p", "\n\n"},   {"li", "· "},     {"/li", "\n"},  {"/div", "\n"},
    };
    const auto* known = std::ranges::find(kWords, tag, &std::pair<std::string_view, std::string_view>::first);
    return known == std::end(kWords) ? "" : known->second;
}

std::string_view name_of(std::string_view tag) {
    const auto end = std::ranges::find_if(tag.substr(std::min<size_t>(1, tag.size())),
                                          [](unsigned char c) { return !std::isalnum(c); });
    return tag.substr(0, static_cast<size_t>(end - tag.begin()));
}

/// Over a part that holds no words for people.
size_t end_of_hidden(std::string_view html, std::string_view tag, size_t from) {
    for (const std::string_view hidden : {"style", "script", "title"}) {
        if (tag == hidden) return std::min(html.find("</" + std::string(hidden), from), html.size());
    }
    return from;
}

std::string plain_signs(std::string text) {
    constexpr std::pair<std::string_view, std::string_view> kSigns[] = {
        {"&nbsp;", " "}, {"&lt;", "<"}, {"&gt;", ">"}, {"&quot;", "\""}, {"&amp;", "&"}};
    for (const auto& [sign, plain] : kSigns) text = replace_all(std::move(text), sign, plain);
    return text;
}

}  // namespace

std::string read_web_page(std::string_view html) {
    std::string text;
    const std::string low = lower(html);
    for (size_t i = 0; i < html.size();) {
        if (html[i] != '<') {
            const char c = html[i++];
            const bool space = std::isspace(static_cast<unsigned char>(c));
            if (!space) text += c;
            if (space && !text.empty() && text.back() != '\n' && text.back() != ' ') text += ' ';
            continue;
        }
        const size_t end = std::min(low.find('>', i), low.size());
        const std::string_view tag = name_of(std::string_view(low).substr(i + 1, end - i - 1));
        text += words_for(tag);
        i = end_of_hidden(low, tag, std::min(end + 1, low.size()));
    }
    while (text.find("\n\n\n") != text.npos) text = replace_all(std::move(text), "\n\n\n", "\n\n");
    return std::string(trim(plain_signs(std::move(text))));
}

void show_login_notice(std::function<void()> closed) {
    TextPage* page = show_text_page("公告", "", std::move(closed));
    if (!page) return;
    page->listen(EVN_LGN_NOTICE, [page] { page->onClose(); });
    page->hold(send_http({.url = get_notice_url()}, [page](const HttpReply& reply) {
        page->set_text(reply.ok() ? read_web_page(reply.body) : "公告暂时无法打开，请稍后再看。");
    }));
}
