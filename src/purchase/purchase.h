#pragma once

/// Whatever is bought with real money, and what it brings: VIP levels and privileges.
void add_purchase();
