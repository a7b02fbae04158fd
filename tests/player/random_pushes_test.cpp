#include <algorithm>
#include <sstream>

#include "base/random.h"
#include "player/little_game.h"
#include "protocol/hero_change.h"

// A server that changes the player's things at random and tells the client, over a line that breaks now and then. In
// the end both must have the same.

namespace {

/// The server's side, in the very records that it sends.
struct Server {
    explicit Server(uint64_t seed) : random(seed) {}

    Random random;
    int64_t next_id = 1;
    std::map<int32_t, int64_t> items;
    std::map<int64_t, HeroBagRecord> heroes;
    std::map<int64_t, NetArtifact> artifacts;
    std::map<int32_t, int32_t> relics;
    std::map<int64_t, NetGem> gems;
    std::map<int32_t, int32_t> armies;
    std::vector<int64_t> priests;
    std::map<int32_t, int64_t> cells;

    int32_t any(int32_t from, int32_t to) { return static_cast<int32_t>(random.between(from, to)); }
    int32_t one_of(std::initializer_list<int32_t> list) {
        return *(list.begin() + any(0, static_cast<int32_t>(list.size()) - 1));
    }
    template <class Map>
    auto* any_of(Map& map) {
        return map.empty() ? nullptr : &std::next(map.begin(), any(0, static_cast<int32_t>(map.size()) - 1))->second;
    }
    std::vector<CellStruct> all_cells() const {
        std::vector<CellStruct> list;
        for (const auto& [position, hero] : cells) list.push_back({CELL_OPEN, 0, position, hero});
        return list;
    }
};

HeroBagRecord new_hero(int64_t id, int32_t unit, int32_t level, int32_t grade) {
    HeroBagRecord hero{.mLogicId = id, .mHeroLv = level, .mColor = grade, .mHeroId = unit};
    hero.mEquip.resize(7);
    hero.mEquip[4].mEqType = ETYPE_SPEACIL;
    hero.mEquip[5].mEqType = ETYPE_ARTIFACT;
    hero.mEquip[6].mEqType = ETYPE_EQUIPDMD;
    return hero;
}

template <class Map, class Value>
void describe_map(std::ostream& out, std::string_view name, const Map& map, Value value) {
    for (const auto& [id, thing] : map) {
        out << name << ' ' << id << ':';
        value(thing);
        out << '\n';
    }
}

std::string describe(const Server& server) {
    std::ostringstream out;
    describe_map(out, "item", server.items, [&](int64_t count) { out << count; });
    describe_map(out, "hero", server.heroes, [&](const HeroBagRecord& hero) {
        out << hero.mHeroId << ' ' << hero.mHeroLv << ' ' << hero.mColor << ' ' << hero.mWakeLv;
        for (const HeroEquip& worn : hero.mEquip) out << ' ' << worn.mCfgID << '/' << worn.mDbID;
    });
    describe_map(out, "artifact", server.artifacts,
                 [&](const NetArtifact& artifact) { out << artifact.mLv << ' ' << artifact.mRelics.size(); });
    describe_map(out, "relic", server.relics, [&](int32_t count) { out << count; });
    describe_map(out, "gem", server.gems, [&](const NetGem& gem) { out << gem.mDmDLv << ' ' << gem.mGrade; });
    describe_map(out, "army", server.armies, [&](int32_t level) { out << level; });
    describe_map(out, "cell", server.cells, [&](int64_t hero) { out << hero; });
    return out.str();
}

std::string describe(const BatOBJBag& bag) {
    std::ostringstream out;
    std::map<int32_t, int64_t> items;
    for (const auto& [id, item] : bag.mItems) items[id] = item.mCount;
    for (const auto& [id, item] : bag.mEquip) items[id] = item.mCount;
    describe_map(out, "item", items, [&](int64_t count) { out << count; });
    std::map<int64_t, const QvBagHERO*> heroes, armies;
    for (const auto& [id, unit] : bag.mHeros) (unit.is_unit_kind(OBJT_HERO) ? heroes : armies)[id] = &unit;
    describe_map(out, "hero", heroes, [&](const QvBagHERO* hero) {
        out << hero->mCfgID << ' ' << hero->mHeroLv << ' ' << hero->mColor << ' ' << hero->mLvWake;
        for (const UnitEquipSlot& worn : hero->mEquip) out << ' ' << worn.mCfgID << '/' << worn.mDbID;
    });
    describe_map(out, "artifact", bag.mArtifacts, [&](const QvBagArtifact& artifact) {
        out << artifact.mArtiLv << ' ' << artifact.inlaid_relics().size();
    });
    describe_map(out, "relic", bag.mRelics, [&](const QvBagRelic& relic) { out << relic.mCount; });
    describe_map(out, "gem", bag.mDmds, [&](const QvBagDmD& gem) { out << gem.mDmDLv << ' ' << gem.mGrade; });
    describe_map(out, "army", armies, [&](const QvBagHERO* army) { out << army->mHeroLv; });
    describe_map(out, "cell", bag.mVahaHeroIds, [&](int64_t hero) { out << hero; });
    return out.str();
}

/// What the client works out by itself.
std::string describe_strength(BatOBJBag& bag) {
    std::ostringstream out;
    for (auto& [id, unit] : bag.mHeros) {
        unit.rebuild_props();
        out << id << ": " << unit.mHeroUseLv << ' ' << unit.get_unit_power();
        for (const auto& [property, value] : unit.mAtrMY) out << ' ' << property << '=' << value;
        out << '\n';
    }
    return out.str();
}

}  // namespace

class RandomPushes : public LittleGame {
protected:
    /// One message on its way. It may arrive cut off first, which must change nothing.
    template <Message M>
    void send(const M& message) {
        if (left_until_cut_ > 0 && --left_until_cut_ == 0) connected_ = false;
        if (!connected_) return;
        if (server.any(0, 9) == 0) {
            const std::string body = encode(message);
            receive_body(M::kId, body.substr(0, server.random.next() % std::max<size_t>(body.size(), 1)));
        }
        receive(message);
    }

    void change_something();
    void change_hero(HeroBagRecord& hero);
    void remove_hero(int64_t id);
    void tell_temple();
    void send_lists(bool backwards);

    Server server{20};
    bool connected_ = true;
    int left_until_cut_ = 0;  // messages
};

void RandomPushes::tell_temple() {
    send(JexHeroInfoChangeAck{2, TemplePriests{server.priests}, E_HT_TYPE::LVUP, 1});
    send(JexHeroInfoChangeAck{1, TempleCells{server.all_cells()}, E_HT_TYPE::ADDHERO, 1});
}

void RandomPushes::remove_hero(int64_t id) {
    server.heroes.erase(id);
    std::erase(server.priests, id);
    for (auto& [position, hero] : server.cells) hero = hero == id ? 0 : hero;
}

void RandomPushes::change_hero(HeroBagRecord& hero) {
    const auto tell = [&](HERO_UPDATE_TYPE type, JexMsgHeroUpdate::Body body) {
        send(JexMsgHeroUpdate{7, hero.mLogicId, type, std::move(body)});
    };
    switch (server.any(0, 6)) {
        case 0:
            hero.mHeroLv += server.any(1, 30);
            tell(HERO_PRO_LVUP, HeroLevelled{hero.mHeroLv, 0});
            return tell_temple();
        case 1: {
            const int32_t slot = server.any(0, 1);
            hero.mEquip[static_cast<size_t>(slot)].mCfgID = server.any(0, 1) ? 0 : slot == 0 ? SWORD : PLATE;
            return tell(HERO_PRO_EQUIP,
                        HeroEquipOpt{{{ETYPE_COMMON, slot, hero.mEquip[static_cast<size_t>(slot)].mCfgID}}});
        }
        case 2: hero.mWakeLv = 1; return tell(HERO_PRO_WAKEUP, HeroAwakened{1, {}});
        case 3:
            if (const NetArtifact* artifact = server.any_of(server.artifacts)) {
                hero.mEquip[5] = {ETYPE_ARTIFACT, artifact->mCfgID, artifact->mArtiId};
                tell(HERO_PRO_ARTIEQUIP, WornArtifact{0, artifact->mCfgID, artifact->mArtiId});
            }
            return;
        case 4:
            if (const NetGem* gem = server.any_of(server.gems)) {
                hero.mEquip[6] = {ETYPE_EQUIPDMD, gem->mCfgID, gem->mDbID};
                tell(HERO_PRO_DMDEQUIP, WornArtifact{7, gem->mCfgID, gem->mDbID});
            }
            return;
        case 5: {
            hero.mColor = std::min(hero.mColor + 1, 9);
            const int64_t used =
                std::next(server.heroes.begin(), server.any(0, static_cast<int32_t>(server.heroes.size()) - 1))->first;
            const bool other = used != hero.mLogicId;
            tell(HERO_PRO_QAUP,
                 HeroPromoted{hero.mColor, {{}, {}, other ? std::vector{used} : std::vector<int64_t>{}}});
            if (other) remove_hero(used);
            return tell_temple();
        }
        default:
            hero.mHeroLv = 1;
            for (size_t slot = 0; slot < 6; ++slot) hero.mEquip[slot] = {hero.mEquip[slot].mEqType};
            tell(HERO_OPT_RESET, HeroReset{1});
            return tell_temple();
    }
}

void RandomPushes::change_something() {
    switch (server.any(0, 8)) {
        case 0: {
            const int32_t item = server.one_of({GOLD, DIAMONDS, BOX, SWORD, PLATE, RING});
            const int64_t count = server.items[item] = server.any(0, 3);
            if (count == 0) server.items.erase(item);
            return send(JxUpdateBagInfoMsgAck{7, {{item, 0, count}}});
        }
        case 1: {
            const int64_t id = server.next_id++;
            const HeroBagRecord hero = server.heroes[id] =
                new_hero(id, server.one_of({ELF, ORC, LEGEND}), server.any(1, 90), 1);
            return send(JexMsgHeroUpdate{7, id, HERO_PRO_ADD, HeroAdded{hero.mHeroId, 1, hero.mHeroLv}});
        }
        case 2: {
            const int64_t id = server.any(0, 3) ? server.next_id++ : std::max<int64_t>(server.next_id - 5, 1);
            NetArtifact& artifact = server.artifacts[id] = {CROWN, id, 1, 0, server.any(1, 2), {{RUBY, 1, 0}}};
            if (server.any(0, 4) == 0) artifact.mCount = 0;
            send(JexArtifactUpdate{{artifact}});
            if (artifact.mCount == 0) server.artifacts.erase(id);
            return;
        }
        case 3: {
            const int32_t relic = server.one_of({RUBY, PEARL}), change = server.any(-2, 3);
            if ((server.relics[relic] += change) <= 0) server.relics.erase(relic);
            return send(JexRelicUpdate{{{relic, change}}});
        }
        case 4: {
            const int64_t id = server.next_id++;
            server.gems[id] = {GEM, id, 1, 0, server.any(1, 3), server.any(1, 2)};
            return send(SCRefDmd{{server.gems[id]}});
        }
        case 5: {
            const bool is_new = !server.armies.contains(ARMY);
            server.armies[ARMY] = server.any(1, 2);
            const auto what = is_new ? TrainingOpType::UNLOCK : TrainingOpType::LVUP;
            return send(JexTrainingOpMsgAck{7, what, TrainingType::ARMY, ARMY, server.armies[ARMY], 0});
        }
        case 6:
            server.priests.clear();
            for (int i = 0; i < 2; ++i) {
                if (const HeroBagRecord* priest = server.any_of(server.heroes))
                    server.priests.push_back(priest->mLogicId);
            }
            if (const HeroBagRecord* hero = server.any_of(server.heroes)) {
                for (auto& [position, placed] : server.cells) placed = placed == hero->mLogicId ? 0 : placed;
                server.cells[server.any(0, 2)] = hero->mLogicId;
            }
            return tell_temple();
        default:
            if (HeroBagRecord* hero = server.any_of(server.heroes)) change_hero(*hero);
    }
}

/// All that the client asks for after it has come back. Lists come in pages, whatever order they come in.
void RandomPushes::send_lists(bool backwards) {
    const auto paged = [](const auto& map, auto page, auto entry, auto& list, int32_t& end, auto deliver) {
        size_t left = map.size();
        for (const auto& thing : map) {
            list.push_back(entry(thing));
            end = --left == 0;
            if (list.size() == 3 || end) {
                deliver(page());
                list.clear();
            }
        }
        if (map.empty()) {
            end = 1;
            deliver(page());
        }
    };
    const auto second = [](const auto& thing) { return thing.second; };
    std::vector<std::function<void()>> lists = {
        [&] {
            JxGetBagMsgAck bag_page;
            paged(
                server.items, [&] { return bag_page; },
                [](const auto& item) {
                    return JxGetBagItem{item.first, item.second};
                },
                bag_page.mItemList, bag_page.mIsEnd, [&](const auto& page) { send(page); });
        },
        [&] {
            JexMsgHeroBagInit heroes;
            paged(
                server.heroes, [&] { return heroes; }, second, heroes.mHeros, heroes.mIsEnd,
                [&](const auto& page) { send(page); });
        },
        [&] {
            JexArtifactGet artifacts;
            paged(
                server.artifacts, [&] { return artifacts; }, second, artifacts.mArtifacts, artifacts.mIsEnd,
                [&](const auto& page) { send(page); });
        },
        [&] {
            JexRelicGet relics;
            paged(
                server.relics, [&] { return relics; },
                [](const auto& relic) {
                    return NetRelic{relic.first, relic.second};
                },
                relics.mRelics, relics.mIsEnd, [&](const auto& page) { send(page); });
        },
        [&] {
            SCDmdREQ gems;
            paged(
                server.gems, [&] { return gems; }, second, gems.mDmds, gems.mIsEnd,
                [&](const auto& page) { send(page); });
        },
        [&] {
            JexGetTrainingEntityMsgAck armies{.mUid = 7, .mEntityType = TrainingType::ARMY};
            for (const auto& [unit, level] : server.armies) armies.mEntityList.push_back({level, unit});
            send(armies);
        },
        [&] {
            send(JexGetHeroTempleMsgAck{.mPriestList = server.priests, .mCellList = server.all_cells(), .mIsEnd = 1});
        },
    };
    if (backwards) std::ranges::reverse(lists);
    for (const auto& list : lists) list();
}

TEST_F(RandomPushes, LeaveBothSidesEqual) {
    const LogCapture log;
    for (int push = 0; push < 1000; ++push) {
        change_something();
        if (!connected_ && server.any(0, 9) == 0) {
            connected_ = true;
            if (server.any(0, 2) == 0) left_until_cut_ = server.any(1, 9);  // it breaks again while the lists come
            bag.begin_lists();
            send_lists(false);
        }
        if (connected_ && left_until_cut_ == 0 && server.any(0, 39) == 0) left_until_cut_ = server.any(1, 3);
        if (connected_) {
            ASSERT_EQ(describe(bag), describe(server)) << "after push " << push;
        }
    }
    left_until_cut_ = 0;
    connected_ = true;
    bag.begin_lists();
    send_lists(false);
    EXPECT_EQ(describe(bag), describe(server));

    // Another client that hears of it all in another order sees the same strength.
    const std::string strength = describe_strength(bag);
    BatOBJBag& other = create_battle_bag();
    send_lists(true);
    EXPECT_EQ(describe_strength(other), strength);
}
