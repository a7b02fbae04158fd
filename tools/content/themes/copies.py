"""Battles outside the campaign, the teams that hold enemy castles, and what a wall earns by its heroes' races."""

import text_ids
from frame import numbers, raise_by
from themes.campaign import add_waves

RACES, WALL = range(1, 7), 6
CASTLE = 6001
DIGIT_DOTS = 13  # the most monsters that a digit takes


def add_copies(build):
    copies = build.table("tables/Config_Copy.csv", key="CopyID")
    for row in build.source("copies"):
        waves = f"c{row['id']}" if row["pattern"] else ""
        if waves:
            file = f"{row['folder']}/{waves}" if row["folder"] else waves
            add_waves(build, file, row["pattern"], numbers(row["monsters"]), row["boss"])
            if row["team"]:  # its castle stands from the start, and has to fall
                build.table(f"tables/cfgPVE/waves/{file}.csv").add(
                    WaveTime=0, UnitGroup=CASTLE, UnitNum=1, Percent=500, SpeedPara=1, WaveLayout="", Tip=""
                )
        show = f"show{row['show']}" if row["show"] else ""
        if show:
            build.table(f"tables/cfgPVE/waves/{show}.csv", key="WaveTime").put(
                0, UnitGroup=row["show"], UnitNum=DIGIT_DOTS, Percent=10, SpeedPara=1, WaveLayout=""
            )
        copies.put(
            row["id"], CopyGroup=0, BatKind=row["kind"], CopyScene=row["land"], AttackLock=4, WaveMsgType=int(bool(waves)),
            DiffPara=1, MonsterNum=0, MonsterFile=waves, ShowFile=show, HideWaveBar=int(not waves),
            RaceLmt=[race for race in RACES if race != row["only"]] if row["only"] else "", JobLmt=row["no_jobs"],
            HeroGradeReq=row["grade"], EnemyHero=row["team"], PvPCopy=row["free"],
        )  # fmt: skip


def add_enemy_teams(build):
    teams = build.table("tables/cfgPVE/Config_EnemyHero.csv", key="CfgID")
    for row in build.source("enemy_teams"):
        level, trained = row["level"], row["level"] // 3

        def places(column, units, *rest):
            return {f"{column}{place}": [unit, *rest] for place, unit in enumerate(numbers(units), 1)}

        teams.put(
            row["team"], ExForceLayout=row["formation"], ArcherLv=level, CastleLv=level,
            Centurion=[row["leader"], trained] if row["leader"] else "", **places("Hero", row["heroes"], level, row["grade"]),
            **places("Building", row["buildings"], trained), **places("ExForce", row["armies"], trained),
        )  # fmt: skip


def race_points(counts):
    return sum(3**count for count in counts) + len(RACES) - len(counts)


def add_lineups(build):
    table = build.table("tables/cfgPVE/Config_Lineup.csv")
    for row in build.source("lineups"):
        text = build.text("lineups", text_ids.LINEUP + row["group"], desc=row["text"])
        for times in [1] if row["wall"] else range(1, WALL + 1):
            gains = [(row[f"prop{i}"], row[f"value{i}"] * times) for i in (1, 2)]
            table.add(
                LineupType=row["group"], LineupIco=f"lineup_{row['group']}", LineupS=1,
                RacePoint=race_points(numbers(row["wall"])) if row["wall"] else 0, TextID=text,
                AttrAdd=[raise_by(*gain) for gain in gains],
            )  # fmt: skip


def make(build):
    add_copies(build)
    add_enemy_teams(build)
    add_lineups(build)
