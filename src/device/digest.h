#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// All in lower-case hexadecimal digits.

std::string md5(std::string_view text);
std::string sha256(std::string_view text);
std::string sha256_of_file(const std::filesystem::path& path);  // "" where it can't be read
std::string hmac_sha256(std::string_view text, std::string_view key);

std::string random_digits(int bytes);  // that nobody can guess
