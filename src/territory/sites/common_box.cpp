// The small windows of the map: fighting for a site or a mine, and using a hot spring.

#include "app/countdown.h"
#include "base/game_text.h"
#include "base/times.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/rich_text.h"
#include "net/login_inf.h"
#include "tables/territory/offers.h"
#include "tables/territory/prerogative.h"
#include "territory/cities/site_sheet.h"
#include "territory/site_popup.h"
#include "territory/territory_news.h"
#include "territory/windows.h"
#include "territory/yields.h"

namespace {

struct CommonBoxLayout {
    static constexpr auto kLayout = "territory/LandCommonBox";
    SiteView view;
    Label *title, *header, *power, *heading;
    RichText* words;
    Image* buff;
    Button *use, *challenge, *back;
    void bind(Binder& b) {
        b("txt_title", title)("", view)("Label_header", header)("Label_power", power)("Label_buff", heading);
        b("words", words)("Image_buff", buff)("Button_use", use)("Button_challenge", challenge)("btn_close", back);
    }
};

class LandCommonBox : public SitePopup {
public:
    explicit LandCommonBox(const LandItemData& site);

private:
    void redraw() override;
    void show_buff(const JXPrerogativeCsv& buff, int64_t since);
    bool is_spring() const { return site.kind() == LAND_TYPE_SPRING; }

    CommonBoxLayout ui_;
    int64_t buff_end_ = 0;
};

LandCommonBox::LandCommonBox(const LandItemData& shown) : SitePopup(shown), ui_(load<CommonBoxLayout>()) {
    set_name("LandCommonBox");
    ui_.use->on_click([this] {
        JexSendMsgToS(JxReqUnlockLandMsg{get_role_id(), site.id()});
        onClose();
    });
    ui_.challenge->on_click([this] {
        run_site_battle(site.mCfgData, nullptr, {});
        onClose();
    });
    ui_.back->on_click([this] {
        if (is_spring() && buff_end_ <= get_local_time()) ask_for_details(site.id());
        onClose();
    });
    open(Asks::Nothing);
}

void LandCommonBox::redraw() {
    const JXTerritoryCsv& row = site.mCfgData;
    const auto* spring = site.record<TerritorySpringObj>();
    const bool in_use = spring && spring->mState == SPRING_IN_USE;
    const JXPrerogativeCsv* buff = in_use ? get_prerogative_data(spring->mBuffID) : nullptr;
    ui_.title->set_text(row.mTerritoryName);
    ui_.header->set_text(row.mHeaderName + get_game_text(1947, "信息"));
    ui_.view.show(site);
    write_on_paper(*ui_.words, buff ? buff->mPrivilegeDesc : row.mTerritoryDesc);
    stop_countdown(*ui_.power);
    ui_.power->set_visible(row.mRecomLevel > 0 && !is_spring());
    ui_.power->set_text(format_game_text(1211, "推荐战力：%d", {whole_part(row.mRecomLevel)}));
    ui_.challenge->set_visible(!is_spring());
    ui_.use->set_visible(is_spring());
    ui_.use->set_title(in_use ? "使用中" : "使用");
    ui_.use->set_touch_enabled(!in_use);
    ui_.use->set_grey(in_use);
    ui_.buff->set_visible(buff != nullptr);
    ui_.heading->set_visible(buff != nullptr);
    buff_end_ = 0;
    if (buff) show_buff(*buff, spring->mCdTime);
}

void LandCommonBox::show_buff(const JXPrerogativeCsv& buff, int64_t since) {
    ui_.buff->set_picture(buff.getBuffIcon());
    ui_.heading->set_text(get_game_text(1949, "获得buff:"));
    buff_end_ = since + buff.mDuration * int64_t{3600};
    if (buff_end_ < get_local_time()) return;
    ui_.power->set_visible(true);
    count_down(*ui_.power,
               {.end = buff_end_, .words = [](int64_t left) {  // the second that has begun is gone
                    const SplitTime time = split_time_seconds(static_cast<double>(std::max<int64_t>(left - 1, 0)));
                    return format_game_text(1950, "%.2d:%.2d:%.2d后进入休眠", {time.mHour, time.mMini, time.mSec});
                }});
}

struct MineChallengeLayout {
    static constexpr auto kLayout = "territory/LandMineChallenge";
    SiteSheet sheet;
    Button* challenge;
    void bind(Binder& b) { b("", sheet)("Button_challenge", challenge); }
};

class LandMineChallenge : public SitePopup {
public:
    explicit LandMineChallenge(const LandItemData& mine) : SitePopup(mine), ui_(load<MineChallengeLayout>()) {
        ui_.challenge->on_click([this] { fight(); });
        open(Asks::Nothing);
    }
    void onExit() override {
        if (!has_fought()) resume_lord_guide();
    }

private:
    void redraw() override {
        if (site.is_captured() && visible())
            return void(after(0, [this] { onClose(); }));  // another window shows it now
        ui_.sheet.show(site);
        ui_.sheet.tax->set_text(format_game_text(1214, "%d/天", {site.mine() ? site.mine()->mYield : 0}));
        ui_.sheet.tax_icon->set_picture(mine_goods_icon(site.sub_type()));
    }

    MineChallengeLayout ui_;
};

struct SpringSleepLayout {
    static constexpr auto kLayout = "territory/LandSpringSleep";
    Label* time;
    void bind(Binder& b) { b("Label_4", time); }
};

/// Counts down a spring's hour.
class LandSpringSleep : public SitePopup {
public:
    explicit LandSpringSleep(const LandItemData& spring) : SitePopup(spring), ui_(load<SpringSleepLayout>()) {
        open(Asks::Nothing, false);
    }
    void onClose() override {
        if (end() <= get_local_time()) ask_for_details(site.id());
        remove();
    }

private:
    int64_t end() const {
        const auto* spring = site.record<TerritorySpringObj>();
        return spring ? spring->mCdTime + kSpringHour : 0;
    }
    void redraw() override {
        count_down(*ui_.time,
                   {.end = end(), .words = [](int64_t left) { return to_hh_mm_ss(static_cast<double>(left)); }});
    }

    SpringSleepLayout ui_;
};

}  // namespace

void show_common_box(const LandItemData& site) { add_to_main_center(make_node<LandCommonBox>(site)); }
void show_mine_challenge(const LandItemData& mine) { add_to_main_center(make_node<LandMineChallenge>(mine)); }
void show_spring_sleep(const LandItemData& spring) { add_to_main_center(make_node<LandSpringSleep>(spring)); }
