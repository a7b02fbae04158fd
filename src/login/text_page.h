#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "app/view.h"
#include "engine/button.h"
#include "engine/scroll_view.h"

struct NoticeLayout {
    static constexpr auto kLayout = "logins/QvNoticeView";
    Label* title;
    Button* close;
    ScrollView* views;
    void bind(Binder& b) { b("txt_title", title)("btnClose", close)("views", views); }
};

/// A sheet with a text that must be read before the login goes on: news, a word from the service. Only its button
/// closes it.
class TextPage : public BaseTip {
public:
    explicit TextPage(std::function<void()> closed);

    void set_title(std::string_view title);
    void set_text(std::string_view text);  // {0xRRGGBBcoloured} words, "\n" for lines
    void onClose() override;

private:
    NoticeLayout ui_;
    std::function<void()> closed_;
};

/// Above everything but boxes.
TextPage* show_text_page(std::string_view title, std::string_view text, std::function<void()> closed = {});
