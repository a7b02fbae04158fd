#pragma once

#include <array>

#include "engine/layout.h"
#include "ranking/collector.h"

class Image;
class Label;
class PlayerIconNode;
class TableView;

// The pieces of the kit that show a ranking. A layout's struct holds and binds them like widgets.

/// How the scores of a ranking are written.
struct ScoreStyle {
    std::string (*text)(int64_t point) = [](int64_t point) { return std::to_string(point); };
    const char* icon = nullptr;  // before the number
    bool of_nobody = true;       // a vacant place has one, too: 0
};
extern const ScoreStyle plain_score, floor_score, stage_score;  // 1200, 第12层, 第12关
extern const ScoreStyle power_score, damage_score;              // 120万, the first with swords before it

/// "rank_score": a score with its icon.
struct RankScore {
    Image* icon;
    Label* text;
    void bind(Binder& b);
    void show(int64_t point, const ScoreStyle& style) const;
};

/// "rank_place": the ground of a row and its place, a medal for the first three. Rows of rewards by rank begin so too.
struct RankPlace {
    Image *ground, *medal;
    Label* number;
    void bind(Binder& b);
    void show(int32_t rank, std::string_view band = {});  // 0 is "未上榜"; a band, "4-10", stands for the number
};

/// Whose names have their server before them.
enum class ServerMarks { All, Strangers, None };

/// "rank_row": place, face, name and score. A touch on the face opens that player's card.
struct RankRow {
    static constexpr auto kTemplate = "rank_row";
    RankPlace place;
    PlayerIconNode* head;
    Label* name;
    RankScore score;
    void bind(Binder& b);
    /// Id 0 is "虚位以待".
    void show(int32_t rank, const RankItem& entry, const ScoreStyle& style, ServerMarks marks = ServerMarks::All);
};

/// "ranking_list": the places, and below them the player's own row.
struct RankingList {
    Widget* area;
    RankRow own;
    ServerMarks marks = ServerMarks::All;
    int32_t least_places = 10;  // also where fewer are taken
    void bind(Binder& b);
    /// From this rank on: 4 below a podium. The own row has the ranking's `own_rank`.
    void show(const Ranking& ranking, const ScoreStyle& style, int32_t from = 1);
};

/// "top_three": the best three in a small panel. `panel` is for a touch that leads to the whole ranking.
struct TopThree {
    struct Line {
        Label *name, *score;
        void bind(Binder& b);
    };
    Widget* panel;
    std::array<Line, 3> lines;
    void bind(Binder& b);
    void show(const Ranking& ranking, const ScoreStyle& style);
};

/// "podium": the best three with their faces, each on a step.
struct Podium {
    struct Step {
        PlayerIconNode* head;
        Label* name;
        RankScore score;
        void bind(Binder& b);
    };
    std::array<Step, 3> steps;
    void bind(Binder& b);
    void show(const Ranking& ranking, const ScoreStyle& style);
};

std::string rank_name(const RankItem& entry);  // without the server; "虚位以待" for nobody
