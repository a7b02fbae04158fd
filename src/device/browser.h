#pragma once

#include <functional>
#include <string>

#include "base/event.h"

/// Opens a page outside the client. Only http and https: an address may come from the server. False where it is none.
bool browser_open_url(const std::string& url);

/// This page hasn't opened: there is no browser, or it doesn't start.
inline constexpr EventKey<std::string> EVN_NO_BROWSER{"NoBrowser"};
void watch_browsers();  // every tick: some fail later

void set_browser(std::function<void(const std::string& url)> browser);  // for tests
