#pragma once

#include <string>

#include "engine/node.h"

// How the bounce game writes its points. 1500 is:

std::string number_as_km(double number);   // "1.50K"
std::string number_to_k_m(double number);  // "1.5K"
std::string number_to_10k(double number);  // "1500", since K begins at ten thousand; there is no M

// The last two as pictures, in one of the styles of digits.
Owned<Node> number_to_km_img_with(int style, double number, const std::string& prefix);
Owned<Node> number_to_10km_img_with(int style, double number, const std::string& prefix);
