#include "activity/hunt/board.h"

#include "activity/hunt/shuffle.h"
#include "activity/kit/event_sounds.h"
#include "activity/kit/highlight_run.h"
#include "app/bubble.h"
#include "app/effects.h"
#include "base/random.h"
#include "common/cells/flights.h"
#include "common/cells/item_cell.h"
#include "common/kit/names.h"
#include "engine/image.h"
#include "engine/skeleton.h"
#include "tables/activity/treasure.h"

namespace {

enum BoardZ { kCoverZ = 1, kFindZ = 5, kBurstZ = 10, kMultiplierZ = 1000 };

Owned<Image> make_sized_image(const std::string& picture, Size size) {
    auto image = make_node<Image>(picture);
    image->set_size(size);
    return image;
}

Owned<ItemNode> make_find(ItemCount thing, Size size) {
    auto cell = create_click_node_item({thing.mCfgID, thing.mCount});
    cell->fit_into(size);
    return cell;
}

}  // namespace

HuntBoard::HuntBoard(Node& board, Touches touches) : board_(board), touches_(std::move(touches)) {}

Size HuntBoard::cell_size() const { return {board_.size().w / kHuntSide - 8, board_.size().h / kHuntSide - 8}; }

Vec2 HuntBoard::centre(Vec2 at) const {
    const Size whole = board_.size();
    return {(at.x + 0.5f) * whole.w / kHuntSide, whole.h - (at.y + 0.5f) * whole.h / kHuntSide};
}

Vec2 HuntBoard::centre(size_t cell) const {
    return centre(Vec2{static_cast<float>(cell % kHuntSide), static_cast<float>(cell / kHuntSide)});
}

template <class T>
T& HuntBoard::put(Owned<T> node, size_t cell, int z) {
    node->set_anchor({0.5f, 0.5f});
    node->set_position(centre(cell));
    return board_.add(std::move(node), z);
}

void HuntBoard::make_covers() {
    for (size_t cell = 0; cell < kHuntCells; ++cell) {
        put(make_sized_image("activity/hunt/hollow.png", cell_size()), cell, 0);
        Image& cover = put(make_node<Image>(), cell, kCoverZ);
        cover.set_size(cell_size());
        cover.set_name("sel_icon" + std::to_string(cell + 1));
        cover.on_click([this, cell] { touches_.cover(cell); });
        places_[cell].cover = &cover;
    }
    renew_covers();
}

void HuntBoard::renew_covers() {
    for (const Place& place : places_)
        place.cover->set_picture("activity/dailyAct/rchdRK_xbyj_ys" + std::to_string(LCRandAB(1, 3)) + ".png");
}

void HuntBoard::show(const HuntLayer& layer, const std::vector<ItemCount>& treasures) {
    if (!places_.front().cover) make_covers();
    for (size_t cell = 0; cell < kHuntCells; ++cell) {
        Place& place = places_[cell];
        place.cover->set_visible(layer.is_playing() && layer.selList[cell].kind == HuntCell::Covered);
        if (place.preview && (layer.is_playing() || cell < kHuntTreasures)) place.preview->remove();
        if (!place.preview && !layer.is_playing()) place.preview = &put(make_preview(cell, treasures), cell, kCoverZ);
    }
    show_gates(layer);
}

Owned<Node> HuntBoard::make_preview(size_t cell, const std::vector<ItemCount>& treasures) const {
    if (cell >= kHuntTreasures) {
        const int32_t coin = TreasureHunt::row() ? TreasureHunt::row()->mCoinID : 0;
        auto icon = make_sized_image(getItemIconByCfgID(coin), {cell_size().w * 0.66f, cell_size().h * 0.66f});
        add_base_tip2(icon.get(), coin);
        return icon;
    }
    const ItemCount treasure = number_at(treasures, cell);
    if (treasure.mCount <= 0) return make_sized_image("activity/hunt/unknown.png", cell_size());
    auto chosen = make_find(treasure, cell_size());
    chosen->showAnimKuang(true);
    return chosen;
}

void HuntBoard::show_gates(const HuntLayer& layer) {
    for (size_t cell = 0; cell < kHuntCells; ++cell) {
        Weak<>& gate = places_[cell].gate;
        const bool open = layer.selList[cell].kind == HuntCell::Gate;
        if (gate && !open) gate->remove();
        if (gate || !open) continue;
        Image& arch = put(make_sized_image("activity/hunt/gate.png", cell_size()), cell, kCoverZ);
        arch.set_name("chuansongmen");
        arch.on_click(touches_.gate);
        Skeleton& swirl = arch.add(CreateSkeletonAnimation("atlres/uiskle/ui_tiankongzhicheng", "lanse", true));
        swirl.set_scale(0.4f);
        swirl.set_position({cell_size().w / 2, cell_size().h / 2});
        gate = &arch;
    }
}

void HuntBoard::close_cover(size_t cell) {
    if (places_[cell].preview) places_[cell].preview->remove();
    places_[cell].cover->set_visible(true);
}

void HuntBoard::play_start(std::function<void()> done) {
    constexpr size_t kPairs = kHuntCells / 2;
    const HighlightRun closing{
        .places = kPairs, .target = kPairs - 1, .step = 0.02, .rest = 0, .curve = RunCurve::SineIn};
    const auto close_pair = [this](size_t cell) {
        close_cover(cell);
        close_cover(kHuntCells - 1 - cell);
    };
    board_.run(sequence({closing.play(close_pair, {}), wait(2), call(std::move(done))}));

    constexpr double kDance = std::end(kShuffleFigureEnds)[-1];
    board_.run(change(kDance, [this](Node&, float part) {
        for (size_t cell = 0; cell < kHuntCells; ++cell) {
            const auto column = static_cast<int>(cell % kHuntSide), row = static_cast<int>(cell / kHuntSide);
            places_[cell].cover->set_position(centre(place_in_shuffle(column, row, kDance * part)));
        }
    }));
    for (const double end : kShuffleFigureEnds) {
        board_.after(end - 0.3, [] { play_sfx_audio(kStonesDanceSound); });
        board_.after(end, [this] { renew_covers(); });
    }
}

void HuntBoard::press(size_t cell, std::function<void()> done) {
    places_[cell].cover->run(sequence({scale_to(0.2, 1.05f), scale_to(0.1, 1.f), call(std::move(done))}));
}

void HuntBoard::shake(size_t cell, std::function<void()> done) {
    const Vec2 home = centre(cell);
    const auto leg = [home](Vec2 off, float scale) {
        return parallel({move_to(0.05, home + off), scale_to(0.05, scale)});
    };
    const Action once = sequence({leg({5, 5}, 0.9f), leg({}, 1), leg({-5, 5}, 1.1f), leg({}, 1)});
    places_[cell].cover->run(sequence({repeat(once, 3), call(std::move(done))}));
}

void HuntBoard::reveal(size_t cell, ItemCount found, bool coins, std::function<void()> done) {
    places_[cell].cover->set_visible(false);
    play_sfx_audio(coins ? kStoneTurnSound : kGateOpenSound);
    if (!burst_) burst_ = &board_.add(make_skeleton("atlres/uiskle/tubiao_bao"), kBurstZ);
    burst_->set_scale(1.2f);
    burst_->set_position(centre(cell));
    burst_->setAnimation(0, "tubiao_bao", false);
    if (coins && found.mCount > 1) raise_multiplier(cell, found.mCount);

    ItemNode& thing = put(make_find(found, cell_size()), cell, kFindZ);
    thing.set_visible(false);
    const auto fly = [&thing, done = std::move(done)] {
        show_pickup_gold_atlas(thing);
        if (done) done();
    };
    thing.run(sequence({wait(0.3), ::show(true), wait(0.2), call(fly), remove_self()}));
}

void HuntBoard::raise_multiplier(size_t cell, int64_t count) {
    Image& sign = put(make_node<Image>("activity/dailyAct/X" + std::to_string(count) + ".png"), cell, kMultiplierZ);
    sign.set_position(centre(cell) + Vec2{-30, 80});
    sign.set_scale(0.5f);
    sign.run(sequence({ease_sine_out(parallel({scale_to(0.5, 1.f), move_by(0.5, {-30, 95})})), remove_self()}));
}
