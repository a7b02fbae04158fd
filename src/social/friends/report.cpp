// A report about another player: any of four reasons, and some words.

#include "app/on_message.h"
#include "app/root_node.h"
#include "app/view.h"
#include "base/log.h"
#include "common/kit/request_button.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/check_box.h"
#include "protocol/friends.h"
#include "social/friends/windows.h"

namespace {

struct ReportLayout {
    static constexpr auto kLayout = "social/FriendsReport";
    std::array<CheckBox*, 4> reasons;
    TextEntry words;
    Button* report;
    void bind(Binder& b) { b("CheckBox_{n}", reasons)("TextField_58", words)("Button_report", report); }
};

class FriendsReport : public BaseTip {
public:
    explicit FriendsReport(int64_t player) : ui_(load<ReportLayout>()) {
        ui_.report->on_click([this, player] { asking_.send(JxReportPlayerMsg{player, reasons(), ui_.words.text()}); });
        on_message(*this, [](const JxReportPlayerMsgAck& reply) {
            if (reply.mRet != 0) return log_line(reply.kName, "msg error ret = " + std::to_string(reply.mRet));
            show_tips_pop(1638, "举报成功");
        });
    }

private:
    int32_t reasons() const {
        int32_t bits = 0;
        for (size_t i = 0; i < ui_.reasons.size(); ++i) bits |= ui_.reasons[i]->selected() << i;
        return bits;
    }

    ReportLayout ui_;
    RequestButton asking_{{ui_.report}};
};

}  // namespace

void show_report(int64_t player) { show_view(Layer::Main, make_node<FriendsReport>(player)); }
