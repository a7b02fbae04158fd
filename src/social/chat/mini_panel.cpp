// The strip over the city and the tournament: what the world said last, and a quick emoji in answer.

#include "app/view.h"
#include "base/game_text.h"
#include "base/server_name.h"
#include "base/text.h"
#include "base/times.h"
#include "common/cells/player_row.h"
#include "common/hub/player_cards.h"
#include "common/kit/text_entry.h"
#include "device/settings.h"
#include "engine/button.h"
#include "engine/list.h"
#include "engine/theme.h"
#include "player/events.h"
#include "social/chat/chat.h"
#include "social/chat/chat_ctrl.h"
#include "social/chat/line_text.h"

namespace {

/// True once in every 8 hours and 40 minutes.
bool take_welcome_turn() {
    constexpr auto kKey = "ChatXTtLog";
    constexpr int64_t kPause = 31'200;
    if (to_integer(LCGetUserCfgStr(kKey)).value_or(0) > get_local_time()) return false;
    LCSetUserCfgStr(kKey, std::to_string(get_local_time() + kPause));
    return true;
}

struct StripLine {
    static constexpr auto kTemplate = "item";
    Widget* root;
    PlayerIconNode* head;
    RichText* text;
    Node* welcome;
    Label* welcome_text;
    void bind(Binder& b) {
        b.self(root)("Image_head", head)("Label_text", text)("Image_xt", welcome)("Label_text1", welcome_text);
    }

    void show_welcome() {
        head->set_visible(false);
        welcome->set_visible(true);
        welcome_text->set_text(get_game_text(51000008, "欢迎大家来到青砖要塞！"));
    }

    /// Without words until it is known who said them.
    void show(const ChatLine& line) {
        const FriendsInfoStruct* sender = player_cards().find(line.mSenderUid);
        if (!sender) return;
        TextStyle style = theme_text("body");
        style.outline = 2, style.outline_color = theme_color("black");
        const std::string speaker = make_svr_name(sender->mUid, " ") + plain_line(sender->mStrNick, 8) + ": ";
        head->updateView(head_of(*sender));
        text->set_one_line(true);
        show_chat_line(*text, line.mMsgStr, {.style = style, .speaker = speaker});
    }
};

struct StripLayout {
    static constexpr auto kLayout = "social/ChatMiniPanel";
    List* lines;
    Widget *ground, *picker, *emoji_grid, *dot;
    Button *chat, *emoji;
    void bind(Binder& b) {
        b("ListView_34", lines)("ground", ground)("Panel_emoji", picker)("ListView_18", emoji_grid)("Image_tip", dot);
        b("Button_chat", chat)("Button_emoji", emoji).row<StripLine>();
    }
};

class ChatMiniPanel : public BaseNode {
public:
    ChatMiniPanel();

private:
    void begin();  // with what the world said last
    void updateView(const std::vector<ChatLine>& last);
    StripLine& add_row();
    void add_line(const ChatLine& line);
    void show_picker(bool shown);

    StripLayout ui_;
    bool isFirst = true;  // the next lines that come are the last three
};

ChatMiniPanel::ChatMiniPanel() : ui_(load<StripLayout>(Fit::Own)) {
    ui_.lines->set_touch_enabled(false);
    for (Widget* way_in : std::initializer_list<Widget*>{ui_.chat, ui_.ground})
        way_in->on_click([] { createChatView(); });
    ui_.emoji->on_click([this] { show_picker(pass_chat_gate(CHAT_WORLD) && !ui_.picker->visible()); });

    listen(CHAT_UNREAD, [this] { ui_.dot->set_visible(get_chat_ctrl().has_unread()); });
    listen(CHAT_MINI_FILL, [this](const TalkLines& last) { updateView(last.lines); });
    listen(CHAT_NEW_LINES, [this](const TalkLines& news) {
        if (news.talk.channel != CHAT_WORLD) return;
        for (const ChatLine& line : news.lines) add_line(line);
    });
    listen(EVN_RECONNECTED, [this] { begin(); });
    get_chat_ctrl().sendChatUnreadNumMsg();
    begin();
}

void ChatMiniPanel::begin() {
    isFirst = true;
    JexSendMsgToS(JexMsgChatDataMsg{CHAT_WORLD, 0, CHAT_MINI_SHOW_NUM});
}

void ChatMiniPanel::updateView(const std::vector<ChatLine>& last) {
    if (!std::exchange(isFirst, false)) return;
    ui_.lines->clear();
    for (const ChatLine& line : last) add_line(line);
    if (take_welcome_turn()) add_row().show_welcome();
}

StripLine& ChatMiniPanel::add_row() {
    if (ui_.lines->count() >= CHAT_MINI_SHOW_NUM) ui_.lines->remove_row(0);
    StripLine& row = ui_.lines->add_row<StripLine>();
    ui_.lines->jump_to_start();
    return row;
}

void ChatMiniPanel::add_line(const ChatLine& line) {
    StripLine& row = add_row();
    row.show(line);
    row.root->listen(PLAYER_CARDS, [&row, line](const CardNews& news) {
        if (news.has(line.mSenderUid)) row.show(line);
    });
}

void ChatMiniPanel::show_picker(bool shown) {
    ui_.picker->set_visible(shown);
    if (!shown || !ui_.emoji_grid->children().empty()) return;
    add_emoji_buttons(*ui_.emoji_grid, 72, [this](int32_t emoji) {
        get_chat_ctrl().sendChatMsg({CHAT_WORLD}, getChatEmojiStr(emoji));
        ui_.picker->set_visible(false);
    });
}

}  // namespace

Owned<Widget> create_chat_panel(std::string_view name) {
    auto panel = make_node<ChatMiniPanel>();
    panel->set_name(name);
    return panel;
}
