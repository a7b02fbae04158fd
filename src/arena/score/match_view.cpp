// The search for an opponent: faces flip until the server has found one.

#include "arena/ladder/duel.h"
#include "arena/ladder/views.h"
#include "arena/score/model.h"
#include "arena/score/stages.h"
#include "arena/score/views.h"
#include "base/random.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/action.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/unit.h"

namespace {

constexpr double kFlipSeconds = 0.1, kSuspense = 2, kIntroduction = 1;
constexpr int kFlipsBeforeGivingUp = 50;

struct MatchSide {
    Widget* whole;
    PlayerIconNode* head;
    Label *name, *points;
    Image* stage;
    Widget* unknown;
    void bind(Binder& b) {
        b.self(whole)("Image_7", head)("Label_18", name)("Label_20", points)("Image_16", stage)("Image_16_1", unknown);
    }

    void show(const std::string& player, const HeadDT& face, int32_t score) {
        show_head(*head, face);
        name->set_text(player);
        points->set_text(std::to_string(score));
        stage->set_picture(getScoreStageImg(score));
        stage->set_visible(true);
        unknown->set_visible(false);
    }

    void slide_in(float from) {
        whole->set_position(whole->position() + Vec2{from, 0});
        whole->run(move_by(0.2, {-from, 0}));
    }
};

struct MatchLayout {
    static constexpr auto kLayout = "arena/PVPView";
    MatchSide own, other;
    void bind(Binder& b) { b("Image_2", own)("Image_1", other); }
};

class MatchView : public BaseTip {
public:
    MatchView() : BaseTip(Lock::No, false), ui_(load<MatchLayout>(Fit::Centre)) {
        ui_.own.show(get_battle_bag().mNick, own_head(), score_model().get_areScore());
        ui_.own.slide_in(-kDesignSize.w);
        ui_.other.slide_in(kDesignSize.w);
        ui_.other.head->showLvInfo(false);
        every(
            kFlipSeconds, [this](double) { flip(); }, "flip");
        listen(MATCH_RESULT, [this](const ArenaUser& opponent) {
            after(
                kSuspense, [this, opponent] { reveal(opponent); }, "reveal");
        });
        listen(DUEL_OPENS, [this] { remove(); });
        listen(DUEL_FAILED, [this] { give_up(); });
        listen(EVN_RECONNECTED, [this] { give_up(); });  // what was asked for won't come any more
    }

    void onClose() override {
        if (randCount >= kFlipsBeforeGivingUp) give_up();
    }

private:
    void flip() {
        ++randCount;
        const auto& heroes = get_unit_kind_data(OBJT_HERO);
        if (heroes.empty()) return;
        ui_.other.head->setHeadTexture(heroes[static_cast<size_t>(LCRandAB(0, std::ssize(heroes) - 1))]->key());
    }

    void reveal(const ArenaUser& opponent) {
        stop_timer("flip");
        ui_.other.show(opponent.mName, head_of(opponent.mHead, opponent.mFrame), opponent.mWinPoint);
        after(kIntroduction, [opponent] { arena_duels().challenge(BAT_SKND_PvP1, opponent); });
    }

    void give_up() {
        arena_duels().forget();
        remove();
        show_pop_tips("匹配失败");
    }

    MatchLayout ui_;
    int randCount = 0;
};

}  // namespace

void createMatchView() { open_one<MatchView>(); }
