#include <algorithm>

#include "app/arc.h"
#include "app/on_message.h"
#include "app/root_node.h"
#include "app/skeleton_node.h"
#include "app/sounds.h"
#include "base/level_text.h"
#include "base/numbers.h"
#include "base/random.h"
#include "common/cells/hero_cell.h"
#include "common/cells/power_num.h"
#include "common/cells/upgrade_panel.h"
#include "common/kit/delay_push.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/error_text.h"
#include "temple/pages.h"
#include "temple/pages/rises.h"
#include "temple/rules.h"

namespace {

constexpr int32_t kStatueSound = 2041002;

struct GiverCell {
    static constexpr auto kTemplate = "Itm";
    HeroNode* hero;
    Image* icon;
    Label* points;
    void bind(Binder& b) { b("Hero", hero)("Icn", icon)("has", points); }
};

struct PickLayout {
    struct Sum {
        Widget* all;
        Image* icon;
        Label* points;
        void bind(Binder& b) { b("", all)("Icn", icon)("sum", points); }
    };
    static constexpr auto kLayout = "temple/ShenXTips";
    std::array<Sum, kStatues.size()> sums;
    List* list;
    Widget *all, *pick;
    void bind(Binder& b) {
        for (size_t i = 0; i < sums.size(); ++i) b("all" + std::to_string(i + 1), sums[i]);
        b("anywhere", all)("Pick", pick)("lst", list).row<GiverCell>();
    }
};

/// Who has given crystals by growing. Any touch collects them.
class TipsShenX : public BaseTip {
public:
    using Flight = std::function<void(int32_t statue, int32_t crystals)>;

    explicit TipsShenX(Flight fly) : BaseTip(Lock::Yes), fly_(std::move(fly)) {
        const auto ui = load<PickLayout>();
        std::vector<std::pair<int32_t, StatueGift>> givers;
        for (size_t i = 0; i < kStatues.size(); ++i) {
            const StatueRecord& statue = get_shenx_data(kStatues[i]);
            ui.sums[i].all->set_visible(statue.mPntGets > 0);
            if (statue.mPntGets <= 0) continue;
            ui.sums[i].icon->set_picture(get_shenx_icon(kStatues[i]));
            ui.sums[i].points->set_text(std::to_string(statue.mPntGets));
            mflys.emplace_back(kStatues[i], statue.mPntGets);
            for (auto gift = statue.mShows.rbegin(); gift != statue.mShows.rend(); ++gift)
                givers.emplace_back(kStatues[i], *gift);
        }
        for (Widget* touched : {ui.all, ui.pick}) touched->on_click([this] { collect(); });
        start_delay_push(*ui.list, 0.1, [list = ui.list, givers](int) {
            const auto next = static_cast<size_t>(list->count());
            if (next < givers.size()) add_giver(*list, givers[next].first, givers[next].second);
            return next + 1 < givers.size();
        });
    }

private:
    static void add_giver(List& list, int32_t statue, const StatueGift& gift) {
        const GiverCell& cell = list.add_row<GiverCell>();
        cell.hero->updateView({.mCfgID = gift.mCfgID, .mHeroLv = gift.mHeroLv, .mColor = gift.mColor});
        cell.hero->isCanClick(true);
        cell.icon->set_picture(get_shenx_icon(statue));
        cell.points->set_text(std::to_string(gift.mPoint));
    }

    void collect() {
        JexSendMsgToS(CSShxPick{});
        remove();
        for (const auto& [statue, crystals] : mflys) fly_(statue, crystals);
    }

    Flight fly_;
    std::vector<std::pair<int32_t, int32_t>> mflys;
};

struct StatuesLayout {
    struct Statue {
        Widget *all, *chosen, *red;
        Label* level;
        void bind(Binder& b) { b("", all)("Sel", chosen)("redNd", red)("CurLv", level); }
    };
    static constexpr auto kLayout = "temple/ShenXMain";
    std::array<Statue, kStatues.size()> statues;
    std::array<Widget*, 5> lights;
    Widget *drop, *drop_red, *step, *step_red;
    Label* title;
    RiseLines rises;
    void bind(Binder& b) {
        for (size_t i = 0; i < statues.size(); ++i) b("Item" + std::to_string(kStatues[i]), statues[i]);
        for (size_t i = 0; i < lights.size(); ++i) b("power" + std::to_string(i + 4), lights[i]);
        b("drop", drop)("drop/redNd", drop_red)("step", step)("step_red", step_red)("TitleX", title)("rises", rises);
    }
};

/// Four statues, each of which strengthens all units of a kind.
class MainShenX : public BaseNode {
public:
    MainShenX();

private:
    void update();
    void show_chosen();
    void celebrate(const StatueChange& change);
    void offer_crystals();
    void start_fly_shenx(int32_t statue, int32_t crystals);
    void run_lights();
    Vec2 middle_of(const Node& node) const { return from_world(node.to_world({node.size().w / 2, node.size().h / 2})); }
    const Node& place_of(int32_t statue) const { return *ui_.statues.at(static_cast<size_t>(statue - SHENX_HERO)).all; }

    StatuesLayout ui_;
    UpgradePanel& step_ = add_upgrade_panel(*ui_.step);
    int32_t chosen_ = SHENX_HERO;
    size_t light_ = 0;
};

MainShenX::MainShenX() : ui_(load<StatuesLayout>()) {
    for (size_t i = 0; i < kStatues.size(); ++i) {
        ui_.statues[i].all->on_click([this, i] {
            chosen_ = kStatues[i];
            update();
        });
    }
    ui_.drop->on_click([this] { offer_crystals(); });
    listen(MAIN_SHENX_UPDATE, [this](const StatueChange& change) {
        celebrate(change);
        update();
    });
    listen(BAG_UPDATE, [this] { update(); });
    on_message(*this, [this](const SCShxREQ&) { update(); });
    on_message(*this, [this](const SCShxPick&) { update(); });
    on_message(*this, [](const SCShxLvUP& raised) {
        const auto why = error_text(raised.kId, raised.mCodes);
        if (raised.mCodes == 0) return;
        show_pop_tips(why.value_or(get_game_text(1199, "升级失败")));
        JexSendMsgToS(CSShxREQ{});  // another device may have been first
    });
    every(0.6, [this](double) { run_lights(); });
    after(0, [this] { offer_crystals(); });  // above the window, which may still be on its way
    update();
}

void MainShenX::update() {
    for (size_t i = 0; i < kStatues.size(); ++i) {
        ui_.statues[i].chosen->set_visible(kStatues[i] == chosen_);
        ui_.statues[i].red->set_visible(can_level_up(kStatues[i]));
        ui_.statues[i].level->set_text(level_text(get_shenx_data(kStatues[i]).mLvShenX));
    }
    ui_.drop_red->set_visible(can_show_shenx_pick());
    ui_.step_red->set_visible(can_level_up(chosen_));
    show_chosen();
}

void MainShenX::show_chosen() {
    const int32_t level = get_shenx_data(chosen_).mLvShenX;
    const std::string whom(get_shenx_for(chosen_));
    ui_.title->set_text(format_text("全体%s属性加成", {whom}));
    step_.show({.step = statue_step(chosen_, level),
                .action = "升级",
                .send = [statue = chosen_](RequestButton& button) { button.send(CSShxLvUP{statue}); },
                .top_words = whom + "神像已满级",
                .short_words = "材料不足，无法对 " + whom + "神像 升级",
                .top_action = "已满级"});

    const ShenXLvUpCsv* now = get_shenx_cfg(chosen_, level);
    const ShenXLvUpCsv* next = now ? get_shenx_cfg(chosen_, level + 1) : nullptr;
    if (!now) return ui_.rises.show({});
    ui_.rises.show(
        next ? attr_rises((level == 0 ? next : now)->mAtrsAry, &now->mAtrsAry, &next->mAtrsAry, RiseMatch::ByProperty)
             : attr_values(now->mAtrsAry));
}

void MainShenX::celebrate(const StatueChange& change) {
    if (std::ranges::count(kStatues, change.mShxType) == 0) return;
    play_sfx_audio(kStatueSound);
    QvAtlND& light = add(create_skeleton_node(true, "atlres/uiskle/ZH_shengji"), 200);
    light.set_position(middle_of(place_of(change.mShxType)));
    light.set_scale(0.6f);  // the outer statues stand close to the edge
    light.setAnimation(0, "animation", false);
    if (change.mNewLv <= change.mPreLv) return;

    std::string tip = "神像等级： +" + std::to_string(int64_t{change.mNewLv} - change.mPreLv);
    const ShenXLvUpCsv *before = get_shenx_cfg(change.mShxType, change.mPreLv),
                       *now = get_shenx_cfg(change.mShxType, change.mNewLv);
    if (before && now) {
        for (const JXAttrExe& old : before->mAtrsAry.list) {
            const JXAttrExe* risen = now->mAtrsAry.find(old.mPropID);
            tip += "\n" + old.get_prop_name() + "： +" +
                   get_num_show_by_type((risen ? risen->mAttVal : 0) - old.mAttVal, NUM_SHOW_TYPE9);
        }
    }
    show_tips_no_bg(tip, 1200);
    if (!before || !now) return showBatAni(0, 0);
    showBatAni(now->mPwrShen, now->mPwrShen - before->mPwrShen);
}

void MainShenX::offer_crystals() {
    if (!can_show_shenx_pick()) return;
    show_view(Layer::Main, make_node<TipsShenX>([page = Weak(this)](int32_t statue, int32_t crystals) {
                  if (page) page->update(), page->start_fly_shenx(statue, crystals);
              }));
}

void MainShenX::start_fly_shenx(int32_t statue, int32_t crystals) {
    const int64_t most = std::min<int64_t>(10 + (int64_t{crystals} + 49) / 50, 60);
    const Vec2 start = middle_of(*ui_.drop), end = middle_of(place_of(statue));
    for (int64_t left = LCRandAB(most / 2 + 5, most); left > 0; --left) {
        const Vec2 bend = start + Vec2{static_cast<float>(LCRandAB(-300, 300)), static_cast<float>(LCRandAB(0, 600))};
        Image& crystal = add(make_node<Image>(get_shenx_icon(statue)), 300);
        crystal.set_anchor({0.5, 0.5});
        crystal.set_scale(0.45f);
        crystal.set_position(start);
        crystal.run(sequence({arc_to(static_cast<double>(LCRandAB(50, 120)) / 100, start, bend, end), remove_self()}));
    }
}

/// They come on one by one, rest for a beat, and go off in the same way.
void MainShenX::run_lights() {
    if (!visible()) return;
    if (light_ < ui_.lights.size()) ui_.lights[light_]->set_visible(!ui_.lights[light_]->visible());
    light_ = (light_ + 1) % (ui_.lights.size() + 1);
}

}  // namespace

Owned<Node> create_shenx_view() { return make_node<MainShenX>(); }
