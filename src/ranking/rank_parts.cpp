#include "ranking/rank_parts.h"

#include "base/game_text.h"
#include "base/server_name.h"
#include "common/cells/player_row.h"
#include "common/kit/fit.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"

namespace {

constexpr int32_t kMedals = 3;

bool has_medal(int32_t rank) { return rank >= 1 && rank <= kMedals; }

template <NumShowType kind>
std::string short_score(int64_t point) {
    return get_num_show_by_type(static_cast<double>(point), kind);
}

void show_ranked_head(PlayerIconNode& head, const RankItem& entry, std::string_view frame) {
    head.updateView(head_of(entry.strIcon, frame));
    if (entry.id <= 0) head.clearPlayerInfo();
    head.setUserUID(entry.id);
    head.setIsCanClick(entry.id > 0);
}

void show_ranked_score(const RankScore& score, const RankItem& entry, const ScoreStyle& style) {
    score.show(entry.point, style);
    score.text->set_visible(entry.id > 0 || style.of_nobody);
}

}  // namespace

constinit const ScoreStyle plain_score{};
constinit const ScoreStyle floor_score{[](int64_t floor) { return format_game_text(1276, "第%d层", {floor}); }};
constinit const ScoreStyle stage_score{[](int64_t stage) { return format_game_text(1268, "第%d关", {stage}); }};
constinit const ScoreStyle power_score{short_score<NUM_SHOW_TYPE7>, "common/HY_zhanli.png"};
constinit const ScoreStyle damage_score{short_score<NUM_SHOW_TYPE8>};

std::string rank_name(const RankItem& entry) {
    return entry.id > 0 ? plain_line(entry.strNick) : get_game_text(1889, "虚位以待");
}

void RankScore::bind(Binder& b) { b("powerImg", icon)("Label_score", text); }

void RankScore::show(int64_t point, const ScoreStyle& style) const {
    icon->set_visible(style.icon != nullptr);
    if (style.icon) icon->set_picture(style.icon);
    text->set_text(style.text(point));
}

void RankPlace::bind(Binder& b) { b("Image_bg", ground)("Image_top", medal)("Label_num", number); }

void RankPlace::show(int32_t rank, std::string_view band) {
    const std::string place = std::to_string(rank);
    ground->set_picture("rank/phb_list_boxbg_" + (has_medal(rank) ? place : "4") + ".png");
    medal->set_visible(has_medal(rank));
    number->set_visible(!has_medal(rank));
    if (has_medal(rank)) return medal->set_picture("rank/phb_list_nub" + place + ".png");
    number->set_text(!band.empty() ? std::string(band) : rank > 0 ? place : get_game_text(30001017, "未上榜"));
    fit_width(*number, 110);
}

void RankRow::bind(Binder& b) {
    place.bind(b);
    score.bind(b);
    b("headView", head)("Label_name", name);
}

void RankRow::show(int32_t rank, const RankItem& entry, const ScoreStyle& style, ServerMarks marks) {
    place.show(rank);
    show_ranked_head(*head, entry, {});
    const std::string server = marks == ServerMarks::All         ? get_svr_name(entry.id, " ")
                               : marks == ServerMarks::Strangers ? make_svr_name(entry.id, " ")
                                                                 : "";
    name->set_text(server + rank_name(entry));
    name->set_color(theme_color(entry.id <= 0 ? "lilac" : has_medal(rank) ? "sun" : "paper"));
    show_ranked_score(score, entry, style);
}

void RankingList::bind(Binder& b) { b("ListView_26", area)("item_1", own).row<RankRow>(); }

void RankingList::show(const Ranking& ranking, const ScoreStyle& style, int32_t from) {
    own.show(ranking.own_rank, ranking.own(), style, marks);
    own.place.ground->parent()->set_visible(true);

    const auto* before = dynamic_cast<TableView*>(area->child("rows"));
    const Vec2 offset = before ? before->offset() : Vec2{};
    area->remove_children();
    TableView& rows = add_row_table<RankRow>(*area, [ranking, style, from, marks = marks](RankRow& row, int index) {
        row.show(from + index, ranking.at(static_cast<size_t>(from + index - 1)), style, marks);
    });
    const int32_t last = std::max(static_cast<int32_t>(ranking.places.size()), least_places);
    rows.updateView(std::max(last - from + 1, 0));
    rows.scroll_to(offset, 0);
}

void TopThree::Line::bind(Binder& b) { b("Label_info", name)("Label_info2", score); }
void TopThree::bind(Binder& b) { b.self(panel)("Panel_heroInfo{n}", lines); }

void TopThree::show(const Ranking& ranking, const ScoreStyle& style) {
    for (size_t i = 0; i < lines.size(); ++i) {
        const RankItem entry = ranking.at(i);
        lines[i].name->set_text(rank_name(entry));
        lines[i].score->set_text(entry.id > 0 ? style.text(entry.point) : "");
    }
}

void Podium::Step::bind(Binder& b) {
    score.bind(b);
    b("headView", head)("Label_name", name);
}
void Podium::bind(Binder& b) { b("Image_{n}", steps); }

void Podium::show(const Ranking& ranking, const ScoreStyle& style) {
    for (size_t i = 0; i < steps.size(); ++i) {
        const RankItem entry = ranking.at(i);
        show_ranked_head(*steps[i].head, entry, entry.strFrame);
        steps[i].name->set_text(rank_name(entry));
        show_ranked_score(steps[i].score, entry, style);
    }
}
