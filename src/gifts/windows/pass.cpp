// The activity pass: a level below the other on a bar of points, each with a free reward and a paid one.

#include <algorithm>
#include <cmath>

#include "base/game_text.h"
#include "base/level_text.h"
#include "base/times.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/cells/things_panel.h"
#include "common/hub/hub.h"
#include "common/kit/fill_list.h"
#include "common/kit/names.h"
#include "common/kit/row_table.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "gifts/parts/frame.h"
#include "gifts/pass_card.h"
#include "gifts/windows.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/popups.h"
#include "protocol/mall.h"
#include "protocol/pass_card.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"
#include "tables/item.h"
#include "tables/tasks/ids.h"

namespace {

constexpr int32_t HYML_ITEM_ID = 100010;
constexpr int32_t kFeastEvery = 5;  // levels

std::string season_numeral(int32_t season) {
    constexpr const char* kNumerals[] = {"Ⅰ", "Ⅱ", "Ⅲ", "Ⅳ", "Ⅴ"};
    return season >= 1 && season <= std::ssize(kNumerals) ? kNumerals[season - 1] : "";
}

void offer_advanced_pass() { createHymlBuyView(getPassCardData()->mCardLevel, getPassCardData()->mActLevel); }

/// Half of the way between two levels. It fills from the top.
struct PassBarHalf {
    Widget *ground, *fill;
    void bind(Binder& b) { b.self(ground)("bar", fill); }
    void show(bool exists, float part) const {
        ground->set_visible(exists);
        fill->set_visible(part > 0);
        fill->set_size({fill->size().w, ground->size().h * part});
    }
};

struct PassLevelRow {
    static constexpr auto kTemplate = "item";
    RewardRow *free, *paid;
    ClaimButton* claim;
    Button* buy_level;
    Image* node;
    Label *number, *points;
    Widget *chest, *light;
    PassBarHalf above, below;
    void bind(Binder& b) {
        b("icon1", free)("icon2", paid)("Button_198", claim)("Button_198_0", buy_level)("light", light);
        b("Image_102", node)("Label_lv", number)("Label_point", points)("box_0", chest);
        b("bar_bg_1", above)("bar_bg_2", below);
    }

    void show_rewards(const MallCsvPassCard& row, PassClaim state, bool advanced) const {
        free->set_state(state >= PassClaim::Paid ? NS_GOT : NS_NORMAL);
        free->show(row.mReward1);
        paid->set_state(state == PassClaim::Done ? NS_GOT : NS_NORMAL);
        paid->show(row.mReward2);
        if (state == PassClaim::Locked || (!advanced && state != PassClaim::Done)) show_small_locks(*paid);
    }

    void show_claim(int32_t level, PassClaim state) const {
        const bool rest = state == PassClaim::Paid || state == PassClaim::Unbought;
        const Claim look = state == PassClaim::Locked     ? Claim::NotYet
                           : state == PassClaim::Done     ? Claim::Taken
                           : state == PassClaim::Unbought ? Claim::Go
                                                          : Claim::Ready;
        claim->show(look, rest ? get_game_text(2134, "继续领取") : get_game_text(1902, "领取"));
        claim->claims_by(JexMsgPassCardGetRewMsg{level});
        claim->on_go(offer_advanced_pass);
        light->set_visible(look == Claim::Ready);
    }

    void show_way(const PassSeason& pass, int32_t level) const {
        const std::vector<ItemCount>& for_advert = pass.row(level).mReward3;
        const bool advert = !for_advert.empty(), reached = pass.mPoint >= pass.getPointByLv(level);
        above.show(level > 1, std::clamp(2 * pass.way_from(level - 1) - 1, 0.f, 1.f));
        below.show(level < std::ssize(pass.rows()), std::min(2 * pass.way_from(level), 1.f));
        node->set_picture(advert    ? "libao/txz/txz_videoBtn.png"
                          : reached ? "libao/txz/txz_jdt_icon2.png"
                                    : "libao/txz/txz_jdt_icon1.png");
        node->on_click([] { show_pop_tips("广告跳转"); });
        node->set_touch_enabled(advert);
        number->set_visible(!advert);
        number->set_text(std::to_string(level));
        points->set_text(advert ? "观看有奖励" : std::to_string(pass.getPointByLv(level)));
        chest->set_visible(advert);
        std::vector<ItemDT> things;
        for (const auto& [item, count] : for_advert) things.push_back({item, count});
        chest->on_click([things, chest = chest] { show_things_beside(*chest, things); });
    }
};

struct PassLayout {
    static constexpr auto kLayout = "gifts/ActMiLingUI";
    GiftFrame frame;
    Label *season, *points, *next_level;
    Image* point_icon;
    Button *buy, *tasks, *rules, *all_rewards;
    Widget *list, *preview;
    RewardRow *next_free, *next_paid;
    void bind(Binder& b) {
        b("frame", frame)("Label_stage", season)("Image_icon", point_icon)("Label_num", points)("Button_buy", buy);
        b("Button_task", tasks)("Button_tip", rules)("BtnView", all_rewards)("ListView", list).row<PassLevelRow>();
        b("Image_bot", preview)("Image_bot/Label_lv", next_level);
        b("Image_bot/icon2", next_free)("Image_bot/icon1", next_paid);
    }
};

class HuoyueMilingView : public QVBaseUI {
public:
    HuoyueMilingView() : ui_(load<PassLayout>()) {
        ui_.frame.dress({"libao/head_pass.png", "royal", get_game_text(2290, "活跃战令"), ""});
        ui_.point_icon->set_picture(getItemIconByCfgID(HYML_ITEM_ID));
        ui_.buy->on_click(offer_advanced_pass);
        ui_.rules->on_click([] { openRuleDescView(G_MLLB_SYS_ID); });
        ui_.all_rewards->on_click([this] { create_miling_view(card_lv); });
        ui_.tasks->on_click([this] {
            onClose();
            get_main_ctrl().onGoToMoudle(SID_TASK_ID);
        });
        levels_.on_scroll([this](auto) { preview_feast_in_sight(); });
        listen(EVN_PASS_CARD, [this] { updateView(); });
        every(1, [this](double) {
            if (!on_sale_ && are_levels_on_sale()) updateView();
        });
        sendPassCardDataMsg();
    }

    void onClose() override {
        remove();
        events().raise(EVN_CITY_MENU);
    }

private:
    static bool are_levels_on_sale() {
        const int64_t left = getPassCardData() ? getPassCardData()->end - get_local_time() : 0;
        return left > 0 && left <= kNextPassLevelTime;
    }

    void updateView() {
        const PassSeason& pass = *getPassCardData();
        on_sale_ = are_levels_on_sale();
        ui_.season->set_text(season_numeral(pass.mCardLevel));
        ui_.points->set_text(std::to_string(pass.mPoint));
        ui_.buy->set_visible(!pass.advanced && pass.product() > 0);
        ui_.frame.count_to_end(pass.end);
        const bool fresh = std::exchange(card_lv, pass.mCardLevel) != pass.mCardLevel;
        levels_.updateView(static_cast<int>(pass.rows().size()));
        if (!fresh) return;
        const int32_t first = std::max(pass.first_to_claim().value_or(1) - 1, 1);
        levels_.set_offset({0, std::min(static_cast<float>(first - 1) * row_height(), levels_.most_offset().y)});
        show_idx = 0;
        updateNextItemData((first + kFeastEvery - 1) / kFeastEvery * kFeastEvery);
    }

    float row_height() const { return levels_.inner().size().h / static_cast<float>(std::max(levels_.rows(), 1)); }

    void preview_feast_in_sight() {
        if (levels_.rows() == 0) return;  // touched before the season's levels are there
        const float below = (levels_.most_offset().y - levels_.offset().y) / row_height();
        const int32_t feasts = std::max(static_cast<int32_t>(std::ceil(below / kFeastEvery)) - 1, 0);
        updateNextItemData(std::max(levels_.rows() - feasts * kFeastEvery, kFeastEvery));
    }

    void updateNextItemData(int32_t level) {
        if (std::exchange(show_idx, level) == level || level > levels_.rows()) return;
        const MallCsvPassCard& row = getPassCardData()->row(level);
        ui_.preview->set_visible(true);
        ui_.next_level->set_text(std::to_string(level));
        ui_.next_free->show(row.mReward1);
        ui_.next_paid->show(row.mReward2);
    }

    void show_level(const PassLevelRow& row, int32_t level) {
        const PassSeason& pass = *getPassCardData();
        const PassClaim state = pass.getGetBtnState(level);
        const int32_t price = pass.row(level).price();
        const bool sold = on_sale_ && level == pass.mActLevel + 1 && price > 0;
        row.show_rewards(pass.row(level), state, pass.advanced);
        row.show_claim(level, state);
        row.show_way(pass, level);
        row.claim->set_visible(!sold);
        row.buy_level->set_visible(sold);
        row.buy_level->set_title(format_text("%d钻购买", {price}));
        row.buy_level->on_click([=, this] { onClickBuyMLBtn(level, price); });
    }

    void onClickBuyMLBtn(int32_t level, int32_t price) {
        if (get_battle_bag().get_my_gems() >= price) return void(buying_.send(JexMsgPassCardPointBuyMsg{level}));
        popups().openTipBox(
            {.text = "钻石不足,是否前往钻石商店购买?", .buttons = {{.on_click = createZuanShiGiftView}, {}}});
    }

    PassLayout ui_;
    TableView& levels_ = add_row_table<PassLevelRow>(
        *ui_.list, [this](PassLevelRow& row, int place) { show_level(row, place + 1); }, 0);
    int32_t card_lv = 0;   // the season that is listed
    int32_t show_idx = 0;  // the level of the preview
    bool on_sale_ = false;
    RequestButton buying_{{}};
};

struct PassOfferLayout {
    static constexpr auto kLayout = "gifts/ActMiLingBuyUI";
    GiftFrame frame;
    RewardRow *later, *at_once;
    Button* buy;
    void bind(Binder& b) { b("frame", frame)("ListView_1", later)("ListView_2", at_once)("Button_buy", buy); }
};

class HuoyueMilingBuyView : public BaseTip {
public:
    HuoyueMilingBuyView(int32_t card_lv, int32_t point_lv) {
        const auto ui = load<PassOfferLayout>();
        const PassRows& rows = get_passCard_data(card_lv);
        const int32_t product = rows.empty() ? 0 : rows.front()->mID;
        const PaidTrack track = sum_paid_track(rows, point_lv);
        ui.frame.dress({"libao/top_pass.png", "royal", "高级战令", "每一级，再多拿一份"});
        ui.frame.show_balance();
        ui.later->show(track.later);
        ui.at_once->show(track.at_once);
        const Purchase offer{.product = product};
        show_price(*ui.buy, offer);
        ui.buy->on_click([offer] { buy_mall_gift(offer); });
        close_with_offer(*this, offer);
        on_message(*this, [this, product](const JexMsgMallBuyMsgAck& paid) {
            if (paid.mGiftId == product) onClose();
        });
    }
};

struct PassSeasonRow {
    static constexpr auto kTemplate = "level";
    Label* level;
    RewardRow *free, *paid;
    void bind(Binder& b) { b("Label_lv", level)("free", free)("paid", paid); }

    void show(const MallCsvPassCard& row) const {
        std::vector<ItemCount> without_money = row.mReward1;
        without_money.insert(without_money.end(), row.mReward3.begin(), row.mReward3.end());
        level->set_text(level_text(row.mPointLv));
        free->show(without_money);
        paid->show(row.mReward2);
    }
};

struct PassSeasonsLayout {
    static constexpr auto kLayout = "gifts/PassSeasons";
    GiftFrame frame;
    TabBar* seasons;
    List* list;
    void bind(Binder& b) { b("frame", frame)("seasons", seasons)("ListView_1", list).row<PassSeasonRow>(); }
};

class PassSeasonsView : public BaseTip {
public:
    explicit PassSeasonsView(int32_t card_lv) : ui_(load<PassSeasonsLayout>()) {
        ui_.frame.dress({"libao/top_pass.png", "royal", "奖励一览", "越往后的赛季，奖励越丰厚"});
        std::vector<TabBar::Tab> tabs;
        for (int32_t season = 1; !get_passCard_data(season).empty(); ++season)
            tabs.push_back({season, season_numeral(season)});
        ui_.seasons->set_tabs(tabs, std::max(card_lv, 1), [this](int season) { show_season(season); });
        show_season(std::max(card_lv, 1));
    }

private:
    void show_season(int32_t season) {
        ui_.list->clear();
        ui_.list->jump_to_start();
        fill_list(*ui_.list, get_passCard_data(season).size(), [this, season](size_t place) {
            row_at<PassSeasonRow>(*ui_.list, place).show(*get_passCard_data(season)[place]);
        });
    }

    PassSeasonsLayout ui_;
};

}  // namespace

void createHuoyueMilingView() { open_one<HuoyueMilingView>(); }
void createHymlBuyView(int32_t card_lv, int32_t point_lv) { open_one<HuoyueMilingBuyView>(card_lv, point_lv); }
void create_miling_view(int32_t card_lv) { open_one<PassSeasonsView>(card_lv); }
