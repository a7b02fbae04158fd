#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/button.h"

/// Plays a sound by its id. Music takes the place of the music before; the one that plays already goes on.
void play_sfx_audio(int32_t id);
void play_pre_music();    // what played before the last change, when a view that had its own music closes
int32_t playing_music();  // by its id; 0: none yet

/// For voices, never two at once. While one still speaks the next is refused, or with `stop` cuts it off. Returns
/// whether it was taken.
bool sfx_stop_before_play(int32_t id, bool stop = false);
void stop_sfx_sound();

// By file, also before any table is there: "gamesfx/space_bg.mp3"
void play_sfx_music(const std::string& file);
void play_sfx_sound(const std::string& file);

/// All buttons sound by themselves, unless their work does; only other widgets have to ask for a click. Which sound it
/// is tells their name: "btn_close" and "backBTN" lead out, "Button_sure" agrees, others click. Where it doesn't fit,
/// the layout says "close", "ok", "click" or "none".
void answer_button(const ButtonClick& click);
inline void play_public_click_sound() { play_sfx_audio(2010002); }
inline void play_public_back_sound() { play_sfx_audio(2010002); }
inline void play_sfx_space_close() { play_sfx_audio(2030020); }  // a touch beside a pop-up

/// How loud the player wants it, 0 to 1; kept across starts.
double get_music_vol();
double get_sound_vol();
void update_music_vol(double volume);  // heard at once
void update_sound_vol(double volume);  // from the next sound on

bool is_music_on();
bool is_sound_on();

void PauseAudioEngine();
void ResumeAudioEngine();  // unless the player has switched the music off
