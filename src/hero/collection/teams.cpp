#include "hero/collection/teams.h"

#include "app/view.h"
#include "base/cells.h"
#include "common/cells/hero_half.h"
#include "common/kit/fit.h"
#include "engine/list.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "hero/details.h"
#include "player/battle_bag.h"
#include "tables/unit.h"

namespace {

struct QvTemCFG {
    int32_t mRecID = 0;
    std::string mTitle, mReDes;
    std::vector<ItemCount> mHeros;  // unit, and the grade that its card shows

    static constexpr std::string_view kFile = "tables/Config_TeamRecom.csv";
    int32_t key() const { return mRecID; }
    bool valid() const { return mRecID > 0; }
    void read(const CsvRow& row) {
        mRecID = row.integer("RecomID");
        mTitle = row.text("RecomTitle");
        mHeros = get_csv_id_count_arry(row, "TeamHeroID");
        mReDes = row.text("RecomDes");
    }
};

/// Read when it is first asked for: few players look at it in one run.
struct RecommendedTeams : Table<QvTemCFG> {
    RecommendedTeams() { load(); }
};

struct TeamMemberSlot {
    Widget* slot;
    HeroHalf* card;
    Label* role;
    Node* missing;
    void bind(Binder& b) { b.self(slot)("icn", card)("role", role)("missing", missing); }

    void show(const ItemCount& member) const {
        const HeroDT hero{.mCfgID = member.mCfgID, .mHeroLv = 0, .mColor = static_cast<int32_t>(member.mCount)};
        card->updateView(hero);
        card->getTouchNode().on_click([hero] { show_hero_offer(hero); });
        const JXUnitDT* unit = get_unit_data(hero.mCfgID);
        role->set_text(unit ? unit->get_unit_desc_ex() : "");
        fit_width(*role, slot->size().w);
        const bool owned = get_battle_bag().has_hero_of(hero.mCfgID);
        card->showMengBan(!owned);
        missing->set_visible(!owned);
    }
};

struct TeamRow {
    static constexpr auto kTemplate = "Cell";
    Label* title;
    RichText* words;
    std::array<TeamMemberSlot, 6> members;
    void bind(Binder& b) { b("Title/Txt", title)("Desc/txts", words)("Itm{n}", members); }

    void show(const QvTemCFG& team) const {
        title->set_text(team.mTitle);
        make_rich_text(*words, "组合简介：" + team.mReDes, theme_text("note"));
        for (size_t i = 0; i < members.size(); ++i) {
            members[i].slot->set_visible(i < team.mHeros.size());
            if (i < team.mHeros.size()) members[i].show(team.mHeros[i]);
        }
    }
};

struct TeamsLayout {
    static constexpr auto kLayout = "hero/DefaultTeam";
    List* list;
    void bind(Binder& b) { b("lsts", list).row<TeamRow>(); }
};

class QvTeamDEF : public BaseTip {
public:
    QvTeamDEF() {
        List& list = *load<TeamsLayout>().list;
        for (const QvTemCFG& team : session().get<RecommendedTeams>().rows()) list.add_row<TeamRow>().show(team);
    }
};

}  // namespace

void create_view_default_team() { show_view(Layer::Main, make_node<QvTeamDEF>()); }
