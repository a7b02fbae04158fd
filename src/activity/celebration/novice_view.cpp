// The packs that a period of the celebration sells to new players.

#include "activity/celebration/novice.h"
#include "activity/celebration/windows.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "app/on_message.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/reward_row.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"
#include "protocol/opening_week.h"
#include "purchase/pack_shelf.h"
#include "purchase/price.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"

namespace {

Pack make_novice_pack(const ActCsvNoviceGift& row) {
    const int32_t bought = celebration().novice_packs_bought(row.mID);
    return {.product = row.mID,
            .name = row.mName,
            .rewards = as_rewards(row.mReward),
            .limit = row.mMaxNum,
            .bought = bought,
            .note = format_game_text(1604, "原价: %d", {row.mMaxPrice}) + "\n" +
                    format_game_text(1605, "限购: %d/%d", {bought, row.mMaxNum}),
            .full_price = row.mMaxPrice};
}

struct NoviceLayout {
    static constexpr auto kLayout = "activity/NoviceGift";
    Label *time, *held;
    Widget* balance;
    List* packs;
    void bind(Binder& b) { b("Label_time", time)("balance", balance)("txt_balance", held)("ListView_1", packs); }
};

class NoviceGiftView : public BaseTip {
public:
    NoviceGiftView() : ui_(load<NoviceLayout>()) {
        setLoginLog(false);
        show_balance(*ui_.balance, *ui_.held);
        on_message(*this, [this](const JexMsgActNoviceGiftDataMsgAck& packs) {
            if (packs.mRet == 0) updateView();
        });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == G_XSLB_SYS_ID) show_packs();
            if (activity == SID_ACT_KFQD && !rows_.empty()) updateView();
        });
        every(1, [this](double) { shelf_.set_open(is_open()); });
        if (celebration().knows_novice_packs()) updateView();
        if (!celebration().getKFQDData()) JexSendMsgToS(JexMsgActKFQinDianDataMsg{});
        JexSendMsgToS(JexMsgActNoviceGiftDataMsg{});
    }

private:
    void updateView() {
        end_ = end_of_novice_packs();
        count_down_to_end(*ui_.time, end_);
        shelf_.set_open(is_open());
        const int32_t period = day_of_novice_packs().mMonth;
        if (std::exchange(period_, period) != period) sort_packs();
        show_packs();
    }

    /// After a purchase each stays at its place.
    void sort_packs() {
        rows_ = get_novice_gift_list(period_);
        std::ranges::sort(rows_, {}, [](const ActCsvNoviceGift* row) {
            return std::pair{celebration().novice_packs_bought(row->mID) >= row->mMaxNum, row->mID};
        });
    }

    bool is_open() const { return get_local_time() < end_; }

    void show_packs() {
        std::vector<Pack> packs;
        for (const ActCsvNoviceGift* row : rows_) packs.push_back(make_novice_pack(*row));
        shelf_.show(std::move(packs));
    }

    NoviceLayout ui_;
    PackShelf shelf_{*ui_.packs, 0.1};
    std::vector<const ActCsvNoviceGift*> rows_;
    int32_t period_ = 0;
    int64_t end_ = 0;
};

}  // namespace

void createNoviceGiftView() { open_one<NoviceGiftView>(); }
