#include "territory/guide_steps.h"

#include <memory>

#include "engine/node.h"
#include "territory/events.h"
#include "territory/registry.h"

namespace {

using Deed = bool (*)(const LandItemData& site);

/// The steps that do something to the site that the guide leads to.
constexpr std::pair<int, Deed> kDeeds[] = {
    {135, [](const LandItemData&) { return true; }},  // a battle for it,
    {136, [](const LandItemData&) { return true; }},  // which is won
    {142, [](const LandItemData&) { return true; }},
    {146, [](const LandItemData&) { return true; }},
    {138, [](const LandItemData& site) { return site.level() > 1; }},
    {GUIDE_STEP145, [](const LandItemData& site) { return site.governor() > 0; }},
    {125, [](const LandItemData& site) { return site.governor() > 0; }},
};

/// On a slow line he waits before the first city until the server has said which ones the player has.
void wait_for_cities(Node& world) {
    constexpr int kFirstSteps[] = {131, 143};
    const auto known = std::make_shared<bool>(false);
    Node& nowhere = world.add(make_node<Node>());  // can't be touched, so he shows nothing yet
    nowhere.listen(EVN_NEXT_SITE, [known] { *known = true; });
    for (const int step : kFirstSteps) {
        guide_target(world, step, [known, &nowhere] { return *known ? GuideAnswer() : GuideAnswer(&nowhere); });
    }
}

}  // namespace

void tell_guide_of_sites(Node& world) {
    wait_for_cities(world);
    for (const auto& [step, deed] : kDeeds) {
        guide_target(world, step, [deed] {
            const LandItemData* site = getLandDataWithId(get_guide_instance().get_guide_lord_terr_id());
            return site && site->is_captured() && deed(*site) ? GuideAnswer::already() : GuideAnswer();
        });
    }
}
