"""Who stands behind the shops' counters: heroes of ours, under the looks that the window names."""

from themes.units import add_look

KEEPERS = {1505: 10501, 1202: 10208, 1502: 10308, 1302: 10401}  # look: hero


def make(build):
    for look, hero in KEEPERS.items():
        add_look(build, look, f"hero_{hero}")
