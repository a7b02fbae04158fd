#pragma once

#include <string_view>

#include "engine/picture.h"

/// A PNG or JPEG that came from outside, such as a picture of a web page. None where it is neither, is damaged, or has
/// more than `largest` pixels on a side: nobody can tell how much memory would be enough for it.
Picture read_outside_picture(const std::string& bytes, int largest);
