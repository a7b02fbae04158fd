#include "hero/altar/requests.h"

#include <map>
#include <set>

#include "app/view.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/reward_window.h"
#include "hero/altar/popups.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/popups.h"

namespace {

/// Whose change of which kind.
using Change = std::pair<int64_t, HERO_UPDATE_TYPE>;

/// What was asked and will be wanted when its answer comes.
struct AltarPending {
    HeroIds batch;                 // not answered yet, in the order of sending
    bool batch_ends = false;       // its last answer is here
    std::vector<Reward> promoted;  // of that batch
    std::vector<Reward> reset;     // the hero who is shown among what he gives back
    std::optional<HeroDT> before_link;
    // The server tells of a change apart from its answer. Whichever comes first waits for the other.
    std::set<Change> changed;
    std::map<Change, JexMsgHeroOPTBack> answered;
};

AltarPending& pending() { return session().get<AltarPending>(); }

JexMsgHeroSendOPT hero_request(int64_t hero, HERO_UPDATE_TYPE type, JexMsgHeroSendOPT::Body body, bool last = true) {
    return {get_role_id(), hero, type, std::move(body), last};
}

void end_batch() {
    pending().batch.clear();
    if (auto risen = std::exchange(pending().promoted, {}); !risen.empty()) show_reward_window(std::move(risen));
}

Reward as_reward(const QvBagHERO& hero) {
    HeroDT shown = hero.shown();
    shown.mCount = 1;
    return {shown};
}

void was_promoted(const JexMsgHeroOPTBack& reply) {
    const QvBagHERO* risen = reply.mRet == 0 ? get_battle_bag().get_bag_hero(reply.mLogicId) : nullptr;
    if (reply.mRet == 0) {
        close_altar_question();
    } else {
        show_tips_pop(3045, "升品失败");
    }
    removeAKeyUpView();
    const bool in_batch = std::erase(pending().batch, reply.mLogicId) > 0;
    if (risen && in_batch) pending().promoted.push_back(as_reward(*risen));
    if (risen && !in_batch) createHeroUpTip(*risen);
    pending().batch_ends |= reply.isEnd == 1;
    if (in_batch && (pending().batch.empty() || (pending().batch_ends && pending().answered.empty()))) end_batch();
}

void was_linked(const QvBagHERO& hero) {
    close_altar_question();
    createHeroUpTip(std::exchange(pending().before_link, {}).value_or(hero.shown()), hero);
}

void key_was_turned(const QvBagHERO& hero) {
    if (hero.mSoulConnKey > 0) {
        show_tips_pop(91000018, "秘钥绑定成功");
    } else {
        show_tips_pop(91000019, "秘钥解绑成功");
    }
    close_altar_question();
}

/// True for an answer to a change that the store hasn't heard of yet.
bool is_early(const JexMsgHeroOPTBack& reply) {
    const bool shows_change =
        reply.mOptType == HERO_PRO_QAUP || reply.mOptType == HERO_PRO_SOULCONN || reply.mOptType == HERO_PRO_SOULKEY;
    return reply.mRet == 0 && shows_change && pending().changed.erase({reply.mLogicId, reply.mOptType}) == 0;
}

void on_msg_cb_434(const JexMsgHeroOPTBack& reply) {
    if (reply.mOptType == HERO_PRO_QAUP) return was_promoted(reply);
    if (reply.mOptType == HERO_OPT_RESET) pending().reset.clear();
    if (reply.mRet != 0) return;
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(reply.mLogicId);
    if (reply.mOptType == HERO_OPT_RESET) show_tips_pop(3043, "重置成功");
    if (reply.mOptType == HERO_OPT_DECOM) show_tips_pop(3044, "分解成功");
    if (reply.mOptType == HERO_PRO_SOULCONN && hero) was_linked(*hero);
    if (reply.mOptType == HERO_PRO_SOULKEY && hero) key_was_turned(*hero);
}

void take_early_answer(const Change& change) {
    if (const auto answer = pending().answered.extract(change)) on_msg_cb_434(answer.mapped());
}

}  // namespace

void sendUpMsg(RequestButton& buttons, const Promotion& promotion) { send_promotions(buttons, {promotion}); }

void send_promotions(RequestButton& buttons, const std::vector<Promotion>& promotions) {
    if (promotions.empty() || !buttons.begin(JexMsgHeroSendOPT::kId)) return;
    pending().batch.clear();
    pending().batch_ends = false;
    pending().promoted.clear();
    pending().changed.clear();
    for (const Promotion& one : promotions) {
        if (promotions.size() > 1) pending().batch.push_back(one.hero);
        const QAUpData material{one.of(AConfig::SAME_TYPE), one.of(AConfig::SAME_RACE), one.of(AConfig::ANY_COLOR)};
        JexSendMsgToS(hero_request(one.hero, HERO_PRO_QAUP, material, &one == &promotions.back()));
    }
}

void sendResetMsg(RequestButton& buttons, int64_t hero) {
    const QvBagHERO* held = get_battle_bag().get_bag_hero(hero);
    if (!held || !buttons.send(hero_request(hero, HERO_OPT_RESET, HeroResetOpt{hero}))) return;
    const HeroDT shown{.mCfgID = held->mCfgID, .mHeroLv = held->mHeroLv, .mColor = held->mColor, .mCount = 1};
    pending().reset = {{.what = shown, .no_detail = true}};
}

void sendDecomMsg(RequestButton& buttons, const HeroIds& heroes) {
    buttons.send(hero_request(0, HERO_OPT_DECOM, HeroListOpt{heroes}));
}

void sendConnHeroMsg(RequestButton& buttons, int64_t hero, int64_t partner, SoulOpt option) {
    const QvBagHERO* held = get_battle_bag().get_bag_hero(hero);
    if (held && buttons.send(hero_request(hero, HERO_PRO_SOULCONN, HeroSoulOpt{partner, option}))) {
        pending().before_link = held->shown();
        pending().changed.clear();
    }
}

void sendConnKeyMsg(RequestButton& buttons, int64_t hero, SoulOpt option) {
    if (buttons.send(hero_request(hero, HERO_PRO_SOULKEY, HeroSoulKeyOpt{option}))) pending().changed.clear();
}

void hear_altar_replies(BaseNode& altar) {
    on_message(altar, [&altar](const JexMsgHeroOPTBack& reply) {
        constexpr double kPatience = 1;  // a change that was lost keeps no word back
        if (!is_early(reply)) return on_msg_cb_434(reply);
        const Change change{reply.mLogicId, reply.mOptType};
        pending().answered[change] = reply;
        altar.after(kPatience, [change] { take_early_answer(change); });
    });
    altar.listen(HERO_ALTAR_EVENT, [](const JexMsgHeroUpdate& told) {
        const Change change{told.mLogicId, told.mOptType};
        if (pending().answered.contains(change)) {
            take_early_answer(change);
        } else {
            pending().changed.insert(change);
        }
    });
    altar.listen(EVN_RECONNECTED, [] {
        pending().reset.clear();
        end_batch();
    });
    MORE_REWARDS.answer([] { return std::exchange(pending().reset, {}); });
}
