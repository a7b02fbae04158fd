// Hero help: three tasks, and a grand prize for all of them.

#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/kit/hero_model.h"
#include "activity/kit/news.h"
#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/item_cell.h"
#include "common/hub/hub.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"

namespace {

struct HelpTask {
    Widget *card, *demand;
    ItemNode* reward;
    Label* text;
    ClaimButton* button;
    void bind(Binder& b) { b.self(card)("icon", reward)("Image_task", demand)("Label_txt", text)("Button", button); }

    void show(const ActCsvHeroHelp& row, RewardState state) const {
        const Claim claim = claim_of(state, row.leads_on());
        text->set_text(row.mText);
        if (!row.mReward.empty()) reward->updateView({row.mReward.front().mCfgID, row.mReward.front().mCount});
        reward->isCanClick(true);
        reward->showNodeState(claim == Claim::Taken ? NS_GOT : NS_NORMAL);
        demand->set_visible(claim == Claim::NotYet);
        button->set_visible(claim != Claim::NotYet);
        button->show(claim, claim == Claim::Go ? row.mText : "");
        button->claims_by(JexMsgActHeroHelpTaskGetMsg{row.mID});
        button->on_go([system = row.mSysID] { get_main_ctrl().onGoToMoudle(system); });
    }
};

struct HelpLayout {
    static constexpr auto kLayout = "activity/HeroHelp";
    Node* stage;
    Image* prize;
    std::array<HelpTask, 3> tasks;
    ClaimButton* grand;
    void bind(Binder& b) { b("Image_model", stage)("Image_47", prize)("reward_{n}", tasks)("Button_get", grand); }
};

class HeroHelpView : public QVBaseUI {
public:
    HeroHelpView() : ui_(load<HelpLayout>()) {
        ui_.grand->claims_by(JexMsgActHeroHelpGetMsg{});
        ui_.grand->on_go([] { show_tips_pop(2000, "需完成以上全部任务才能领取"); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_HELP_ID || activity == SID_ACT_KFQD) updateView();
        });
        updateView();
        JexSendMsgToS(JexMsgActHeroHelpDataMsg{});
    }

private:
    void updateView() {
        constexpr const char* kPrizes[] = {"activity/JC_XSZS05.png", "activity/JC_yzshz.png", "activity/JC_jfys.png"};
        const auto& today = celebration().getKFQDData();
        const auto& help = celebration().getHeroHelpData();
        if (!today || !help) return;
        if (const int32_t hero = get_help_hero(today->mMonth); hero != 0 && has_celebration_art(today->mMonth)) {
            onHeroAnimation(*ui_.stage, hero, 1.2f);
            ui_.prize->set_picture(kPrizes[today->mMonth - 1]);
        }
        const auto& rows = get_hero_help_data(today->mMonth);
        for (size_t i = 0; i < ui_.tasks.size(); ++i) {
            ui_.tasks[i].card->set_visible(i < rows.size());
            if (i < rows.size()) ui_.tasks[i].show(*rows[i], help->mTaskList.of(rows[i]->mID).mState);
        }
        const Claim claim = claim_of(help->mState, true);  // too early, a touch says what is missing
        ui_.grand->set_visible(true);
        ui_.grand->show(claim, claim == Claim::Go ? get_game_text(1902, "领取") : "");
        if (claim == Claim::Go) ui_.grand->set_picture("kit/button_grey.png");  // the tasks lead on, it doesn't
    }

    HelpLayout ui_;
};

}  // namespace

void createHeroHelpView() { open_one<HeroHelpView>(); }
