// A mine that the player holds: who works there, what that yields, and sending miners there or home.

#include <algorithm>

#include "base/game_text.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "player/battle_bag.h"
#include "protocol/territory_site.h"
#include "purchase/member_privilege.h"
#include "purchase/vip.h"
#include "tables/purchase/vip.h"
#include "tables/territory/titles.h"
#include "territory/mines/mine_ctrl.h"
#include "territory/site_popup.h"
#include "territory/tab/own_title.h"
#include "territory/windows.h"

namespace {

constexpr int32_t kMemberGoldMine = 2051, kMemberRuneMine = 2061;  // privileges

/// The share of the yield that comes on top; none where the player has no such source at all.
using MineBonus = std::optional<double>;

double share_of(const JXPrerogativeCsv* privilege) { return privilege ? privilege->value() : 0; }

MineBonus bonus_by_title(bool gold) {
    const JXLandTitleCsv* title = get_land_title_data(get_battle_bag().mTitleId);
    if (!title) return std::nullopt;
    return share_of(title->get_privilege_cfg(gold ? PRIVILEGE_GOLD_MINE : PRIVILEGE_RUNE_MINE));
}

MineBonus bonus_by_vip(bool gold) {
    const MallCsvVip* level = get_limit_vip_data(getVipLevel());
    if (!level) return std::nullopt;
    return level->get_vip_para(gold ? VIP_CRYSTAL_MINE : VIP_RUNE_MINE) * 0.01;
}

MineBonus bonus_by_membership(bool gold) {
    if (getMemPrivilegeTime() <= 0) return std::nullopt;
    return share_of(get_prerogative_data(gold ? kMemberGoldMine : kMemberRuneMine));
}

struct MineBonusRow {
    Node* tick;
    Label* words;
    void bind(Binder& b) { b("Icn2", tick)("add", words); }

    void show(std::string_view text, MineBonus bonus, int64_t base) {
        words->set_text(format_text(text, {whole_part(static_cast<double>(base) * bonus.value_or(0))}));
        words->set_color(Color::hex(bonus ? 0x2BD71E : 0x876956));
        tick->set_visible(bonus.has_value());
    }
};

struct MinerSlot {
    Button* button;
    Image* flag;
    void bind(Binder& b) { b("", button)("Image_flag", flag); }
};

struct MinePopupLayout {
    static constexpr auto kLayout = "territory/LandMine";
    Image* ground;
    Node* art;
    Label *title, *free, *here, *yield;
    std::array<MinerSlot, 10> slots;
    MineBonusRow by_title, by_vip, by_membership;
    Button *dispatch, *recall;
    void bind(Binder& b) {
        b("Image_bg", ground)("txt_title", title)("art", art)("Label_allMiner", free)("Label_curMiner", here);
        b("Label_out", yield)("slot_{n}", slots)("JWAdd", by_title)("VipAdd", by_vip)("TQAdd", by_membership);
        b("Button_dispatch", dispatch)("Button_callback", recall);
    }
};

class LandMine : public SitePopup {
public:
    explicit LandMine(const LandItemData& mine);

private:
    void redraw() override;
    void show_slots();
    int32_t free_miners() const { return get_ctrl_mine().model().getMinerCntByMapId(MINE_MID); }
    void dispatch(int32_t most);
    void recall(int32_t count);

    const JXMineCsv& mine_;
    MinePopupLayout ui_;
    RequestButton move_{{ui_.dispatch, ui_.recall}};
};

LandMine::LandMine(const LandItemData& mine) : SitePopup(mine), mine_(*mine.mine()), ui_(load<MinePopupLayout>()) {
    set_name("LandMine");
    ui_.ground->set_picture(format_text("land/common/kc_popbg%d.png", {mine_.is_mine_rune() + 1}));
    ui_.title->set_text(site.mCfgData.mTerritoryName);
    show_site_art(*ui_.art, site);
    int32_t place = 0;
    for (const MinerSlot& slot : ui_.slots) {
        slot.button->on_click([this, place = ++place] {
            if (place <= site.miners()) {
                recall(1);
            } else {
                dispatch(1);
            }
        });
        if (place <= mine_.mMinerNum) continue;
        slot.button->set_picture("land/common/kc_pop_box2.png");
        slot.button->set_touch_enabled(false);
        slot.button->set_opacity(0.35f);
        slot.flag->set_visible(false);
    }
    ui_.dispatch->on_click([this] { dispatch(mine_.mMinerNum); });
    ui_.recall->on_click([this] { recall(site.miners()); });
    listen(EVN_MINE_CHANGED, [this] { redraw(); });
    for (const auto* raised : {&EVN_OWN_TITLE, &EVN_VIP_DATA, &EVN_MEM_PRIVILEGE})
        listen(*raised, [this] { redraw(); });
    on_message(*this, [this](const JxDispatchMinerMsgAck&) { catch_up(); });
    get_ctrl_mine().sendMineInitMsg();
    open(Asks::ForDetails);
}

void LandMine::redraw() {
    show_slots();
    for (Button* button : {ui_.dispatch, ui_.recall}) button->set_grey(!is_current());
    const int64_t base = int64_t{mine_.mYield} * site.miners();
    ui_.free->set_text(
        format_game_text(1941, "剩余矿工：%d/%d", {free_miners(), get_ctrl_mine().model().getMinerCnt()}));
    ui_.here->set_text(format_game_text(1942, "派遣矿工:%d/%d", {site.miners(), mine_.mMinerNum}));
    ui_.yield->set_text(format_game_text(1943, "基础产量:%d/天", {base}));
    const auto bonus = [this](MineBonus (*by)(bool)) {
        return mine_.is_mine_rune() ? by(mine_.mMineType == MINE_TYPE_GOLD) : std::nullopt;
    };
    ui_.by_title.show("爵位加成：+%d/天", bonus(bonus_by_title), base);
    ui_.by_vip.show("名望加成：+%d/天", bonus(bonus_by_vip), base);
    ui_.by_membership.show("特权加成：+%d/天", bonus(bonus_by_membership), base);
}

void LandMine::show_slots() {
    int32_t place = 0;
    for (const MinerSlot& slot : ui_.slots)
        slot.flag->set_picture(++place <= site.miners() ? "land/common/kc_pop_icon1_L.png"
                                                        : "land/common/kc_pop_boxj.png");
}

void LandMine::dispatch(int32_t most) {
    const int32_t count = std::min({most, free_miners(), mine_.mMinerNum - site.miners()});
    if (count > 0) return spend(move_, JxDispatchMinerMsg{site.id(), count});
    if (free_miners() == 0) {
        show_tips_pop(1944, "无矿工可派遣");
    } else {
        show_tips_pop(1946, "槽位已满");
    }
}

void LandMine::recall(int32_t count) {
    if (count > 0) return spend(move_, JxDispatchMinerMsg{site.id(), -count});
    show_tips_pop(1945, "暂无可召回矿工");
}

}  // namespace

void show_mine_popup(const LandItemData& mine, Layer layer) {
    if (mine.mine()) show_view(layer, make_node<LandMine>(mine));
}
