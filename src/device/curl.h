#pragma once

// Only the files that transfer something include this one.

#include <curl/curl.h>

#include <memory>
#include <string>

struct CloseCurl {
    void operator()(CURL* curl) const { curl_easy_cleanup(curl); }
};
using Curl = std::unique_ptr<CURL, CloseCurl>;

/// A transfer from this address, which must have passed `is_safe_address`.
Curl open_curl(const std::string& url);
