#pragma once

/// Towers, the daily challenge, the daily trial and the five dragons.
void add_instances();
