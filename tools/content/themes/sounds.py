"""Which file a sound's number stands for."""


def make(build):
    sounds = build.table("tables/Config_sfx.csv", key="SfxID")
    for row in build.source("sounds"):
        sounds.put(row["id"], Loop=row["loop"], Volume=row["volume"], SoundSFX1=row["sound"])
