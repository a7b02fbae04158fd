#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <typeindex>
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
        return static_cast<T*>(find(typeid(T)));
    }

    /// Holds this object from now on, in place of an earlier one of its type.
    template <class T>
    T& put(std::shared_ptr<T> object) {
        T& held = *object;
        hold(typeid(T), std::move(object));
        return held;
    }

    /// Ends this one object before the others.
    template <class T>
    void drop() {
        hold(typeid(T), nullptr);
    }

    void end();

private:
    struct Held {
        std::type_index type;
        std::shared_ptr<void> object;
    };

    void* find(std::type_index type) const;
    void hold(std::type_index type, std::shared_ptr<void> object);

    std::vector<Held> held_;
};

Owner& app();
Owner& session();

/// Ends the session and starts an empty one. Only the main loop calls it, between two frames.
void renew_session();
