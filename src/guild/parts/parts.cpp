#include "guild/parts/parts.h"

#include <algorithm>

#include "base/times.h"
#include "common/hub/red_dot.h"
#include "common/kit/text_entry.h"
#include "engine/theme.h"
#include "guild/rules.h"
#include "guild/windows.h"
#include "protocol/player_info.h"
#include "tables/guild/ids.h"

std::string banner_background_picture(int32_t n) {
    return format_text("union/qizhi0%d.png", {n >= 1 && n <= kBannerBackgrounds ? n : 1});
}

std::string banner_emblem_picture(int32_t n) {
    return format_text("union/qiwen0%d.png", {n >= 1 && n <= kBannerEmblems ? n : 1});
}

void UnionIconNode::updateView(int32_t background, int32_t icon) {
    cloth->set_picture(banner_background_picture(background));
    emblem->set_picture(banner_emblem_picture(icon));
}

void ConstructionBar::show(const GuildRecord& guild) {
    const UnionCsvLevel* level = get_unionLv_data(guild.uLv);
    const int32_t needed = level ? level->mConstruction : 0;
    bar->set_percent(guild.uBuildVal < needed && needed > 0
                         ? 100.f * static_cast<float>(guild.uBuildVal) / static_cast<float>(needed)
                         : 100);
    text->set_text(format_text("%d/%d", {guild.uBuildVal, needed}));
}

void GuildHead::show(const GuildRecord& guild) {
    banner.show(guild);
    construction.show(guild);
    name->set_text(plain_line(guild.uName));
    level->set_text("lv." + std::to_string(guild.uLv));
    members->set_text(format_game_text(3065, "3065: %d/%d", {guild.uMeNum, get_member_limit(guild.uLv)}));
}

void ActionMenu::offer(const std::vector<int>& tags) {
    for (const auto& entry : root->children()) {
        if (entry->extra_tag() > 0) entry->set_visible(std::ranges::count(tags, entry->extra_tag()) > 0);
    }
}

void ActionMenu::on_choice(const std::function<void(int)>& choose) {
    for (const auto& entry : root->children()) {
        auto* button = dynamic_cast<Button*>(entry.get());
        if (button) button->on_click([choose, tag = button->extra_tag()] { choose(tag); });
    }
}

void ManagementMenu::begin(std::function<void()> quit) {
    update_red_func2(*button, RID_UNION_302003);
    update_red_func2(*approve, RID_UNION_302003);
    button->on_click([this] { menu.show(true); });
    menu.on_choice([this, quit = std::move(quit)](int tag) {
        if (tag == QUIT) return quit();
        menu.show(false);
        if (tag == SETCHECK) createRuleSetView();
        if (tag == APPROVE) createApplyListOrLogUI();
        if (tag == SETINFO) createNewUnionUI(true);
    });
    refresh();
}

void ManagementMenu::refresh() { menu.offer(management_entries(union_model().rights())); }

void show_last_seen(Label& state, const FriendsInfoStruct* card) {
    state.set_text(card ? get_offline_str(card->mOffLineTime) : "");
    state.set_color(theme_text(card && card->mOffLineTime <= 0 ? "good" : "note").color);
}

bool is_last_in_guild() {
    const auto& guild = union_model().getUnionData();
    return union_model().getUPos() == UPO_PR && guild && guild->uMeNum == 1;
}
