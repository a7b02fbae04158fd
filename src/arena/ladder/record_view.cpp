// The last battles of an arena, the newest first. In the arena a lost one can be answered.

#include "arena/ladder/duel.h"
#include "arena/ladder/records.h"
#include "arena/ladder/views.h"
#include "arena/normal/model.h"
#include "arena/normal/tickets.h"
#include "base/server_name.h"
#include "base/times.h"
#include "common/kit/fill_list.h"
#include "common/kit/share_height.h"
#include "common/kit/view_slot.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/bag_update.h"

namespace {

struct RecordRow {
    static constexpr auto kTemplate = "Panel_11";
    Image *outcome, *arrow;
    Label *points, *name, *time;
    PlayerIconNode* head;
    Button *damage, *revenge;
    Widget* cost;
    void bind(Binder& b) {
        b("batTag", outcome)("valTag", arrow)("Label_12", points)("Label_14", name)("Label_14_0", time);
        b("Panel_13", head)("Button_17", damage)("Button_18", revenge)("cost", cost);
    }

    void show(const ArenaRecord& record, bool scored) {
        const BattleSummary summary(record);
        const bool won = summary.won_by(get_role_id());
        const auto change = summary.points_of(get_role_id());
        outcome->set_picture(won ? "arana/jjc_2_dzjl_cg.png" : "arana/jjc_2_dzjl_sb.png");
        arrow->set_picture(won ? "arana/jjc_2_dzjl_jt1.png" : "arana/jjc_2_dzjl_jt2.png");
        points->set_text(change || scored ? std::to_string(change.value_or(0)) : "");
        name->set_text(scored ? record.mTgName : record.mTgName + " " + make_svr_name(record.mTargetId));
        time->set_text(summary.time() ? get_off_line_str(*summary.time()) : "");
        show_head(*head, head_of(record.mTgHead, record.mTgHeadFrame), scored ? 0 : record.mTargetId);
        revenge->set_visible(!won && !scored);
        revenge->set_grey(!has_try());
        cost->set_visible(arena_model().get_areFreeNum() <= 0);
    }
};

struct RecordsLayout {
    static constexpr auto kLayout = "arena/BatRecord";
    List* list;
    Widget *window, *empty;
    TicketCounter tickets;
    void bind(Binder& b) {
        b("window", window)("ListView_10", list)("empty", empty)("tickets", tickets).row<RecordRow>();
    }

    void make_room(size_t records) const {
        constexpr float kRowHeight = 182, kLeast = 760, kMost = 1420;
        fit_height(*window, *list, kRowHeight * static_cast<float>(records), kLeast, kMost);
    }
};

class ArenaBatRecord : public BaseTip {
public:
    explicit ArenaBatRecord(int32_t arena) : ui_(load<RecordsLayout>()), arena_(arena) {
        ui_.tickets.whole->set_visible(!scored());
        ui_.tickets.serve();
        ui_.make_room(0);
        for (const auto* news : {&PVP_HURT_EVENT, &BAG_UPDATE}) listen(*news, [this] { initListView(); });
        every(60, [this](double) { initListView(); });  // "45分钟前"
        arena_records().sendBatRecordReq(arena);
    }

private:
    bool scored() const { return arena_ == BAT_SKND_PvP1; }

    void initListView() {
        const auto* records = arena_records().get_all_arena_records(arena_);
        if (!records) return;
        ui_.empty->set_visible(records->empty());
        ui_.make_room(records->size());
        fill_list(*ui_.list, records->size(),
                  [this, all = std::vector(records->rbegin(), records->rend())](size_t place) {
                      RecordRow& row = row_at<RecordRow>(*ui_.list, place);
                      row.show(all[place], scored());
                      row.damage->on_click([record = all[place]] { createPVPHurtView(record); });
                      row.revenge->on_click([this, record = all[place]] { take_revenge(record); });
                  });
    }

    /// The server hands over even a robot's team, and the record knows no power.
    void take_revenge(const ArenaRecord& lost) {
        if (!has_try_or_says(1232)) return;
        onClose();
        JexSendMsgToS(JxMsgBatAgainReq{arena_, lost.mBatId});
        arena_duels().challenge(
            arena_,
            {.mUid = lost.mTargetId, .mName = lost.mTgName, .mHead = lost.mTgHead, .mFrame = lost.mTgHeadFrame});
    }

    RecordsLayout ui_;
    int32_t arena_;
};

}  // namespace

void createArenaBatRecord(int32_t arena) { open_one<ArenaBatRecord>(arena); }
