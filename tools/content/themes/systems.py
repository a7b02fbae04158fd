"""The module tree with its conditions, and the red dots that belong to it."""

import code_ids
import text_ids

STAGE, WEEKLY, BETWEEN = 12, 3, 16
DAY, FIRST_DAY = 86_400, 1_739_937_600  # seconds; four in the morning of the day on which the server opened
# Tabs that aren't shown before they open: the shops, and institute and training ground, by whose shown tabs battles
# know the kinds of units to offer.
HIDING = ((1, 2), (1, 4), (1, 5))


def open_days(row):
    """When a system is open, in words: on some days, or from one moment of the week to another. Nothing for all others."""
    days = [(f"周{'一二三四五六日'[int(day) - 1]}", int(hour)) for day, hour in (one.split(",") for one in row["opens"].split("|") if one)]
    if row["closes"]:
        day, hour = row["closes"].split(",")
        return f"每{days[0][0]}{days[0][1]}点到周{'一二三四五六日'[int(day) - 1]}{hour}点开放"
    return f"每{'、'.join(day for day, _ in days)}开放" if days else ""


def open_hours(row):
    """Whatever is open from one moment of the week to another is open on all of each day between."""
    closes = row["closes"]
    if closes:
        first, last = (int(when.split(",")[0]) for when in (row["opens"], closes))
        closes = "|".join([closes, *(f"{day},24" for day in range(first + 1, last))])
    return dict(OpenCdt=WEEKLY, OpenPara=row["opens"], CloseCdt=WEEKLY, ClosePara=closes)


def add_rules(build):
    """What the "?" of a system tells, as its text's id by system."""
    rules, texts = {}, {}
    days = {row["id"]: open_days(row) for row in build.source("systems")}
    for row in build.source("rules"):
        rules.setdefault(row["system"], []).append(row["rule"].replace("{days}", days.get(row["system"], "")))
    for system, lines in rules.items():
        numbered = [f"{place}. {line}" for place, line in enumerate(lines, 1)] if len(lines) > 1 else lines
        texts[system] = build.text("rules", text_ids.RULES + system, desc="\n".join(numbered))
    return texts


def add_systems(build):
    named = set(code_ids.read(build, "SystemId").values())
    if missing := named - {row["id"] for row in build.source("systems")}:
        raise SystemExit(f"systems.csv lacks systems that code names: {sorted(missing)}")
    rules = add_rules(build)
    if unknown := rules.keys() - {row["id"] for row in build.source("systems")}:
        raise SystemExit(f"rules.csv has rules of systems that don't exist: {sorted(unknown)}")
    systems = build.table("tables/Config_System.csv", key="SystemID")
    for row in build.source("systems"):
        system = row["id"]
        name = build.text("systems", text_ids.SYSTEM + system, name=row["name"], desc=row["name"])
        panel = text_ids.SYSTEM + 100_000 + system
        tip = row["tip"] or open_days(row)
        tip = tip and build.text("systems", panel, name=row["name"], desc=tip)
        opening = dict(OpenCdt=STAGE, OpenPara=row["stage"]) if row["stage"] else {}
        if row["stage"] and (row["root1"], row["root2"]) in HIDING and row["root3"]:
            opening |= dict(ShowCdt=STAGE, ShowPara=row["stage"])
        if row["opens"]:
            opening = open_hours(row) | dict(ShowCdt=STAGE, ShowPara=row["stage"])
        systems.put(
            system, SystemRes=f"system_{system}", Root1=row["root1"], Root2=row["root2"], Root3=row["root3"],
            ResetCdt=row["resetkind"], ResetTime=row["reset"], SystemTextID=name, TipsType=int(bool(row["tip"])),
            SubTipsID=tip, RuleDesc=rules.get(system, ""), **opening,
        )  # fmt: skip


def add_calendar(build):
    for row in build.source("calendar"):
        start = FIRST_DAY + row["first"] * DAY
        build.table("tables/Config_System.csv").put(
            row["system"], OpenCdt=BETWEEN, OpenPara=start, CloseCdt=BETWEEN, ClosePara=start + row["days"] * DAY,
            ResetTime=row["period"],
        )  # fmt: skip


def add_red_dots(build):
    named = set(code_ids.read(build, "RedId").values())
    if missing := named - {row["dot"] for row in build.source("red_dots")}:
        raise SystemExit(f"red_dots.csv lacks dots that code names: {sorted(missing)}")
    red = build.table("tables/Config_Red.csv", key="RedConfigId")
    for row in build.source("red_dots"):
        red.put(
            row["dot"], ClassName=row["view"] or "", WidgetName=row["widget"] or "", RedType=1,
            Parents=row["above"] or "", SystemId=row["system"] or 0, openSysId=row["opens"] or 0, Scale=row["scale"] or 1,
            IsDirectInit=0, OffsetX=row["x"] or -8, OffsetY=row["y"] or -8,
        )  # fmt: skip


def make(build):
    add_systems(build)
    add_calendar(build)
    add_red_dots(build)
