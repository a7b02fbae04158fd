#include "login/text_page.h"

#include <algorithm>
#include <utility>

#include "app/sounds.h"
#include "engine/rich_text.h"
#include "engine/theme.h"

TextPage::TextPage(std::function<void()> closed)
    : BaseTip(Lock::Yes), ui_(load<NoticeLayout>()), closed_(std::move(closed)) {
    ui_.close->on_click([this] {
        play_public_back_sound();
        onClose();
    });
}

void TextPage::set_title(std::string_view title) {
    if (!title.empty()) ui_.title->set_text(title);
}

void TextPage::set_text(std::string_view text) {
    ui_.views->remove_children();
    const Size box = ui_.views->size();
    auto body = make_node<RichText>();
    body->set_wrap(box.w);
    TextStyle style = theme_text("body");
    style.size = 32;
    make_rich_text(*body, text, style);
    const float height = std::max(body->size().h, box.h);
    ui_.views->set_inner_size({box.w, height});
    body->set_anchor({0, 1});
    body->set_position({0, height});
    ui_.views->inner().add(std::move(body));
}

void TextPage::onClose() {
    const auto closed = std::exchange(closed_, nullptr);
    remove();
    if (closed) closed();
}

TextPage* show_text_page(std::string_view title, std::string_view text, std::function<void()> closed) {
    TextPage* page = show_view(Layer::Tip, make_node<TextPage>(std::move(closed)));
    if (!page) return nullptr;
    page->set_title(title);
    page->set_text(text);
    return page;
}
