#include "common/kit/text_entry.h"

#include "app/text_check.h"
#include "base/text.h"
#include "engine/edit_box.h"
#include "player/popups.h"

namespace {

bool refuse_text(const std::string& why) {
    if (!why.empty()) show_tips_pop(why);
    return false;
}

std::string printable(std::string_view text, size_t most, char32_t line_end) {
    std::string kept;
    Utf8Reader reader(text);
    for (; !reader.at_end() && most > 0; --most) {
        const char32_t character = reader.next();
        append_utf8(kept, character == '\n' ? line_end : character < ' ' || character == 0x7f ? ' ' : character);
    }
    return reader.at_end() ? kept : kept + "…";
}

}  // namespace

bool meets_rule(std::string_view text, const TextRule& rule) {
    if (text.empty()) return refuse_text(rule.empty);
    return rule.most_bytes == 0 || text.size() <= rule.most_bytes || refuse_text(rule.too_long);
}

Subscription accept_text(const std::string& text, const TextRule& rule, std::function<void(const std::string&)> send) {
    if (!meets_rule(text, rule)) return {};
    const auto filtered = [refusal = rule.dirty, send = std::move(send)](bool dirty, const std::string& checked) {
        if (dirty && !refusal.empty()) {
            show_tips_pop(refusal);
        } else {
            send(checked);
        }
    };
    return text_safe_check(text, filtered, rule.dirty.empty());
}

void TextEntry::bind(Binder& b) { b("edit", edit); }

std::string TextEntry::text() const { return std::string(trim(edit->text())); }

void TextEntry::trim_while_typing() {
    edit->on_edit([entry = *this](EditBox::Event event) {
        if (event == EditBox::Event::Changed) entry.edit->set_text(entry.text());
    });
}

std::string plain_line(std::string_view text, size_t most) { return printable(text, most, ' '); }
std::string plain_text(std::string_view text, size_t most) { return printable(text, most, '\n'); }
