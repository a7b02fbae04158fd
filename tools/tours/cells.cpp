#include "common/cells/head_cell.h"
#include "common/cells/hero_cell.h"
#include "common/cells/item_cell.h"
#include "tables/artifact.h"
#include "tables/gem.h"
#include "tables/relic.h"
#include "tables/rune.h"
#include "tables/unit.h"
#include "things.h"
#include "tour.h"

namespace {

/// Every kind of cell in every state that players meet.
using Change = std::function<void(ItemNode&)>;

int32_t of_quality(int32_t quality, int32_t kind = IKND_ANY) {
    return find_item([&](const JXItemCsv& row) { return row.mItemColor == quality && row.mItemKind == kind; });
}

void show_item_states() {
    auto view = make_node<Showcase>(6);
    List& list = *view->ui.list;
    const auto show = [&](const ItemDT& thing, const Change& change = {}, FragmentCount fragments = TFRAG_NUM_TXT) {
        ItemNode& cell = list.push(create_click_node_item(thing, fragments));
        if (change) change(cell);
    };
    const int32_t gold = ITM_MY_GOLD, sword = of_quality(ICLR_PURPLE, IKND_EQP);
    const int32_t piece = find_item([](const JXItemCsv& row) { return row.is_Frag(); });
    const int32_t best_piece =
        find_item([](const JXItemCsv& row) { return row.is_hero_frag() && row.mItemColor >= ICLR_RED; });

    for (const int32_t quality : {1, 2, 3, 5, 6, 7, 8, 9, 10}) show({of_quality(quality, IKND_EQP), 1});
    show({find_item(
        [](const JXItemCsv& row) { return row.is_item_kind(IKND_EQP) && row.mItemColor == 9 && row.mItemStar == 5; })});
    show({gold, 99'999});
    show({gold, 123'456'789'000});

    for (const int64_t owned : {3, 5}) show({gold, 5}, [=](ItemNode& cell) { cell.setExtreNum(owned); });
    show({gold, 1'250'000}, [](ItemNode& cell) { cell.setExtreNum(352'000'000); });
    for (const int64_t owned : {3, 12}) show({piece, owned}, {}, TFRAG_NUM_BAR);
    show({best_piece, 7});

    const Change changes[] = {
        [](ItemNode& cell) { cell.showGou(true); },
        [](ItemNode& cell) { cell.showSuo(true); },
        [](ItemNode& cell) { cell.showNodeState(NS_SOLD); },
        [](ItemNode& cell) { cell.showNodeState(NS_GOT); },
        [](ItemNode& cell) { cell.showNodeState(NS_AGIN); },
        [](ItemNode& cell) { cell.setGray(); },
        [](ItemNode& cell) { cell.showKuang(true); },
        [](ItemNode& cell) { cell.showAnimKuang(true); },
        [](ItemNode& cell) { cell.setSelectNum(2); },
        [](ItemNode& cell) { cell.setRaceAnimShow(cell.look().race); },
        [](ItemNode& cell) {
            cell.left_bottom_lock(0.5f);
            cell.showSuo(true);
            cell.showMengBan();
        },
        [](ItemNode& cell) { cell.setItemNum("已满", true); },
    };
    for (const Change& change : changes) show({sword, 5}, change);

    const auto runes = table_of<RuneCsvCompose>().rows();
    for (size_t i = 0; i < 5 && !runes.empty(); ++i) {
        constexpr std::array kStars{0, 3, 7, 18, 25};
        ItemDT rune{.mCfgID = runes[i * runes.size() / 5].mCfgID, .mStar = kStars[i]};
        show(rune);
    }
    for (const RelicCsv& row : table_of<RelicCsv>().rows()) {
        show({row.mRelicID, 14});
        break;
    }
    for (const ArtifactCsv* row : get_artifact_list()) {
        if (row->mItemColor >= ICLR_PURPLE) show({.mCfgID = row->mArtifactID, .mArtiLv = row->mArtifactLv});
    }
    for (const GemCsv& row : table_of<GemCsv>().rows()) {
        if (row.mDmdID % 2) show({.mCfgID = row.mDmdID, .mKind = POL_DMDS, .mGrade = 3, .mDmDLv = 7});
    }
    show_view(Layer::Main, std::move(view));
}

void show_items() {
    auto view = make_node<Showcase>(6);
    for (const auto& row : table_of<JXItemCsv>().rows()) {
        if (view->ui.list->count() >= 60) break;
        view->ui.list->push(create_click_node_item({.mCfgID = row.mItemID, .mCount = 1}));
    }
    show_view(Layer::Main, std::move(view));
}

void show_heroes() {
    auto view = make_node<Showcase>(5);
    int32_t grade = 0;
    for (const JXUnitDT* unit : get_unit_kind_data(OBJT_HERO)) {
        if (grade >= 30) break;
        view->ui.list->push(
            create_click_node_hero({.mCfgID = unit->mUnitID, .mHeroLv = 20 + 7 * grade, .mColor = 1 + grade++ % 15}));
    }
    show_view(Layer::Main, std::move(view));
}

void show_hero_states() {
    auto view = make_node<Showcase>(5);
    List& list = *view->ui.list;
    const auto& heroes = get_unit_kind_data(OBJT_HERO);
    const auto show = [&](HeroDT hero, const std::function<void(HeroNode&)>& change = {}) {
        hero.mCfgID = heroes.at(static_cast<size_t>(list.count()) % heroes.size())->mUnitID;
        HeroNode& cell = list.push(create_click_node_hero(hero));
        if (change) change(cell);
    };
    for (const int32_t grade : {1, 3, 5, 7, 9, 10, 11, 12, 13, 15}) {
        show({.mHeroLv = grade * 20, .mColor = grade}, [](HeroNode& cell) { cell.addOpacityAni(); });
    }
    show({.mHeroLv = 120, .mColor = 6, .mLvWake = 3});
    show({.mHeroLv = 1, .mColor = 4, .mCount = 12, .mHideLv = true});
    const std::function<void(HeroNode&)> changes[] = {
        [](HeroNode& cell) { cell.showGou(true); },
        [](HeroNode& cell) { cell.showSuo(true); },
        [](HeroNode& cell) { cell.showXuanZ(true); },
        [](HeroNode& cell) { cell.showTip(true); },
        [](HeroNode& cell) { cell.showKuang(true); },
        [](HeroNode& cell) { cell.showAnimKuang(true); },
        [](HeroNode& cell) { cell.setGray(); },
        [](HeroNode& cell) { cell.updateAsNormal(cell.getData(), HeroNode::Wanted::Same); },
        [](HeroNode& cell) { cell.updateAsNormal(cell.getData(), HeroNode::Wanted::Race); },
        [](HeroNode& cell) { cell.updateAsNormal(cell.getData(), HeroNode::Wanted::Any); },
    };
    for (const auto& change : changes) show({.mHeroLv = 88, .mColor = 8}, change);

    for (int32_t i = 0; i < 5; ++i) {
        auto head = create_empty_player_icon();
        const int32_t unit = i < 4 ? heroes.at(static_cast<size_t>(i) * 7)->mUnitID : 0;
        head->updateView({unit, 1 + i, i == 3 ? 125 : 7});
        head->showLvInfo(i % 2 == 1);
        list.push(std::move(head));
    }
    show_view(Layer::Main, std::move(view));
}

const bool items = tour.visit("cells_items", show_items);
const bool item_states = tour.visit("cells_item_states", show_item_states);
const bool heroes = tour.visit("cells_heroes", show_heroes);
const bool hero_states = tour.visit("cells_hero_states", show_hero_states);
const bool empty = tour.visit("cells_empty", [] {
    auto view = make_node<Showcase>(1);
    view->ui.list->push(create_content_empty());
    show_view(Layer::Main, std::move(view));
});

}  // namespace
