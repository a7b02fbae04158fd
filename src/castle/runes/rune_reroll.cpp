#include <optional>

#include "app/layers.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "castle/runes/rune_decompose.h"
#include "castle/runes/rune_parts.h"
#include "castle/runes/rune_views.h"
#include "castle/sounds.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/check_box.h"
#include "player/battle_bag.h"
#include "tables/rune_rules.h"

namespace {

struct RerollRow {
    static constexpr auto kTemplate = "choice";
    Widget* row;
    RuneLine line;
    CheckBox* tick;
    void bind(Binder& b) {
        b.self(row)("CheckBox_39", tick);
        line.bind(b);
    }
};

struct RuneClearLayout {
    struct Side {
        ItemNode* cell;
        Label* name;
        Widget* list;
        void bind(Binder& b) { b("item_node", cell)("txt_name", name)("ListView_107", list); }
    };

    static constexpr auto kLayout = "castle/RuneClear";
    Side socketed, source;
    Button* reroll;
    void bind(Binder& b) { b("Panel_left", socketed)("Panel_right", source)("Button_clear", reroll).row<RerollRow>(); }
};

/// Moves one extra attribute from a rune of the bag, on the right, onto the one in the slot, on the left.
class RuneClear : public BaseTip {
public:
    explicit RuneClear(RuneRef source);

private:
    struct Side {
        std::vector<RuneAdded> extras;  // as they were shown
        std::vector<CheckBox*> ticks;
        std::optional<size_t> chosen;

        const RuneAdded* extra(size_t line) const { return line < extras.size() ? &extras[line] : nullptr; }
        void choose(std::optional<size_t> line);
    };

    bool refresh();
    Side fill(const RuneClearLayout::Side& panel, const QvBagRune& rune, int32_t stars, size_t lines,
              void (RuneClear::*touch)(size_t));
    std::optional<size_t> line_like_wanted() const;
    void show_ready() { ui_.reroll->set_grey(!left_.chosen || !right_.chosen); }
    void touch_socketed(size_t line);
    void touch_source(size_t line);
    void reroll();
    void on_rerolled(const JexRuneClearMsgAck& done);

    RuneRef source_;
    int32_t socketed_ = 0;
    RuneClearLayout ui_;
    RequestButton request_{{ui_.reroll}};
    Side left_, right_;
};

void RuneClear::Side::choose(std::optional<size_t> line) {
    chosen = line;
    for (size_t i = 0; i < ticks.size(); ++i) ticks[i]->set_selected(line == i);
}

RuneClear::RuneClear(RuneRef source) : source_(source), ui_(load<RuneClearLayout>()) {
    ui_.reroll->on_click([this] { reroll(); });
    on_message(*this, [this](const JexRuneClearMsgAck& done) { on_rerolled(done); });
    refresh();
}

bool RuneClear::refresh() {
    const QvBagRune *source = source_.find(), *socketed = socketed_rune(source_.kind);
    if (!source || !socketed) return false;
    socketed_ = socketed->mDbID;
    const RuneSlot* slot = get_battle_bag().get_rune_slot_item(source_.kind);
    left_ = fill(ui_.socketed, *socketed, slot ? slot->mMaxStarLv : 0, static_cast<size_t>(getMaxAddNum()),
                 &RuneClear::touch_socketed);
    right_ = fill(ui_.source, *source, 0, source->mAddAttrList.size(), &RuneClear::touch_source);
    show_ready();
    return true;
}

RuneClear::Side RuneClear::fill(const RuneClearLayout::Side& panel, const QvBagRune& rune, int32_t stars, size_t lines,
                                void (RuneClear::*touch)(size_t)) {
    panel.cell->updateView({.mCfgID = rune.mCfgID, .mStar = stars});
    panel.name->set_text(rune.get_item_cfg() ? rune.get_item_cfg()->mRuneName : "");
    panel.list->remove_children();
    Side side{.extras = rune.mAddAttrList};
    for (size_t i = 0; i < lines; ++i) {
        const RerollRow& row = panel.list->add(make_row<RerollRow>(*panel.list)).row;
        const auto number = static_cast<int32_t>(i) + 1;
        const bool filled = side.extra(i) && is_filled(*side.extra(i));
        const bool open = filled || number <= getOpenNum(grade_of(rune));
        if (filled) {
            row.line.show(*side.extra(i));
        } else {
            row.line.show_note(open ? "空属性" : format_text("装备%d阶符文后解锁", {getOpenGrade(number)}));
        }
        row.tick->set_visible(open);
        row.tick->set_touch_enabled(false);  // the whole row is touched
        if (open) {
            row.row->on_click([this, touch, i] {
                (this->*touch)(i);
                show_ready();
            });
        }
        side.ticks.push_back(row.tick);
    }
    return side;
}

std::optional<size_t> RuneClear::line_like_wanted() const {
    const RuneAdded& wanted = right_.extras[*right_.chosen];
    for (size_t i = 0; i < left_.extras.size(); ++i) {
        if (is_same_attr(left_.extras[i], wanted)) return i;
    }
    return std::nullopt;
}

void RuneClear::touch_socketed(size_t line) {
    if (left_.chosen == line) return left_.choose({});
    if (!right_.chosen) return show_tips_pop(get_game_text(44002031, "请选择一条想要的属性"));
    if (line_like_wanted()) return show_tips_pop(get_game_text(44002034, "已有相同的属性"));
    left_.choose(line);
}

void RuneClear::touch_source(size_t line) {
    if (right_.chosen == line) return left_.choose({}), right_.choose({});
    if (!is_filled(right_.extras[line])) return show_tips_pop(get_game_text(44002031, "请选择一条想要的属性"));
    right_.choose(line);
    if (const auto same = line_like_wanted()) return left_.choose(same);
    for (size_t i = 0; i < left_.ticks.size(); ++i) {
        if (left_.ticks[i]->visible() && !left_.extra(i)) return left_.choose(i);
    }
}

void RuneClear::reroll() {
    if (request_.waits()) return;
    if (!right_.chosen) return show_tips_pop(get_game_text(44002031, "请选择一条想要的属性"));
    if (!left_.chosen) return show_tips_pop(get_game_text(44002032, "请选择一条想要替换的属性"));
    const RuneAdded &wanted = right_.extras[*right_.chosen], *replaced = left_.extra(*left_.chosen);
    const JexRuneClearMsg ask{.mType = source_.kind,
                              .mSrcLogicId = source_.id,
                              .mSrcAttrIndex = wanted.key,
                              .mDescLogicId = socketed_,
                              .mDescAttrIndex = replaced ? replaced->key : static_cast<int32_t>(left_.extras.size())};
    const bool worse = replaced && get_attr_priority(replaced->mExtraId) > get_attr_priority(wanted.mExtraId);
    after_question(worse ? get_game_text(44002035, "品质低") : "", [self = Weak<RuneClear>(this), ask] {
        if (self) self->request_.send(ask);
    });
}

void RuneClear::on_rerolled(const JexRuneClearMsgAck& done) {
    if (rune_request_failed(done.kId, done.mRet)) return;
    play_sfx_audio(kSoundRune);
    source_.id = done.mNewSrcObj.mDbID;
    const QvBagRune* source = source_.find();
    if (source && has_extras(*source) && refresh()) return;
    remove();
    if (!source || has_extras(*source) || !source->get_item_cfg()) return;
    const int64_t yield = salvage_yield(*source->get_item_cfg(), 1).mCount;
    decompose_one_rune(source_, format_game_text(44002043, "品质低", {yield}));
}

}  // namespace

void open_rune_reroll(RuneRef source) {
    if (source.find() && socketed_rune(source.kind)) add_to_main_center(make_node<RuneClear>(source));
}
