// The guild's home screen: a yard with four houses, a chest and the management menu.

#include "app/effects.h"
#include "battle/world/card.h"
#include "common/hub/city_windows.h"
#include "common/hub/hub.h"
#include "common/hub/player_cards.h"
#include "common/hub/red_dot.h"
#include "common/kit/text_entry.h"
#include "common/popups/message_box.h"
#include "guild/events.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/windows.h"
#include "player/guild_chests.h"
#include "tables/guild/ids.h"
#include "tables/shop/ids.h"

namespace {

/// The server doesn't tell by itself what others give, nor who comes home. While the window stands open, it is asked
/// again as for all windows.
void ask_for_news() {
    sendReqMyUnionMemberInf(UMTYPE_FORMAL);
    sendSelfReq();
}

struct FireGuest {
    static constexpr auto kTemplate = "guest";
    Node* place;
    Label* name;
    void bind(Binder& b) { b("figure", place)("Label_name", name); }

    /// As the hero whose face he wears.
    void show(const FriendsInfoStruct& card, Vec2 to_fire) {
        JexNdCard& figure = place->add(make_card(card.mIcon));
        figure.face(to_fire);
        name->set_text(plain_line(card.mStrNick));
    }
};

struct GuildHomeLayout {
    static constexpr auto kLayout = "guild/UnionHallNew";
    Widget *yard, *fire, *dungeon_sign, *profile_sign, *chest_open, *chest_waits;
    Button *ranking, *dungeon, *profile, *shop, *rewards;
    GuildHead head;
    ManagementMenu management;
    void bind(Binder& b) {
        b("Image_yard", yard)("fire", fire)("head", head)("management", management);
        b("btn_list", ranking)("btn_dungeon", dungeon)("btn_info", profile)("btn_shop", shop);
        b("btn_dungeon/sign", dungeon_sign)("btn_info/sign", profile_sign);
        b("btn_box", rewards)("box_open", chest_open)("box_waits", chest_waits);
    }
};

class UnionHallNew : public TownCover {
public:
    UnionHallNew();

private:
    void open_page(UnionPage page);
    void updateView();
    void gather_members();
    void updateBoxState();
    void ask_to_quit();
    void pan(const Touch& touch);

    GuildHomeLayout ui_;
    std::vector<int64_t> gathered_;  // who stands by the fire
    float grabbed_at_ = 0;           // the yard's x when the finger came down
};

UnionHallNew::UnionHallNew() : ui_(load<GuildHomeLayout>()) {
    ui_.ranking->on_click([this] { open_page(UNION_PAGE_RANK); });
    ui_.dungeon->on_click([this] { open_page(UNION_PAGE_DUNE); });
    ui_.profile->on_click([this] { open_page(UNION_PAGE_HALL); });
    ui_.head.banner.root->on_click([this] { open_page(UNION_PAGE_HALL); });
    ui_.shop->on_click([] { get_main_ctrl().onGoToMoudle(SID_SHOP_10204); });
    ui_.rewards->on_click(create_view_kao_shang);
    ui_.yard->on_touch([this](const Touch& touch) { pan(touch); });
    ui_.management.begin([this] { ask_to_quit(); });
    update_red_func2(*ui_.dungeon_sign, RID_UNION_302004);
    update_red_func2(*ui_.profile_sign, RID_UNION_302003);

    listen(BASE_INFO_UPDATE, [this] { updateView(); });
    listen(AWARD_GOT_UPDATE, [this] { updateBoxState(); });
    listen(EVN_GUILD_KAO, [this] { updateBoxState(); });
    ask_for_news();
    updateView();
    updateBoxState();
}

void UnionHallNew::open_page(UnionPage page) {
    ui_.management.menu.show(false);
    if (page == UNION_PAGE_HALL) ask_for_news();
    createUnionBaseView(page);
}

void UnionHallNew::updateView() {
    if (const auto& guild = union_model().getUnionData()) ui_.head.show(*guild);
    ui_.management.refresh();
    gather_members();
}

/// Those who are online stand by the fire.
void UnionHallNew::gather_members() {
    constexpr Vec2 kPlaces[] = {{0, 130}, {-150, -100}, {155, -100}, {-15, -205}, {105, -268}};
    std::vector<const FriendsInfoStruct*> present;
    for (const GuildMember& member : union_model().members()) {
        const FriendsInfoStruct* card = player_cards().find(member.mUid);
        if (card && card->mOffLineTime <= 0 && present.size() < std::size(kPlaces)) present.push_back(card);
    }
    std::vector<int64_t> ids;
    for (const FriendsInfoStruct* card : present) ids.push_back(card->mUid);
    if (std::exchange(gathered_, ids) == ids) return;
    ui_.fire->remove_children();
    for (size_t i = 0; i < present.size(); ++i) {
        auto& guest = ui_.fire->add(make_row<FireGuest>(*ui_.fire));
        guest.set_position(kPlaces[i]);
        guest.row.show(*present[i], Vec2{} - kPlaces[i]);
    }
}

void UnionHallNew::updateBoxState() {
    const bool waits = union_model().getUDAState() || has_kaosh_red_dot();
    if (waits && !ui_.chest_waits->visible()) {
        Skeleton& burst = ui_.rewards->add(CreateSkeletonAnimation("atlres/uiskle/tubiao_bao", "tubiao_bao"));
        burst.set_position({ui_.rewards->size().w / 2, ui_.rewards->size().h / 2});
        burst.set_scale(1.5f);
        burst.remove_at_end();
    }
    ui_.chest_waits->set_visible(waits);
    ui_.chest_open->set_visible(!waits);
}

void UnionHallNew::ask_to_quit() {
    const auto quit = [self = Weak(this), how = is_last_in_guild() ? USET_DISMISS : USET_EXIT] {
        if (!self) return;
        self->ui_.management.menu.show(false);
        sendBaseSetReq(how);
    };
    openFuncBox({.text = "是否确定退出公会", .buttons = {{.on_click = quit}, {}}}, {});
}

/// The yard follows the finger sideways for as long as it covers the screen.
void UnionHallNew::pan(const Touch& touch) {
    Widget& yard = *ui_.yard;
    if (touch.phase == TouchPhase::Began) {
        ui_.management.menu.show(false);
        grabbed_at_ = yard.position().x;
    }
    if (touch.phase != TouchPhase::Moved) return;
    const float x = grabbed_at_ + layout().from_world(touch.now).x - layout().from_world(touch.start).x;
    const float left = x - yard.anchor().x * yard.size().w;
    if (left <= 0 && left + yard.size().w >= layout().size().w) yard.set_position({x, yard.position().y});
}

}  // namespace

void createNewUnionHall() { open_guild_window<UnionHallNew>(GuildWindow::Home); }
