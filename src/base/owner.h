#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

/// Holds one object of each type and ends them in reverse order of their making.
///
/// The client has two of them. `app()` owns what outlives a return to login: window, audio, settings, workers.
/// `session()` owns everything else, the player's data first of all; returning to login drops it and makes a new one,
/// so nothing needs resetting and nothing leaks into the next player's game. Each folder declares its own accessors:
///
///     inline BatOBJBag& get_battle_bag() { return session().get<BatOBJBag>(); }
class Owner {
public:
    Owner() = default;
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;
    ~Owner() { end(); }

    /// The object of this type, made on first use.
    template <class T>
    T& get() {
        if (T* held = find<T>()) return *held;
        return put(std::make_shared<T>());
    }

    /// The object of this type, or none when nobody has made it, or when it has ended already.
    template <class T>
    T* find() const {
        const size_t type = number_of<T>();
        return type < by_type_.size() ? static_cast<T*>(by_type_[type]) : nullptr;
    }

    /// Holds this object from now on, in place of an earlier one of its type.
    template <class T>
    T& put(std::shared_ptr<T> object) {
        T& held = *object;
        hold(number_of<T>(), std::move(object));
        return held;
    }

    /// Ends this one object before the others.
    template <class T>
    void drop() {
        hold(number_of<T>(), nullptr);
    }

    void end();

private:
    struct Held {
        size_t type;
        std::shared_ptr<void> object;
    };

    /// Each type has a small number of its own: every look at a table goes through `find`, thousands of times a frame.
    template <class T>
    static size_t number_of() {
        static const size_t number = next_number();
        return number;
    }
    static size_t next_number();
    void hold(size_t type, std::shared_ptr<void> object);

    std::vector<Held> held_;      // in the order of their making
    std::vector<void*> by_type_;  // the same, by number
};

Owner& app();
Owner& session();

/// Ends the session and starts an empty one. Only the main loop calls it, between two frames.
void renew_session();
