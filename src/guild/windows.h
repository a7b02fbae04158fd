#pragma once

#include <array>
#include <optional>

#include "app/view.h"
#include "common/kit/view_slot.h"
#include "tables/guild/ids.h"

// The guild's windows. There is one of each kind at most; those of different kinds lie as they were opened.

enum class GuildWindow {
    Home,
    Page,
    Preview,
    Create,
    IconSet,
    RuleSet,
    Applications,
    Rewards,
    Contribution,
    SubOrRecord,
    Boss,
    DamageRanks,
    AwardOrReport,
    kCount
};

struct UnionCtrl {
    std::array<ViewSlot<BaseView>, static_cast<size_t>(GuildWindow::kCount)> windows;
    std::optional<int32_t> pHTag;       // the page that opens over the home screen
    std::optional<int64_t> optUnionId;  // whose preview the player waits for
};
inline UnionCtrl& union_ctrl() { return session().get<UnionCtrl>(); }

/// Unnumbered, or a battle's team editor would show it again when it closes.
template <class View, class... Args>
void open_guild_window(GuildWindow kind, Args&&... args) {
    union_ctrl().windows[static_cast<size_t>(kind)].open(
        Layer::Main, [&] { return make_node<View>(std::forward<Args>(args)...); }, {.numbered = false});
}
bool is_guild_window_open(GuildWindow kind);
void close_guild_window(GuildWindow kind);
void close_guild_windows();
void showUnionCopy(bool isShow);  // what lies below a guild's battle

/// The page window shows one of these. A higher number is the dungeon too, and 13 its demon hunt.
enum UnionPage : int32_t { UNION_PAGE_NONE = 0, UNION_PAGE_HALL = 1, UNION_PAGE_RANK = 2, UNION_PAGE_DUNE = 3 };
void createUnionBaseView(int32_t pageTag);
void removeUnionBaseView();
Owned<BaseView> make_apply_union_list();
Owned<BaseView> make_union_hall();
Owned<BaseView> make_union_rank_list();
Owned<BaseView> make_union_dungeon();

void createNewUnionHall();
void ask_for_preview(int64_t guild);  // opens when its members and their cards have come
void createPreview(int64_t guild);
void createNewUnionUI(bool isSet = false);
/// A player in a guild changes its banner; any other one's choice goes to `okFuc`.
void createIconSetUI(std::function<void(int32_t background, int32_t emblem)> okFuc);
void createRuleSetView();
void createApplyListOrLogUI();
void create_view_kao_shang();  // the daily reward and the members' chests
void createUnionGXView();
void createSubOrRecordView(std::optional<int32_t> taskId);  // a donation, or without one who has given what
void createDungeonPreview(GuildCopyKind vType);
void createDungeonRankList();
enum class HuntList { Award = 1, Report = 2 };
void createDunAwardOrReport(HuntList vType);
