#include "tavern/draw.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "app/root_node.h"
#include "base/game_text.h"
#include "base/random.h"
#include "common/guide/guide.h"
#include "common/hub/hub.h"
#include "common/kit/after_show.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/message_box.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/small_activities.h"
#include "tables/game_text.h"
#include "tables/gifts/ids.h"
#include "tavern/result/result.h"
#include "tavern/rules.h"
#include "tavern/state.h"

namespace {

using HeroIds = std::set<int64_t>;

struct Draws {
    Weak<PubResult> result;
    std::optional<HeroIds> held;  // who was there when the draw went out that still waits for its answer
};
Draws& draws() { return session().get<Draws>(); }

HeroIds held_heroes() {
    const auto ids = get_battle_bag().mHeros | std::views::keys;
    return {ids.begin(), ids.end()};
}

void show_dec_items() {
    if (auto items = pub_model().take_dec_items(); !items.empty()) show_reward_window(std::move(items));
}

void removePubResult() {
    if (PubResult* open = draws().result.get()) open->remove();
    show_dec_items();
}

void hidePubResult() {
    if (!draws().result) return;
    if (get_guide_instance().is_guide_step(GUIDE_STEP085) && !get_battle_bag().has_hero_of(GUIDE89_HERO_ID)) {
        events().raise(EVN_GETS_EVN);
    }
    removePubResult();
}

void openPubResult(const JexMsgRecruitBack& reply, std::vector<HeroDT> heroes) {
    if (!draws().result) draws().result = show_view(Layer::Main, make_tavern_result(hidePubResult));
    if (PubResult* result = draws().result.get())
        result->updateView(reply.mPubId, reply.mRecruitNum, std::move(heroes));
}

void showGemsTips() {
    const auto buy = [] {
        hidePubResult();
        get_main_ctrl().onGoToMoudle(SID_MAll_ZS);
    };
    openFuncBox({.text = "钻石不足, 是否前往充值", .buttons = {{.on_click = buy}, {}}}, {});
}

std::optional<std::string> why_no_price(const PubDraw& draw) {
    if (draw.pubId == PUB_HIGH || draw.pubId == PUB_WISH || draw.pubId == PUB_CHERI) return std::nullopt;  // diamonds
    return draw.for_energy ? get_game_text(33000025, "所需能量值不足") : get_game_text(2141, "招募道具不足！");
}

HeroDT drawn_hero(const RecruitHero& hero) {
    return {.mCfgID = hero.mHeroId, .mHeroLv = hero.mHeroLv, .mColor = hero.mColor};
}

void show_cards(const JexMsgRecruitBack& reply) {
    std::vector<HeroDT> heroes;
    std::ranges::transform(reply.mHeroData, std::back_inserter(heroes), drawn_hero);
    if (reply.mPubId == PUB_CHERI) {  // or the hero who was wished for would always lie in the same place
        for (size_t i = 0; i < std::min<size_t>(5, heroes.size()); ++i) {
            std::swap(heroes[i], heroes[static_cast<size_t>(LCRandAB(0, std::ssize(heroes) - 1))]);
        }
    }
    pub_model().setDecItemData(reply.mDecItemList);
    if (heroes.empty()) {
        show_dec_items();
    } else {
        openPubResult(reply, std::move(heroes));
    }
}

const auto& show_of(const JexMsgRecruitBack& reply) {
    if (reply.mPubId == PUB_WISH) return PLAY_WISH;
    return reply.mPowerTag == 1 ? PLAY_ENERGY_CALL : PLAY_CALL;
}

void show_rewards(const JexMsgRecruitBack& reply) {
    std::vector<Reward> rewards;
    for (const RecruitHero& hero : reply.mHeroData) rewards.push_back({drawn_hero(hero)});
    for (const auto& [item, count] : reply.mDecItemList) rewards.push_back({ItemDT{item, count}});
    std::ranges::reverse(rewards);
    for (const auto& [item, count] : reply.mItemData) rewards.push_back({ItemDT{item, count}});

    DrawnRewards drawn(std::move(rewards));
    show_of(reply).ask(drawn);
    drawn.show_unless_held();
}

}  // namespace

std::optional<std::string> why_no_draw(const PubDraw& draw, bool can_pay) {
    const bool for_somebody = draw.pubId == PUB_CHERI || draw.pubId == PUB_WISH;
    if (!checkIsOpen(draw.pubId)) return "未达到开启条件";
    if (!can_pay) return why_no_price(draw);
    if (for_somebody && pub_model().getPubSelHero(draw.pubId) <= 0) return get_game_text(33000013, "没有选择心愿英雄");
    if (draw.pubId == PUB_CHERI && pub_model().hope().num <= 0)
        return get_game_text(33000026, "不可招募,自选英雄可获得次数为0,重置后可继续招募");
    if (!get_battle_bag().getCanAddHeroBag(1)) return get_txt_of(TXT_111701);
    return std::nullopt;
}

void onPubRecurit(const PubDraw& draw, bool can_pay, RequestButton& buttons) {
    if (buttons.waits() || draw.num < 1) return;
    if (const auto why_not = why_no_draw(draw, can_pay)) {
        show_pop_tips(*why_not);
    } else if (!can_pay) {
        showGemsTips();
    } else {
        const JexMsgRecruit request{get_role_id(), draw.pubId, std::min(draw.num, RECRUIT_TEN), draw.for_energy};
        if (buttons.send(request)) draws().held = held_heroes();
    }
}

std::function<void()> DrawnRewards::hold_for(Node& show) {
    if (rewards_.empty()) return [] {};
    return tell_after(show, [rewards = std::exchange(rewards_, {})] { show_reward_window(rewards); });
}

void DrawnRewards::show_unless_held() {
    if (!rewards_.empty()) show_reward_window(std::exchange(rewards_, {}));
}

void show_who_came_unseen() {
    const JexPacketMgr& packets = get_packet_mgr();
    constexpr int kDraw = JexMsgRecruit::kId;
    if (packets.is_under_way(kDraw) || packets.is_in_doubt(kDraw)) return;  // another request was, and isn't any more
    const auto held = std::exchange(draws().held, {});
    if (!held) return;
    std::vector<Reward> came;
    for (const auto& [id, hero] : get_battle_bag().mHeros) {
        if (!held->contains(id)) came.push_back({hero.shown()});
    }
    if (!came.empty()) show_reward_window(std::move(came));
}

void take_draw_result(const JexMsgRecruitBack& reply) {
    draws().held.reset();
    if (reply.mRet != 0) {
        show_tips_pop(2140, "招募失败");
        return;
    }
    pub_model().take_draw(reply);
    if (checkIsCommonPub(reply.mPubId)) {
        show_cards(reply);
    } else {
        show_rewards(reply);
    }
    JexSendMsgToS(CSRnkUseGET{});
}
