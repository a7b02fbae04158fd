#include <numeric>

#include "bench.h"
#include "blind_canvas.h"
#include "content.h"
#include "engine/list.h"
#include "engine/node_tree.h"
#include "social/chat/partner_bar.h"
#include "social/chat/talk_list.h"

namespace {

/// A talk on the screen. One that has outgrown its length begins anew; that call is never the fastest.
class TalkOnScreen {
public:
    TalkOnScreen(ChatChannel channel, int lines) : talk_{channel}, lines_(lines) {
        use_game_content();
        list_ = getWidgetByName<List>(&tree_.root().add(load_ui_layout("social/ChatPanel")), "ListView_1");
        list_->set_visible(true);
        shown_ = &list_->add(make_node<TalkList>(*list_, TalkList::Calls{[] {}, [](bool) {}}));
    }

    void hear_a_line() {
        if (list_->count() < lines_ || list_->count() > 2 * lines_) begin_anew();
        say();
        tree_.tick(1 / 60.);
        canvas_.begin();
        tree_.draw(canvas_);
        canvas_.flush();
        NodeTree::end_frame();
    }

private:
    void say() {
        events().raise(CHAT_NEW_LINES, {talk_, {{.mMsgID = ++last_line_, .mMsgStr = "城墙上风大</emoji_3>"}}});
    }

    void begin_anew() {
        shown_->show({CHAT_PRIVATE});
        shown_->show(talk_);
        while (list_->count() < lines_) say();
    }

    NodeTree tree_;
    BlindCanvas canvas_;
    List* list_ = nullptr;
    TalkList* shown_ = nullptr;
    Talk talk_;
    int lines_;
    int64_t last_line_ = 0;
};

void line_in_long_talk() {
    static TalkOnScreen talk(CHAT_WORLD, 299);
    talk.hear_a_line();
}
void line_in_short_talk() {
    static TalkOnScreen talk(CHAT_KUAFU, 10);
    talk.hear_a_line();
}

/// The faces of so many, as the server lists them.
void list_partners(int64_t count) {
    static NodeTree tree;
    static Node* place = nullptr;
    if (!place) {
        use_game_content();
        place = getWidgetByName<Node>(&tree.root().add(load_ui_layout("social/ChatPanel")), "ListView_sl");
    }
    std::vector<int64_t> partners(static_cast<size_t>(count));
    std::iota(partners.begin(), partners.end(), 1);
    place->remove_children();
    place->add(make_node<PartnerBar>(*place, [](int64_t) {})).append(partners);
    NodeTree::end_frame();
}
void many_partners() { list_partners(3000); }
void some_partners() { list_partners(30); }

const bool added = add_figure("a new line in a talk of 300 / of 10", 2, line_in_long_talk, line_in_short_talk) &&
                   add_figure("3000 private talks / 30", 3, many_partners, some_partners);

}  // namespace
