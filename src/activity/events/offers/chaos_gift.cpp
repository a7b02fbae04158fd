#include "activity/events/offers/pages.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/hero_model.h"
#include "activity/kit/news.h"
#include "app/bubble.h"
#include "base/game_text.h"
#include "base/log.h"
#include "common/cells/item_cell.h"
#include "common/cells/skill_icon.h"
#include "common/kit/locks.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/image.h"
#include "hero/skill_note.h"
#include "player/bag_hero.h"
#include "purchase/price.h"
#include "tables/activity/ids.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

namespace {

/// As he will be at the top of a high grade.
std::vector<QvPanelSkl> skills_to_show(const JXUnitDT& unit, int32_t id) {
    constexpr int32_t kShownGrade = 10;
    const HeroGrade* grade = get_grade_of(kShownGrade, unit.get_unit_grade_type());
    QvBagHERO hero(0, id, false);
    hero.init_from_net({.mHeroLv = grade ? grade->mMaxLv : 1, .mColor = kShownGrade});
    return hero.get_panel_show_skills();
}

struct ChaosGiftLayout {
    static constexpr auto kLayout = "events/ActChaosGiftView";
    Label *time, *held;
    Widget* balance;
    ChaosGiftPage page;
    void bind(Binder& b) { b("Label_time", time)("balance", balance)("txt_balance", held)("chaos_page", page); }
};

class ActChaosGiftView : public BaseTip {
public:
    ActChaosGiftView() : ui_(load<ChaosGiftLayout>()) {
        set_name("ActChaosGiftView");
        show_balance(*ui_.balance, *ui_.held);
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_HDYX_ID) updateView();
        });
        updateView();
    }

private:
    void updateView() const {
        const ChaosGift gift = chaos_gift().getActChaosGiftData().value_or(ChaosGift{});
        show_event_time(*ui_.time, ACT_HDYX_ID);
        ui_.page.show(gift.mGiftID, gift.mState != 0, [] { JexSendMsgToS(JexMsgActChaosGiftMsg{}); });
    }

    ChaosGiftLayout ui_;
};

struct ChaosGiftDoor {
    RequestButton opening{{}, TouchLock::Battle};
    bool asked = false;
};

}  // namespace

void ChaosGiftPage::bind(Binder& b) {
    b("offer", offer)("Image_model", stage)("bg", ground)("Image_46", motto)("Image_47", ribbon);
    b("Image_skill", skill_ground)("skill_node1/Image_57", first_skill)("Image_race", race)("Label_53", name)(
        "skill_node{n}", skill_places);
    b("skill_node{n}/skill", skills)("reward", reward)("Button_get", buy);
}

void ChaosGiftPage::show(int32_t gift, bool bought, std::function<void()> ask_again) const {
    const ActCsvChaosGift* row = get_act_chaos_gift(gift);
    if (gift > 0 && !row) log_line("chaos_gift", {{"giftID", gift}}, "lost");
    offer->set_visible(row && row->hero() != 0);
    if (!offer->visible()) return;
    show_hero(row->hero(), row->mIcon);
    show_first_reward(*reward, row->mReward);
    const Purchase hero{.product = gift};
    show_price(*buy, hero);
    if (bought) buy->set_title(get_game_text(2090, "已购买"));
    buy->on_click([hero, ask_again = std::move(ask_again)] {
        RunWaitLock({.seconds = 0.2, .late = ask_again, .dimmed = false});  // a purchase's own wait takes its place
        lock_global_touch(TouchLock::Moment, 0.25);
        buy_mall_gift(hero);
    });
    const auto close_when_over = [button = buy, hero, bought](double) {
        const bool on_sale = !bought && hero.is_as_shown();
        button->set_grey(!on_sale);
        button->set_touch_enabled(on_sale);
    };
    close_when_over(0);
    buy->every(1, close_when_over, "offer");
}

void ChaosGiftPage::show_hero(int32_t unit, int32_t art) const {
    const std::string set = "activity/hdzs/hdyx_" + std::to_string(art);
    ground->set_picture(set + "_bg.png");
    motto->set_picture(set + "_font.png");
    ribbon->set_picture(set + "_img2.png");
    skill_ground->set_picture(set + "_jnbg.png");
    first_skill->set_picture(set + "_jn1.png");
    first_skill->set_visible(true);
    add_base_tip3(race, get_race_name_with_id(URACE_6));
    onHeroAnimation(*stage, unit);
    const JXUnitDT* row = get_unit_data(unit);
    if (!row) return;
    name->set_text(row->get_unit_title());
    const std::vector<QvPanelSkl> known = skills_to_show(*row, unit);
    for (size_t place = 0; place < skills.size(); ++place) {
        skill_places[place]->set_visible(place < known.size());
        if (place >= known.size()) continue;
        skills[place]->updateView(SKI_SHOW5, known[place]);
        skill_places[place]->on_click([skill = known[place], unit] { openSkillNote(skill, unit); });
    }
}

/// The first time he sees it, it is fresh; later it shows at once what is known.
void createChaosGiftView() {
    auto& [opening, asked] = session().get<ChaosGiftDoor>();
    if (std::exchange(asked, true)) return void(open_one<ActChaosGiftView>());
    opening.send(JexMsgActChaosGiftMsg{}, [](const JexMsgActChaosGiftMsgAck& gift) {
        if (gift.mRet == 0) open_one<ActChaosGiftView>();
    });
}
