"""The tavern: the odds of its draws with the texts that tell them, and its keeper."""

from themes.units import add_look

KEEPER = 1201
RANKS = {9: "橙+2", 12: "红+2", 15: "彩+2"}  # the highest grade, as the collection calls it
GRADES = {1: ("绿", "6FE36A"), 2: ("绿+1", "6FE36A"), 3: ("蓝", "6FB8FF"), 4: ("蓝+1", "6FB8FF"),
          5: ("紫", "D08AFF"), 7: ("橙", "FFB040")}  # fmt: skip
RULES = {
    1: (50000017, "每天前几次免费，之后每次消耗招募令。"),
    2: (50000018, "好友送来的友情点，在这里请人喝一杯。"),
    3: (50000019, "高级招募与心愿招募的概率相同。"),
    4: (50000020, "只会叫来所选种族的英雄。"),
}
RACES = ["暮光", "苍穹", "翡翠", "赤耀", "王权"]


def line_of(row):
    if not row["grade"]:
        return f"英雄碎片×{row['pieces']}（可升至{RANKS[row['rank']]}） {row['percent']}%"
    name, colour = GRADES[row["grade"]]
    return f"{{0x{colour}{name}}}英雄（可升至{RANKS[row['rank']]}） {row['percent']}%"


def make(build):
    odds = build.table("tables/tavern/Config_PubOdds.csv", key="ID")
    for number, row in enumerate(build.source("tavern_odds"), 1):
        odds.put(number, PubID=row["draw"], Grade=row["grade"], Rank=row["rank"], Pieces=row["pieces"], Percent=row["percent"])

    for draw, (text, lead) in RULES.items():
        rows = [row for row in build.source("tavern_odds") if row["draw"] == draw]
        if sum(row["percent"] for row in rows) != 100:
            raise SystemExit(f"tavern_odds.csv: the odds of draw {draw} don't add up to 100")
        build.text("pub_odds", text, desc="\n".join([lead, ""] + [line_of(row) for row in reversed(rows)]))
    build.text("pub_odds", 81001001, desc="招募概率")
    for number, race in enumerate(RACES):
        build.text("pub_odds", 81001002 + number, desc=race + "征召")

    add_look(build, KEEPER, "tavern_keeper")
