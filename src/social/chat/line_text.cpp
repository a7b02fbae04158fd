#include "social/chat/line_text.h"

#include "base/format.h"
#include "common/cells/hero_line.h"
#include "common/kit/markup.h"
#include "common/kit/text_entry.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "player/hero_share.h"
#include "social/card/hero_synopsis.h"
#include "social/chat/channels.h"

namespace {

constexpr size_t kLongestLine = 300;  // characters that are shown

std::optional<RichElement> read_goto(std::string_view tag, const TextStyle& now) {
    if (!tag.starts_with("goto_")) return {};
    RichWords link{.text = " <点击前往> ", .style = now, .link = "goto"};
    link.style.color = theme_color("red");
    return link;
}

std::vector<RichElement> read_chat_words(std::string_view line, const LineLook& look) {
    const std::string words = plain_line(line, kLongestLine);
    return look.from_server ? read_line_tags(words, look.style, read_goto)
                            : read_player_text(words, look.style, read_goto);
}

std::string emoji_picture(int32_t emoji) { return format_text("chat/emoji/images/EmojiOne_%02d.png", {emoji}); }

}  // namespace

EditBox::Inlay find_emoji(std::string_view text) {
    for (int32_t emoji = 1; text.starts_with("</") && emoji <= kEmojiCount; ++emoji) {
        const std::string markup = getChatEmojiStr(emoji);
        if (text.starts_with(markup)) return {markup.size(), find_picture(emoji_picture(emoji))};
    }
    return {};
}

void show_chat_line(RichText& text, std::string_view line, const LineLook& look) {
    const std::optional<Json> shared = make_detail_from_chat(line);
    auto elements = shared ? make_detail_rich_text(*shared, look.style) : read_chat_words(line, look);
    if (!look.speaker.empty()) {
        TextStyle speaker = look.style;
        speaker.color = theme_color("gold_light");
        elements.insert(elements.begin(), RichWords{look.speaker, speaker});
    }
    text.set(std::move(elements));
    text.on_link([shared, on_goto = look.on_goto](const std::string&) {
        if (!shared) return on_goto ? on_goto() : void();
        if (const auto hero = create_chat_hero(*shared)) showHeroSynposis(*hero);
    });
}

void add_emoji_buttons(Node& grid, float side, const std::function<void(int32_t)>& on_touch) {
    for (int32_t emoji = 1; emoji <= kEmojiCount; ++emoji) {
        auto button = make_node<Button>(emoji_picture(emoji));
        button->set_name("emoji_" + std::to_string(emoji));
        button->set_size({side, side});
        button->on_click([on_touch, emoji] { on_touch(emoji); });
        grid.add(std::move(button));
    }
}
