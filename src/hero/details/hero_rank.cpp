#include "hero/details/hero_rank.h"

#include <map>

#include "app/events.h"
#include "base/numbers.h"
#include "base/server_name.h"
#include "common/cells/hero_cell.h"
#include "common/cells/player_row.h"
#include "common/kit/fit.h"
#include "common/kit/pages.h"
#include "common/kit/row_table.h"
#include "common/kit/view_slot.h"
#include "engine/image.h"
#include "engine/label.h"
#include "net/packet_mgr.h"
#include "protocol/hero.h"
#include "protocol/ranking.h"

namespace {

constexpr int32_t kRanksAsked = 100, kLeastRanks = 10, kMedals = 3;

struct HeroRankRow {
    static constexpr auto kTemplate = "heroInfo";
    Image *ground, *foot, *medal;
    Node *rank_plate, *power_box;
    Label *rank, *name, *vacant, *power;
    PlayerIconNode* head;
    HeroNode* hero;
    void bind(Binder& b) {
        b("Image_8", ground)("Image_bot", foot)("medal", medal)("Image_top", rank_plate)("rank", rank);
        b("pHead", head)("nick", name)("vacant", vacant)("batBox", power_box)("batNum", power)("pHero", hero);
    }

    void show_rank(int32_t place) const {
        const bool medalled = place <= kMedals;
        const std::string number = std::to_string(place);
        rank->set_text(number);
        rank_plate->set_visible(!medalled);
        medal->set_visible(medalled);
        if (medalled) medal->set_picture("rank/phb_list_nub" + number + ".png");
        ground->set_picture(medalled ? "arana/JJC_ph_list_top" + number + ".png" : "arana/JJC_ph_list_bg1.png");
        foot->set_picture("arana/JJC_ph_list_Iconbg_" + (medalled ? number : "4") + ".png");
    }

    void show_player(const RankItem* entry) const {
        name->set_visible(entry != nullptr);
        power_box->set_visible(entry != nullptr);
        vacant->set_text(entry ? "" : get_game_text(1889, "虚位以待"));
        hero->clear();
        head->setIsCanClick(entry != nullptr);
        if (!entry) return head->clearPlayerInfo();
        head->updateView(head_of(entry->strIcon, entry->strFrame));
        head->setUserUID(entry->id);
        name->set_text(entry->strNick + make_svr_name(entry->id));
        fit_width(*name, 380);
        power->set_text(std::to_string(entry->point));
    }

    void show_hero(const UserHeroRecord& record) const {
        hero->updateView({.mCfgID = record.mCfgID,
                          .mHeroLv = record.mHeroLv,
                          .mColor = record.mColor,
                          .mLvWake = record.mWakeLv,
                          .mHeroUseLv = record.mValLv},
                         LV_TYPE_VHA);
        if (record.mPower > 0)
            power->set_text(get_num_show_by_type(static_cast<double>(record.mPower), NUM_SHOW_TYPE7));
    }
};

struct HeroRankLayout {
    static constexpr auto kLayout = "hero/HeroRank";
    Node* holder;
    void bind(Binder& b) { b("listView", holder).row<HeroRankRow>(); }
};

class HeroRank : public BaseTip {
public:
    explicit HeroRank(int32_t unit) : ui_(load<HeroRankLayout>()), type_(RANK_HERO_OFFSET + unit) {
        table_.setBounceable(false);
        on_message(*this, [this](const JexMsgRankDetailDataMsgAck& part) { take_ranks(part); });
        listen(HERO_INFO_DETAIL, [this](const JexUserHeroGetRst& details) { take_hero(details); });
        JexSendMsgToS(JexMsgRankDetailDataMsg{type_, kRanksAsked});
    }

private:
    using Whose = std::pair<int64_t, int64_t>;  // player, hero

    void take_ranks(const JexMsgRankDetailDataMsgAck& part) {
        if (part.mRet != 0 || part.mType != type_) return;
        auto whole = arriving_.take(part.mRankItem, part.isLast());
        if (!whole) return;
        mRankData = std::move(*whole);
        table_.updateView(std::max(kLeastRanks, static_cast<int>(mRankData.size())));
    }

    void take_hero(const JexUserHeroGetRst& details) {
        if (details.mHeros.empty()) return;
        const Whose whose{details.mUid, details.mHeros.front().mDbID};
        mHeroData[whose] = details.mHeros.front();
        for (int index = 0; index < std::ssize(mRankData); ++index) {
            const RankItem& entry = mRankData[static_cast<size_t>(index)];
            if (entry.args.empty() || Whose{entry.id, entry.args.front()} != whose) continue;
            if (auto* seen = static_cast<RowNode<HeroRankRow>*>(table_.cellAtIndex(index))) fill(seen->row, index);
        }
    }

    void fill(const HeroRankRow& row, int index) {
        const RankItem* entry = index < std::ssize(mRankData) ? &mRankData[static_cast<size_t>(index)] : nullptr;
        row.show_rank(index + 1);
        row.show_player(entry);
        if (!entry || entry->args.empty()) return;
        if (const auto known = mHeroData.find({entry->id, entry->args.front()}); known != mHeroData.end()) {
            row.show_hero(known->second);
        } else {
            JexSendMsgToS(JexUserHeroGetReq{entry->id, entry->args});
        }
    }

    HeroRankLayout ui_;
    int32_t type_;
    Pages<RankItem> arriving_;
    std::vector<RankItem> mRankData;
    std::map<Whose, UserHeroRecord> mHeroData;
    TableView& table_ = add_row_table<HeroRankRow>(
        *ui_.holder, [this](HeroRankRow& row, int index) { fill(row, index); }, 5);
};

}  // namespace

void openHeroRank(int32_t unit) { open_one<HeroRank>(unit); }
