#pragma once

#include <string>

struct Certificate {
    std::string certificate, key;  // PEM
};

/// A certificate that this machine writes for itself, good for a day and for "localhost" only.
Certificate make_certificate();
