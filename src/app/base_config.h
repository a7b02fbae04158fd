#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// What the build and whoever runs it tell the client before anything else: where its servers are, which resources it
/// ships with, some switches. Read at the start of a session from "tables/acfgqv.csv" and then "dororu.csv", whose
/// values win; both have the columns `qvkey` and `value`. An update's files change only what they name.
///
/// An empty value counts as a missing one.
std::string get_base_cfg_value(std::string_view key);
std::string get_build_cfg_value(std::string_view key);             // whatever updates have made of it
bool is_base_cfg_on(std::string_view key, bool fallback = false);  // "1"

inline std::string get_verinf_url() { return get_base_cfg_value("VerInfUrl"); }
std::string get_pack_url();      // of the list of parts; "" where the build holds every resource
std::string get_notice_url();    // of the page with news, for this channel
std::string get_channel_type();  // the shop that the build comes from
std::string get_login_img();     // behind the choice of a server; "" for none
bool is_use_uiqv();              // whether layouts come from our own files first
bool rand_acc_on();              // whether the client makes itself an account

/// Whether this is the build of people who make the game. It makes itself an account and takes its channel from the
/// configuration, its debug buttons are there from the start, and the chat knows the word that brings them up.
bool is_development_build();

/// The version of the resources: what the build shipped with, or what was installed since.
int32_t get_cur_res_ver();
bool write_res_ver(int32_t version);  // below 1: forgets what was installed; false where it can't be kept

/// The build that ran here before this start; "" at the first one.
const std::string& get_pre_ver();

/// The settings' group of the device.
inline std::string get_def_cfg() { return {}; }

/// The player has chosen another server inside the game, and the next login goes straight there. Outlives a restart.
void SetGSwitchOn(bool on);
bool GetGSwitchOn();

/// At the start of a session, before anything asks for a text, a layout or a server.
void apply_base_config();
