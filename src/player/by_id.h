#pragma once

#include <map>
#include <unordered_map>

/// Things by their id: gone through in its order, and found at once among thousands. They stay where they are while
/// others come and go.
template <class Id, class Thing>
class ById {
public:
    ById() = default;
    ById(ById&&) noexcept = default;
    ById& operator=(ById&&) noexcept = default;

    /// The thing under this id, and whether it is new: one that was there already stays.
    std::pair<Thing&, bool> add(Id id, Thing thing) {
        const auto [place, is_new] = things_.try_emplace(id, std::move(thing));
        if (is_new) places_[id] = &place->second;
        return {place->second, is_new};
    }
    void remove(Id id) {
        places_.erase(id);
        things_.erase(id);
    }

    Thing* find(Id id) {
        const auto place = places_.find(id);
        return place == places_.end() ? nullptr : place->second;
    }
    const Thing* find(Id id) const {
        const auto place = places_.find(id);
        return place == places_.end() ? nullptr : place->second;
    }

    auto begin() { return things_.begin(); }
    auto begin() const { return things_.begin(); }
    auto end() { return things_.end(); }
    auto end() const { return things_.end(); }
    bool empty() const { return things_.empty(); }

private:
    std::map<Id, Thing> things_;
    std::unordered_map<Id, Thing*> places_;  // into things_
};
