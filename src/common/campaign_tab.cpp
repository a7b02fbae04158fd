#include "common/campaign_tab.h"

#include "common/toast.h"
#include "tables/load_steps.h"

namespace {

struct KnownTab {
    Weak<CampaignTab> g_auto_battle;
};

}  // namespace

CampaignTab::CampaignTab() { session().get<KnownTab>().g_auto_battle = this; }

CampaignTab* get_auto_battle_scene() {
    const KnownTab* known = session().find<KnownTab>();
    return known ? known->g_auto_battle.get() : nullptr;
}

void CampaignNeeds::reload_at_once() {
    load_all_tables();
    show_pop_tips("配置表已重新加载");
}
