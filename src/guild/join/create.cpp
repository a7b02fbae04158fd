// Founding a guild, and later changing what it was founded with.

#include "app/text_check.h"
#include "base/game_text.h"
#include "base/random.h"
#include "common/kit/kit_parts.h"
#include "common/kit/request_button.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "engine/edit_box.h"
#include "guild/events.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/windows.h"
#include "profile/profile.h"
#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/guild/ids.h"

namespace {

constexpr size_t kGuildNameBytes = 21, kDeclarationBytes = 150;

struct GuildCreateLayout {
    static constexpr auto kLayout = "guild/UnionCreate";
    Label *title, *declaration;
    UnionIconNode banner;
    TextEntry name, declaration_entry;
    Button *pick, *rename, *save;
    PriceButton found;
    void bind(Binder& b) {
        b("txt_title", title)("banner", banner)("btn_icon", pick)("name", name)("btn_rename", rename);
        b("decl", declaration_entry)("Label_decl", declaration)("btn_ok", found)("btn_save", save);
    }
};

class UnionCreate : public BaseTip {
public:
    enum ViewType { UCREATE = 1, UCHANGE = 2 };
    explicit UnionCreate(ViewType mode);

private:
    void updateView();
    void choose_banner(int32_t background, int32_t emblem);
    void edit_name(EditBox::Event event);
    void edit_declaration(EditBox::Event event);
    void filter(const std::string& text, bool& rejected);
    bool check_entries() const;
    void onOK();

    GuildCreateLayout ui_;
    ViewType vType;
    int32_t background_ = 1, emblem_ = 1;
    std::string usual_declaration_ = get_game_text(21000008, "21000020");  // stands for an empty one
    std::optional<std::string> typed_declaration_;
    bool name_rejected_ = false, declaration_rejected_ = false;
};

UnionCreate::UnionCreate(ViewType mode) : ui_(load<GuildCreateLayout>()), vType(mode) {
    const bool founding = vType == UCREATE;
    ui_.title->set_text(founding ? get_game_text(2153, "创建公会") : get_game_text(2154, "修改信息"));
    ui_.save->set_title(get_game_text(1013, "确定"));
    ui_.found.button->set_visible(founding);
    ui_.save->set_visible(!founding);
    ui_.rename->set_visible(!founding);
    ui_.name.edit->set_touch_enabled(founding);
    if (!founding) ui_.name.edit->set_limit(0);  // an old name may have more letters than a new one
    choose_banner(static_cast<int32_t>(LCRandAB(1, kBannerBackgrounds)),
                  static_cast<int32_t>(LCRandAB(1, kBannerEmblems)));

    ui_.name.edit->on_edit([this](EditBox::Event event) { edit_name(event); });
    ui_.declaration_entry.edit->on_edit([this](EditBox::Event event) { edit_declaration(event); });
    ui_.pick->on_click([this] {
        createIconSetUI([self = Weak(this)](int32_t background, int32_t emblem) {
            if (self) self->choose_banner(background, emblem);
        });
    });
    ui_.rename->on_click([this] {
        open_guild_rename(ui_.name.text(), [](const std::string& name) {
            if (begin_for_all(JexMsgUnSetSend::kId)) sendBaseSetReq(USET_NAME, GuildText{name});
        });
    });
    for (Button* ok : {ui_.found.button, ui_.save}) ok->on_click([this] { onOK(); });
    listen(BASE_INFO_UPDATE, [this] { updateView(); });
    updateView();
}

void UnionCreate::updateView() {
    if (const auto& guild = union_model().getUnionData(); guild && vType == UCHANGE) {
        ui_.name.edit->set_text(guild->uName);
        usual_declaration_ = guild->uDecla;
        choose_banner(guild->uBanner, guild->uIcon);
    }
    ui_.found.show(get_const_price(UID_CREATE));
    ui_.declaration->set_text(plain_line(typed_declaration_.value_or(usual_declaration_), 50));
}

void UnionCreate::choose_banner(int32_t background, int32_t emblem) {
    background_ = background, emblem_ = emblem;
    ui_.banner.updateView(background, emblem);
}

void UnionCreate::edit_name(EditBox::Event event) {
    if (event != EditBox::Event::Ended) return;
    ui_.name.edit->set_text(ui_.name.text());
    if (!ui_.name.text().empty()) filter(ui_.name.text(), name_rejected_);
}

/// An edit box has one line, so it holds the declaration only while that is being written.
void UnionCreate::edit_declaration(EditBox::Event event) {
    EditBox& box = *ui_.declaration_entry.edit;
    ui_.declaration->set_visible(event == EditBox::Event::Ended);
    if (event == EditBox::Event::Began) box.set_text(typed_declaration_.value_or(usual_declaration_));
    if (event != EditBox::Event::Ended) return;
    const std::string text = ui_.declaration_entry.text();
    typed_declaration_ = text.empty() ? std::nullopt : std::optional(text);
    box.set_text("");
    updateView();
    filter(typed_declaration_.value_or(usual_declaration_), declaration_rejected_);
}

void UnionCreate::filter(const std::string& text, bool& rejected) {
    hold(text_safe_check(text, [&rejected](bool dirty, const std::string&) {
        rejected = dirty;
        if (dirty) show_tips_pop(46000094, "46000094");
    }));
}

bool UnionCreate::check_entries() const {
    const TextRule name{kGuildNameBytes, get_game_text(2155, "请先输入公会名称"),
                        get_game_text(3063, "公会名称过长，请重新输入")};
    if (!meets_rule(ui_.name.text(), name)) return false;
    if (typed_declaration_.value_or(usual_declaration_).size() > kDeclarationBytes) {
        show_tips_pop(3064, "公会宣言过长，请重新输入");
    } else if (name_rejected_ || declaration_rejected_) {
        show_tips_pop(46000094, "46000094");
    } else if (vType == UCREATE && !can_afford(get_const_price(UID_CREATE))) {
        show_tips_pop(46000003, "钻石不足");
    } else {
        return true;
    }
    return false;
}

void UnionCreate::onOK() {
    if (!check_entries()) return;
    const std::string declaration = typed_declaration_.value_or(usual_declaration_);
    if (vType == UCREATE) {
        if (!begin_for_all(JexMsgUnCreateSend::kId)) return;
        sendCreateReq({.mUIcon = emblem_, .mUBanner = background_, .mUName = ui_.name.text(), .mUDecla = declaration});
    } else if (declaration != usual_declaration_) {
        sendBaseSetReq(USET_DECLA, GuildText{declaration});
    }
    onClose();
}

}  // namespace

void createNewUnionUI(bool isSet) {
    open_guild_window<UnionCreate>(GuildWindow::Create, isSet ? UnionCreate::UCHANGE : UnionCreate::UCREATE);
}
