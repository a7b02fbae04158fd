#include "common/popups/notice_view.h"

#include <algorithm>
#include <span>

#include "app/base_config.h"
#include "app/events.h"
#include "app/view.h"
#include "common/kit/locks.h"
#include "common/popups/web_page.h"
#include "device/browser.h"
#include "device/http.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/outside_picture.h"

namespace {

constexpr int kNoticeZ = 1000;
constexpr float kWide = 788;  // what the page's words take

struct NoticeLayout {
    static constexpr auto kLayout = "logins/QvNoticeView";
    Button *close, *go, *browser;
    List* views;
    Node *loading, *empty, *scripts;
    void bind(Binder& b) {
        b("btnClose", close)("btnGO", go)("btnWeb", browser)("views", views)("loading", loading)("empty", empty)(
            "scripts", scripts);
    }
};

const char* template_of(PageBlock::Kind kind) {
    return kind == PageBlock::Heading ? "heading" : kind == PageBlock::Point ? "point" : "paragraph";
}

class NoticeSheet : public BaseNode {
public:
    NoticeSheet() : ui_(load<NoticeLayout>()) {
        for (Button* button : {ui_.close, ui_.go}) {
            button->on_click([this] { onClose(); });
        }
        ui_.browser->on_click([] { browser_open_url(get_notice_url()); });
        hold(send_http({.url = get_notice_url(), .seconds = 10}, [this](const HttpReply& reply) {
            ui_.scripts->set_visible(reply.ok() && needs_scripts(reply.body));
            show(read_web_page(reply.ok() ? reply.body : ""));
        }));
    }

private:
    void show(const std::vector<PageBlock>& page) {
        set_visible(true);
        ui_.loading->set_visible(false);
        ui_.empty->set_visible(page.empty());
        for (const PageBlock& block : page) {
            if (block.kind == PageBlock::Picture) {
                add_picture(address_in_page(get_notice_url(), block.words));
            } else if (block.kind == PageBlock::Row) {
                add_cells(block.cells);
            } else {
                Owned<Node> row = make_from_template(*ui_.views, template_of(block.kind));
                if (auto* words = getWidgetByName<Label>(row.get(), "txt_words")) words->set_text(block.words);
                ui_.views->push(std::move(row));
            }
        }
    }

    /// Its place grows when it comes; one that never comes leaves none.
    void add_picture(const std::string& address) {
        constexpr int kLargest = 2048;  // pixels on a side
        auto& place = ui_.views->push(make_node<Image>(::Picture{}));
        place.set_size({kWide, 1});
        hold(send_http({.url = address, .seconds = 20}, [picture = Weak<Image>(&place)](const HttpReply& reply) {
            const ::Picture come = reply.ok() ? read_outside_picture(reply.body, kLargest) : ::Picture{};
            if (!picture || !come) return;
            const float scale = std::min(1.f, kWide / come.size.w);
            picture->set_picture(come);
            picture->set_size({come.size.w * scale, come.size.h * scale});
        }));
    }

    /// A row that is too long for one line goes on in the next.
    void add_cells(std::span<const std::string> cells) {
        constexpr size_t kMostColumns = 8;
        const size_t lines = (cells.size() + kMostColumns - 1) / kMostColumns;
        const size_t columns = (cells.size() + lines - 1) / lines;
        for (; !cells.empty(); cells = cells.subspan(std::min(columns, cells.size()))) {
            add_line(cells.first(std::min(columns, cells.size())), columns);
        }
    }

    /// Columns are equally wide, so those of one table stand below each other.
    void add_line(std::span<const std::string> cells, size_t columns) {
        constexpr float kGap = 16;
        const float width = (kWide + kGap) / static_cast<float>(columns) - kGap;
        Owned<Node> row = make_from_template(*ui_.views, "cells");
        for (size_t column = 0; column < columns; ++column) {
            Owned<Node> cell = make_from_template(*ui_.views, "cell");
            auto& label = static_cast<Label&>(*cell);
            label.set_text(column < cells.size() ? cells[column] : "");
            label.set_wrap(width);
            label.set_size({width, label.text_size().h});
            row->add(std::move(cell));
        }
        ui_.views->push(std::move(row));
    }

    NoticeLayout ui_;
};

class QvLoginNotice : public NoticeSheet {
public:
    explicit QvLoginNotice(std::function<void()> closed) : closed_(std::move(closed)) {
        set_name("NotView");
        add_touch_layout(false);
        listen(EVN_LGN_NOTICE, [this] { onClose(); });
    }

    void onClose() override {
        const auto closed = std::exchange(closed_, nullptr);
        remove();
        if (closed) closed();
    }

private:
    std::function<void()> closed_;
};

class DoRoruNotice : public NoticeSheet {
public:
    DoRoruNotice() { set_visible(false); }
};

void put_in_middle(Node* parent, Owned<Node> sheet) {
    if (!parent) return void(show_view(Layer::Main, std::move(sheet)));
    sheet->set_anchor({0.5f, 0.5f});
    sheet->set_position({parent->size().w / 2, parent->size().h / 2});
    parent->add(std::move(sheet), kNoticeZ);
}

}  // namespace

void show_login_notice(Node* parent, std::function<void()> closed) {
    DORoruSCN* root = get_dororu_scene();
    if (!root) return;
    free_global_touch();
    if (Node* earlier = (parent ? *parent : root->layer(Layer::Main)).child("NotView")) earlier->remove();
    put_in_middle(parent, make_node<QvLoginNotice>(std::move(closed)));
}

void show_game_notice(Node* parent) { put_in_middle(parent, make_node<DoRoruNotice>()); }
