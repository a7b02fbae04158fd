"""Who stands behind the shops' counters: heroes of ours, under the looks that the window names."""

from themes.units import add_look

KEEPERS = {1505: (10501, 2.3), 1202: (10208, 2.3), 1502: (10308, 3.1), 1302: (10401, 3.1)}  # look: hero, and how large


def make(build):
    for look, (hero, size) in KEEPERS.items():
        add_look(build, look, f"hero_{hero}")
        build.table("tables/Config_Res.csv", key="resid").put(look, icntxSz=size)
