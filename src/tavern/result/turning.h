#pragma once

#include <cstddef>
#include <optional>

/// The order in which a draw's cards turn: one after another, resting while a hero steps forward, and without any show
/// once the player has hurried them.
class CardTurning {
public:
    explicit CardTurning(size_t cards = 0, bool animated = true) : cards_(cards), isNeedFP(animated) {}

    /// The card whose turn it is; none while they rest, and after the last one.
    std::optional<size_t> next() {
        if (isNeedShow || is_through()) return std::nullopt;
        return fpIdx++;
    }
    void rest() { isNeedShow = true; }
    void resume() { isNeedShow = false; }
    /// Whether that has changed anything. There is no way back.
    bool hurry() {
        if (!isNeedFP || isNeedShow) return false;
        isNeedFP = false;
        return true;
    }

    bool is_animated() const { return isNeedFP; }
    bool rests() const { return isNeedShow; }
    bool is_through() const { return fpIdx >= cards_; }
    size_t turned() const { return fpIdx; }
    double delayTime() const { return isNeedFP ? 0.15 : 0; }

private:
    size_t cards_, fpIdx = 0;
    bool isNeedFP, isNeedShow = false;
};
