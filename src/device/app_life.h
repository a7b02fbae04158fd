#pragma once

#include <string>

std::string LCGetBuildVer();  // of this build of the client: "1.0.0"
std::string LCGetDeviceID();  // the same at every start, and nobody else's

/// What somebody asked the main loop to do between two frames, since nobody can do it from inside a callback.
enum class AppRequest { None, Restart, Relaunch, Exit };  // of several the later one in this row holds
AppRequest take_app_request();                            // once

void LCRestartClient();  // back to the very beginning, with a new session
/// Ends the program, or has it started anew. Phones don't let an app do that: there it gets a new session.
void LCExitGameApp(bool restart = false);
/// Ends all that the app holds, then the program takes its own place. The process stays the same, so whoever started
/// it goes on waiting. Returns only where that has failed.
void relaunch(char* const* command);

/// Signs the fields of a request to the web service.
std::string get_header_sign(const std::string& fields, const std::string& key, bool = false);

void set_keep_screen_on(bool on);
