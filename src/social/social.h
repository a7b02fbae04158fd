#pragma once

/// Chat, friends and mail.
void add_social();
