"""Bosses that come in rounds: how strong each round is, and what they do when."""


def make(build):
    for row in build.source("boss_rounds"):
        build.table(f"tables/{row['table']}.csv").add(
            Unit=row["unit"], Kind=row["kind"], Value=row["value"], Percent=row["percent"], Tip=row["tip"]
        )
    for row in build.source("boss_deeds"):
        build.table(f"tables/{row['table']}.csv").add(
            Time=row["time"], Trigger=row["boss"] * 10 + row["skill"], Tip=row["tip"]
        )
