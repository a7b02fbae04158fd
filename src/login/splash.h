#pragma once

#include <functional>

#include "app/view.h"

/// The first thing that a player sees: advice for his health, for a second. The login screen wakes up behind it.
class QvSplash : public QVBaseUI {
public:
    explicit QvSplash(std::function<void()> prepaire_login);

private:
    void on_login_prepaire();
    void on_fade_out();

    std::function<void()> prepaire_login_;
};
