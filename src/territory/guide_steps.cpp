#include "territory/guide_steps.h"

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

}  // namespace

void tell_guide_of_sites(Node& world) {
    for (const auto& [step, deed] : kDeeds) {
        guide_target(world, step, [deed] {
            const LandItemData* site = getLandDataWithId(get_guide_instance().get_guide_lord_terr_id());
            return site && site->is_captured() && deed(*site) ? GuideAnswer::already() : GuideAnswer();
        });
    }
}
