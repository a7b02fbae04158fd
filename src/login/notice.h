#pragma once

#include <functional>
#include <string>
#include <string_view>

/// The operator's page with news, as a sheet to read. Coming back to the app closes it. `closed` is called once,
/// however it ends.
void show_login_notice(std::function<void()> closed = {});

/// The words of a small web page, with its headings coloured. Everything else of it is left out.
std::string read_web_page(std::string_view html);
