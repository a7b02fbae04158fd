#pragma once

struct Account;

/// Whether the member privilege runs. What it promises is written in tools/content/themes/purchase.py.
bool is_member(const Account& account);
