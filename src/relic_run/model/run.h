#pragma once

#include "base/event.h"
#include "base/owner.h"
#include "protocol/relic_run_event.h"
#include "relic_run/model/check.h"
#include "relic_run/model/pool.h"

/// The server's word on a room that was chosen or passed.
struct RoomNews {
    RoomAt at;
    RelicRoomState mState = CNY_ROOM_INIT;
    bool mReset = false;  // the server is behind: floors above it count no longer
    int32_t mRltOP = 0;
    std::string mInfo;
    bool mbCnyEnd = false;  // the run is cleared
};
struct RoomResultNews {
    RoomAt at;
    int32_t mRltOP = 0;
    std::vector<QvYJCardCFG> cards = {};  // that have joined
};

inline constexpr EventKey<> RELIC_RUN_UPDATE{"RelicRunUpdate"};  // rooms, prizes or the castle: look again
inline constexpr EventKey<RoomNews> EVN_MSG_748{"CustomCnyMsgRlt748"};
inline constexpr EventKey<RoomResultNews> EVN_MSG_758{"CustomCnyMsgRlt758"};
inline constexpr EventKey<bool> EVN_CNY_ENTRY{"CustomShowCnyEntry"};  // the map shows, or a battle covers it
inline constexpr EventKey<RoomAt> EVN_CNY_WIN{"CustomCnyResultWin"};
inline constexpr EventKey<int64_t> EVN_CNY_CLOSE_SEL{"CustomCnyCloseSel"};  // this prize has been taken
inline constexpr EventKey<> EVN_CNY_REFNUM{"CustomCnyRefNum"};              // a room has brought items

/// What a room has brought that the player should see.
struct RoomGains {
    std::vector<std::vector<CfgCountPair>> items;  // a reward window for each list
    std::vector<QvYJCardCFG> cards;
};

/// One run, without any view: the way up, the castle, the cards, and what each of the server's replies does to them.
/// It is filled when its screen opens; screen, map and dialogs read it and use its verbs.
class RelicRun : public QvYJCheck {
public:
    /// In place of all that it knew, also after a fault. Whoever waits across this compares the `number`.
    RunFault update_yij_data(const QvYJSvrInf& record, int32_t reset_flag = 0);
    int number() const { return number_; }

    const RunCastle& castle() const { return castle_; }
    const RunLevels& levels() const { return levels_; }
    const CardPool& pool() const { return pool_; }
    bool has_cards() const { return has_cards_; }  // all have come, so a battle finds whom the player may place
    const std::vector<QvYJCardCFG>& get_all_help_crds() const { return mHelpCrd; }
    std::optional<QvYJCardCFG> prize_card(int64_t card) const;     // as it would join
    bool can_fast_bat() const { return get_yj_join_count() > 1; }  // battles can be skipped

    // Verbs that send
    void change_open_to_run(RoomAt at);  // the floor changes at once
    void ntf_server_field_pass(RoomAt at) const;
    /// Nothing is sent while the revive before is still under way: each costs a ticket.
    void revive();
    void save_out_hero_hp(const std::vector<RelicCardHealth>& heroes);

    void set_castle_share(double share) { castle_.set_share_left(share); }

    // The replies
    void take(const QvYJSCCrdPol& part);
    void take(const QvYJSCHelpCrd& squad);
    void take(const QvYJSCCrdSelPol& offer);
    bool take(const QvYJSCCardSel& choice);    // false: refused
    bool take(const QvYJSCBuyTicket& revive);  // false: refused
    RoomNews take(const QvYJSCFieldOP& reply);
    RoomGains apply_yij_events_param(const QvYJSCEvent& results);  // whatever its code says

private:
    struct Results;
    void send_field_op_msg(RelicRoomState operation, RoomAt at) const;

    int number_ = 0;
    RunCastle castle_;
    RunLevels levels_;
    CardPool pool_;
    bool has_cards_ = false;
    std::vector<QvYJCardCFG> mHelpCrd;
};

inline RelicRun& relic_run() { return session().get<RelicRun>(); }

// What the player has in his bag
int32_t yj_ticket_item();  // revives the castle
int64_t get_yj_tick_count();
int64_t get_yj_signed_count();  // stamps, which the run's shops take
