#pragma once

#include <functional>
#include <vector>

#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/progress.h"
#include "guild/model.h"

struct FriendsInfoStruct;

// What several of the guild's screens show. Their templates are in the layouts' pieces.json.

inline constexpr int32_t kBannerBackgrounds = 7, kBannerEmblems = 10;
std::string banner_background_picture(int32_t n);  // 1 stands for a number without a picture
std::string banner_emblem_picture(int32_t n);

/// "banner": a cloth with an emblem on it.
struct UnionIconNode {
    Widget* root;
    Image *cloth, *emblem;
    void bind(Binder& b) { b.self(root)("Image_bg", cloth)("Image_icon", emblem); }
    void updateView(int32_t background, int32_t icon);
    void show(const Guild& guild) { updateView(guild.uBanner, guild.uIcon); }
};

/// "construction": how far it is to the next level.
struct ConstructionBar {
    Progress* bar;
    Label* text;
    void bind(Binder& b) { b("bar", bar)("txt_bar", text); }
    void show(const GuildRecord& guild);
};

/// "guild_head": banner, name, level, construction and members.
struct GuildHead {
    UnionIconNode banner;
    ConstructionBar construction;
    Label *name, *level, *members;
    void bind(Binder& b) {
        b("banner", banner)("construction", construction)("Label_name", name)("Label_lv", level)("Label_num", members);
    }
    void show(const GuildRecord& guild);
};

/// "action_menu": buttons one above the other, each with its tag, of which only those are seen that are offered.
struct ActionMenu {
    Widget* root;
    void bind(Binder& b) { b.self(root); }
    void offer(const std::vector<int>& tags);
    void on_choice(const std::function<void(int tag)>& choose);
    void show(bool shown) { root->set_visible(shown); }
};

/// "management": the button and the menu that follow the player's position. Each screen has its own way of leaving.
struct ManagementMenu {
    Button *button, *approve;
    ActionMenu menu;
    void bind(Binder& b) { b("btn_manage", button)("btn_approve", approve)("menu", menu); }
    void begin(std::function<void()> quit);
    void refresh();
};

/// Whether a member is here, or since when he isn't; nothing before his card has come.
void show_last_seen(Label& state, const FriendsInfoStruct* card);

/// The player is the president and the only member, so leaving dismisses the guild.
bool is_last_in_guild();
