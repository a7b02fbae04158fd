#include "common/hub/campaign_tab.h"

#include "base/owner.h"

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
