#include "territory/lord_affairs.h"

#include <algorithm>

#include "app/events.h"
#include "common/hub/hub.h"
#include "engine/action.h"
#include "engine/label.h"
#include "net/login_inf.h"
#include "player/territory_sites.h"
#include "protocol/mini_game.h"
#include "territory/events.h"

namespace {

constexpr std::array kGames = {GT_FRAME, GT_DROP, GT_FIND, GT_TTXI};  // as the layout has them

void ask_for_games() { JexSendMsgToS(JexMygameGetInfo{get_role_id()}); }

}  // namespace

LordAffairNode::LordAffairNode() : ui_(load<LordAffairLayout>()) {
    for (Button* game : ui_.games) leads_to(*game, SID_MYGAME);
    leads_to(*ui_.inn, SID_INN);
    leads_to(*ui_.dragons, SID_FIVE);

    on_message(*this, [this](const JexMygameGetInfoAck& games) {
        if (games.mRet != 0) return;
        for (size_t i = 0; i < kGames.size(); ++i) {
            ui_.games[i]->set_visible(std::ranges::any_of(games.mGameInfoList, [i](const GameBase& game) {
                return game.mGameType == kGames[i] && game.mStat == 1;
            }));
        }
    });
    listen(EVN_NEW_CASTLE, [] { ask_for_games(); });  // castles open them
    ask_for_games();
    JexSendMsgToS(JexGetIlluListMsg{});
}

void LordAffairNode::leads_to(Widget& widget, int32_t system) {
    widget.on_click([this, system] {
        hideSubLayer();
        get_main_ctrl().onGoToMoudle(system);
    });
}

void LordAffairNode::toggle(Panel panel) {
    Node& chosen = *ui_.panels[panel];
    if (chosen.visible()) return hideSubLayer();
    if (panel == Buff) list_buffs();
    for (Node* other : ui_.panels) other->set_visible(other == &chosen);
    chosen.run(sequence({fade_to(0, 0), fade_to(0.12, 1)}));
    events().raise(GUID_REFRESH);
}

void LordAffairNode::hideSubLayer() {
    Node* open = getTagartNode();
    if (!open) return;
    open->set_visible(false);
    events().raise(GUID_REFRESH);
}

Node* LordAffairNode::getTagartNode() const {
    const auto open = std::ranges::find_if(ui_.panels, &Node::visible);
    return open == ui_.panels.end() ? nullptr : *open;
}

void LordAffairNode::list_buffs() {
    std::string names;
    for (const auto& [territory, site] : territory_sites().known) {
        const auto* spring = std::get_if<TerritorySpringObj>(&site.mDetailInfo);
        if (spring && spring->mState == SPRING_IN_USE)
            names += (names.empty() ? "" : "、") + site.mCfgData.mTerritoryName;
    }
    ui_.buffs->set_text(names);
    ui_.no_buff->set_visible(names.empty());
}
