#include "tables/screen_height.h"

namespace {

double real_height = 1920;

}  // namespace

double usable_height() { return real_height; }
void set_usable_height(double height) { real_height = height; }
