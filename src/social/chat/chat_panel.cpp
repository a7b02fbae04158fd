// The chat's window: a tab for each channel, its lines, and a line to write in.

#include "app/debug.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/text.h"
#include "common/hub/player_cards.h"
#include "common/kit/request_button.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/edit_box.h"
#include "engine/image.h"
#include "engine/list.h"
#include "social/chat/chat.h"
#include "social/chat/line_text.h"
#include "social/chat/partner_bar.h"
#include "social/chat/talk_list.h"

namespace {

constexpr size_t kMostTypedCharacters = 50, kMostSentBytes = 200;

std::string too_long_to_send() { return get_game_text(51000014, "输入超长,请重新编辑内容"); }

struct ChannelTab {
    static constexpr auto kTemplate = "Image_10";
    Widget* root;
    Image* picture;
    Node* badge;
    Label *name, *count;
    void bind(Binder& b) {
        b.self(root)("Image_12", picture)("Label_name", name)("Image_hd", badge)("Label_14", count);
    }

    void show(const ChatConfig& channel, bool chosen) {
        const int32_t unread = get_chat_ctrl().getChatUnreadNum(channel.chatType);
        picture->set_picture(chosen ? channel.bRes2() : channel.bRes1());
        name->set_text(channel.name);
        name->set_style(chosen ? "heading" : "tab");
        root->set_touch_enabled(!chosen);
        badge->set_visible(unread > 0);
        count->set_text(unread > 99 ? "99+" : std::to_string(unread));
    }
};

struct ChatLayout {
    static constexpr auto kLayout = "social/ChatPanel";
    Widget *bg, *writing, *picker, *emoji_grid, *partner_place, *partners, *silence;
    std::array<List*, 5> talks;  // by channel
    List* tabs;
    TextEntry input;
    Button *send, *close, *emoji, *more;
    void bind(Binder& b) {
        b("bg", bg)("ListView_{n}", talks)("ListView_14", tabs)("Image_sl", partner_place)("ListView_sl", partners);
        b("writing", writing)("Image_input", input)("Image_emoji", picker)("ListView_20", emoji_grid)("empty", silence);
        b("Button_fs", send)("Button_close", close)("Button_emoji", emoji)("Button_more", more).row<ChannelTab>();
        TalkList::name_rows(b);
        PartnerBar::name_rows(b);
    }
};

class ChatPanel : public BaseTip {
public:
    explicit ChatPanel(const Talk& talk);

    void switch_to(const Talk& talk);
    void onExit() override;

private:
    Talk talk() const { return {channel_, channel_ == CHAT_PRIVATE ? partner_ : 0}; }
    bool lacks_listener() const {
        return (channel_ == CHAT_PRIVATE || channel_ == CHAT_GUILD) && talk().getTalkID() <= 0;
    }
    TalkList& list_of(ChatChannel channel) { return *lists_[static_cast<size_t>(channel) - 1]; }

    void add_lists();
    void add_input();
    void show_talk();
    void show_tabs();
    void count_if_unseen(const Talk& talk);
    void mark_read_along();
    void show_picker(bool shown);
    void add_emoji(int32_t emoji);
    void send();
    void updateChatBtnDelayTime();

    ChatLayout ui_;
    ChatChannel channel_;
    int64_t partner_;  // stays chosen while other channels are shown
    std::array<TalkList*, 5> lists_{};
    std::vector<ChannelTab*> tabs_;
    PartnerBar* partners_ = nullptr;
    RequestButton sending_{{}};
    std::string sent_;  // as he wrote it
    Subscription filter_;
};

ChatPanel::ChatPanel(const Talk& talk)
    : BaseTip(Lock::Yes, false), ui_(load<ChatLayout>()), channel_(talk.channel), partner_(talk.partner) {
    ui_.close->on_click([this] { onClose(); });
    for (const ChatConfig& channel : getChatShowTbl()) {
        tabs_.push_back(&ui_.tabs->add_row<ChannelTab>());
        tabs_.back()->root->on_click([this, &channel] {
            if (!list_of(channel_).is_filling() && pass_chat_gate(channel.chatType)) switch_to({channel.chatType});
        });
    }
    add_lists();
    add_input();
    listen(CHAT_UNREAD, [this] {
        mark_read_along();
        show_tabs();
    });
    every(0.1, [this](double) {
        updateChatBtnDelayTime();
        ui_.silence->set_visible(list_of(channel_).is_empty());
    });

    ChatCtrl& chat = get_chat_ctrl();
    hold(chat.read_along([this](const Talk& news) { count_if_unseen(news); }));
    player_cards().mark_stale();
    show_talk();
    chat.sendChatUnreadNumMsg();
    chat.sendChatPrivateListMsg();
}

void ChatPanel::onExit() {
    if (const auto* chat = session().find<ChatCtrl>()) chat->mark_read(talk());
}

// Talks ---------------------------------------------------------------------------------------------------------------

void ChatPanel::add_lists() {
    const TalkList::Calls calls{.on_goto = [this] { onClose(); },
                                .on_lines_below = [this](bool waiting) { ui_.more->set_visible(waiting); }};
    for (size_t i = 0; i < lists_.size(); ++i)
        lists_[i] = &ui_.talks[i]->add(make_node<TalkList>(*ui_.talks[i], calls));
    ui_.more->on_click([this] {
        list_of(channel_).jump_to_end();
        ui_.more->set_visible(false);
    });

    const auto talk_to = [this](int64_t partner) { switch_to({CHAT_PRIVATE, partner}); };
    partners_ = &ui_.partners->add(make_node<PartnerBar>(*ui_.partners, talk_to));
    listen(CHAT_PARTNERS, [this] {
        partners_->append(get_chat_ctrl().getChatPrivateList());
        if (channel_ == CHAT_PRIVATE && partner_ == 0) show_talk();
    });
    listen(CHAT_NEW_LINES, [this](const TalkLines& news) {
        if (news.talk.channel == CHAT_PRIVATE) partners_->addNewPrivatePlayer(news.talk.partner);
    });
    listen(CHAT_TALK_ENDED, [this](int64_t partner) {
        partners_->drop(partner);
        if (partner != partner_) return;
        partner_ = 0;
        if (channel_ == CHAT_PRIVATE) {
            show_talk();
        } else {
            list_of(CHAT_PRIVATE).show({CHAT_PRIVATE});
        }
    });
}

void ChatPanel::switch_to(const Talk& next) {
    if (list_of(channel_).is_filling()) return;
    get_chat_ctrl().mark_read(talk());
    channel_ = next.channel;
    if (next.partner > 0) partner_ = next.partner;
    show_talk();
}

void ChatPanel::show_talk() {
    if (channel_ == CHAT_PRIVATE) {
        if (partner_ == 0) partner_ = partners_->first();
        partners_->addNewPrivatePlayer(partner_);
        partners_->select(partner_);
    }
    for (size_t i = 0; i < ui_.talks.size(); ++i) ui_.talks[i]->set_visible(i + 1 == static_cast<size_t>(channel_));
    ui_.partner_place->set_visible(channel_ == CHAT_PRIVATE);
    ui_.writing->set_visible(channel_ != CHAT_SYSTEM);
    ui_.input.edit->set_placeholder(checkChatIsOpen(channel_) ? "说点什么…" : chat_gate_text(channel_));
    ui_.more->set_visible(false);
    ui_.silence->set_visible(false);
    show_picker(false);
    list_of(channel_).show(talk());
    get_chat_ctrl().mark_read(talk());
    show_tabs();
    updateChatBtnDelayTime();
}

void ChatPanel::show_tabs() {
    for (size_t i = 0; i < tabs_.size(); ++i) {
        tabs_[i]->show(getChatShowTbl()[i], getChatShowTbl()[i].chatType == channel_);
    }
}

/// A channel that the player hasn't looked into since the window opened keeps the server's count.
void ChatPanel::count_if_unseen(const Talk& news) {
    if (news == talk() || (news.channel != CHAT_PRIVATE && list_of(news.channel).is_empty())) return;
    get_chat_ctrl().count_unread(news);
}

/// The server counts also what is said under his eyes, and tells so whenever it is asked anew.
void ChatPanel::mark_read_along() {
    const ChatCtrl& chat = get_chat_ctrl();
    const int32_t unread =
        channel_ == CHAT_PRIVATE ? chat.getChatPrivateUnreadNum(partner_) : chat.getChatUnreadNum(channel_);
    if (unread > 0) chat.mark_read(talk());
}

// Writing -------------------------------------------------------------------------------------------------------------

void ChatPanel::add_input() {
    ui_.input.edit->set_limit(kMostTypedCharacters);
    ui_.input.edit->set_inlays(find_emoji);
    ui_.input.edit->on_edit([this](EditBox::Event event) {
        if (event == EditBox::Event::Began) show_picker(false);
    });
    ui_.emoji->on_click([this] { show_picker(!ui_.picker->visible() && pass_chat_gate(channel_)); });
    ui_.send->on_click([this] { send(); });
    listen(CHAT_SENT, [this](bool taken) {  // he may have begun his next line
        if (taken && ui_.input.text() == sent_) ui_.input.edit->set_text({});
        updateChatBtnDelayTime();
    });
}

/// The window ends above the picker. The lines that the player was reading move up with its end.
void ChatPanel::show_picker(bool shown) {
    if (ui_.picker->visible() == shown) return;
    if (ui_.emoji_grid->children().empty()) {
        add_emoji_buttons(*ui_.emoji_grid, 92, [this](int32_t emoji) { add_emoji(emoji); });
    }
    TalkList& lines = list_of(channel_);
    const float distance = lines.distance_to_end(), less = shown ? ui_.picker->size().h : -ui_.picker->size().h;
    ui_.picker->set_visible(shown);
    ui_.bg->set_position(ui_.bg->position() + Vec2{0, less * (1 - ui_.bg->anchor().y)});
    ui_.bg->set_size({ui_.bg->size().w, ui_.bg->size().h - less});
    lines.set_distance_to_end(distance);
}

void ChatPanel::add_emoji(int32_t emoji) {
    EditBox& line = *ui_.input.edit;
    const std::string longer = line.text() + getChatEmojiStr(emoji);
    if (longer.size() <= kMostSentBytes) line.set_text(longer);
    if (line.text() != longer) show_pop_tips(too_long_to_send());
}

void ChatPanel::send() {
    if (sending_.waits() || get_chat_ctrl().seconds_to_wait(channel_) > 0) return;
    show_picker(false);
    const std::string text = ui_.input.text();
    if (channel_ == CHAT_WORLD && run_chat_command(text)) return ui_.input.edit->set_text({});
    if (!pass_chat_gate(channel_)) return;
    if (lacks_listener()) {
        return channel_ == CHAT_PRIVATE ? show_tips_pop(51000015, "请先选中私聊对象")
                                        : show_tips_pop(51000016, "请先加入公会");
    }

    const TextRule rule{.most_bytes = kMostSentBytes, .too_long = too_long_to_send()};
    filter_ = accept_text(text, rule, [this, to = talk(), text](const std::string& checked) {
        if (!sending_.begin(JexMsgChatSendMsg::kId)) return;
        sent_ = text;
        get_chat_ctrl().sendChatMsg(to, checked);
    });
}

void ChatPanel::updateChatBtnDelayTime() {
    const int32_t seconds = get_chat_ctrl().seconds_to_wait(channel_);
    const std::string title = get_game_text(51000006, "发送");
    ui_.send->set_title(seconds > 0 ? title + "(" + std::to_string(seconds) + "s)" : title);
    ui_.send->set_dimmed(seconds > 0 || sending_.waits());
    for (Button* writes : {ui_.send, ui_.emoji}) writes->set_grey(!checkChatIsOpen(channel_));
}

ViewSlot<ChatPanel>& chat_slot() { return session().get<ViewSlot<ChatPanel>>(); }

}  // namespace

void createChatView(ChatChannel channel, int64_t partner) {
    if (!getChatShowData(channel)) return;
    open_one<ChatPanel>(Talk{channel, partner});
}

void gotoChatPrivate(int64_t partner) {
    if (partner <= 0 || !pass_chat_gate(CHAT_PRIVATE)) return;
    ChatPanel* open = chat_slot().get();
    if (open) {
        open->switch_to({CHAT_PRIVATE, partner});
    } else {
        createChatView(CHAT_PRIVATE, partner);
    }
}
