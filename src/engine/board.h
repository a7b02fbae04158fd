#pragma once

#include "engine/image.h"

/// The ground of a pop-up: a nine-slice that lets nothing through but at its rim. What it will cover isn't drawn.
class Board : public Image {
public:
    using Image::Image;
    void draw(Canvas& canvas) override;
};
