#include "tables/screen_height.h"

namespace {

double real_height = 1920;

}  // namespace

double get_real_height() { return real_height; }
void set_real_height(double height) { real_height = height; }
