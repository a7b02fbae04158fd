#pragma once

#include <filesystem>

#include "synth.h"

/// Writes a sound as Ogg Vorbis.
bool write_ogg(const std::filesystem::path& file, const Sound& sound);
