#pragma once

#include <cstdlib>

#include "app/view.h"
#include "engine/stage.h"
#include "tour.h"

/// Pictures of something that goes on by itself, so many seconds from now. MOMENTS=20,0.2,12 in the environment asks
/// for a film instead: from when, how far apart, how many.
inline void take_moments(const std::string& name, std::vector<double> moments, bool also_last = true) {
    double first = 0, apart = 0;
    int count = 0;
    if (const char* film = std::getenv("MOMENTS");
        film && std::sscanf(film, "%lf,%lf,%d", &first, &apart, &count) == 3) {
        moments.clear();
        for (int i = 0; i < std::max(count, 1); ++i) moments.push_back(first + apart * i);
    }
    for (size_t i = 0; i < moments.size(); ++i) {
        stage().step(moments[i] - (i > 0 ? moments[i - 1] : 0));
        await_pictures();
        if (also_last || i + 1 < moments.size()) take_picture(name + (i < 9 ? "_0" : "_") + std::to_string(i + 1));
    }
}

/// A visit to such a view.
template <class Make>
bool visit_moments(const std::string& name, Make make, std::vector<double> moments) {
    const auto open = [=] {
        show_view(Layer::Main, make());
        take_moments(name, moments, false);  // the visit takes that
    };
    return tour.visit(name, open, 0);
}
