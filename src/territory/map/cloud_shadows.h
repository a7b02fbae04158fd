#pragma once

#include "engine/node.h"
#include "engine/picture.h"

/// The clouds over the island: only their shadows are seen, drifting over everything.
class CloudShadows : public Node {
public:
    explicit CloudShadows(Size land);

    void tick(double dt) override;
    void draw(Canvas& canvas) override;

private:
    Picture cloud_;
    double way_ = 0;
};
