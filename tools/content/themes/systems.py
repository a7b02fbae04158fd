"""The module tree with its conditions, and the red dots that belong to it."""

import os
import re

import text_ids

STAGE, WEEKLY = 12, 3


def add_systems(build):
    systems = build.table("tables/Config_System.csv", key="SystemID")
    for row in build.source("systems"):
        system = row["id"]
        name = build.text("systems", text_ids.SYSTEM + system, name=row["name"], desc=row["name"])
        panel = text_ids.SYSTEM + 100_000 + system
        tip = row["tip"] and build.text("systems", panel, name=row["name"], desc=row["tip"])
        opening = dict(OpenCdt=STAGE, OpenPara=row["stage"]) if row["stage"] else {}
        if row["opens"]:
            opening = dict(OpenCdt=WEEKLY, OpenPara=row["opens"], CloseCdt=WEEKLY, ClosePara=row["closes"])
            opening |= dict(ShowCdt=STAGE, ShowPara=row["stage"])
        systems.put(
            system, SystemRes=f"system_{system}", Root1=row["root1"], Root2=row["root2"], Root3=row["root3"],
            ResetCdt=row["resetkind"], ResetTime=row["reset"], SystemTextID=name, TipsType=int(bool(tip)),
            SubTipsID=tip, **opening,
        )  # fmt: skip


def add_red_dots(build):
    """A dot lights the one above it: 301011 lights 301010, and that the city. Features add where they show theirs."""
    header = os.path.join(build.content, "..", "src", "tables", "red_ids.h")
    with open(header, encoding="utf-8") as file:
        dots = [int(dot) for dot in re.findall(r"RID_\w+ = (\d+)", file.read())]
    known, places = set(dots), {row["dot"]: row for row in build.source("red_dots")}
    red = build.table("tables/Config_Red.csv", key="RedConfigId")
    for dot in sorted(known):
        rounded = (dot // size * size for size in (10, 100, 1000, 10000, 100000))
        above = next((up for up in rounded if up != dot and up in known), "")
        place = places.get(dot, {})
        red.put(
            dot, ClassName=place.get("view", ""), WidgetName=place.get("widget", ""), RedType=1, Parents=above,
            SystemId=place.get("system", 0), openSysId=place.get("opens", 0), Scale=1, IsDirectInit=0,
            OffsetX=place.get("x", -8), OffsetY=place.get("y", -8),
        )  # fmt: skip


def make(build):
    add_systems(build)
    add_red_dots(build)
