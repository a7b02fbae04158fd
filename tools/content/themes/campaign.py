"""The campaign: which enemies come in which stage, where it is fought, and what else battles need to know."""

SCENES = ["meadow", "forest", "quarry", "swamp", "plain"]  # an ordinary stage's wave file, and its background
STRETCH = 10  # stages that belong together
STRETCHES = 6
FIRST, GROWTH = 0.42, 1.07  # strength of stage 1, and of each further one

# Where a group's units start: columns across the field, rows behind the line.
LAYOUTS = {
    "rows": [(180 + 120 * column, 70 * row) for row in range(3) for column in range(7)],
    "wedge": [(540 + side * 75 * row, 60 * row) for row in range(8) for side in ((0,) if row == 0 else (-1, 1))],
}
DIGITS = {
    "0": ("###", "# #", "# #", "# #", "###"), "1": (" # ", "## ", " # ", " # ", "###"),
    "2": ("###", "  #", "###", "#  ", "###"), "3": ("###", "  #", "###", "  #", "###"),
    "4": ("# #", "# #", "###", "  #", "  #"), "5": ("###", "#  ", "###", "  #", "###"),
    "6": ("###", "#  ", "###", "# #", "###"), "7": ("###", "  #", "  #", "  #", "  #"),
    "8": ("###", "# #", "###", "# #", "###"), "9": ("###", "# #", "###", "  #", "###"),
}  # fmt: skip


class Layout:
    """A file of born points: flags and delay, then each type with its points."""

    def __init__(self, starts=(), stands=(), delay=0):
        self.starts, self.stands, self.delay = starts, stands, delay

    def to_csv(self):
        text = f"0|{self.delay}"
        for kind, points in ((3, self.starts), (1, self.stands)):
            if points:
                text += f"!{kind}|" + "|".join(f"{place},{x},{y}" for place, (x, y) in enumerate(points, 1))
        return text


def add_layouts(build):
    for name, points in LAYOUTS.items():
        build.tables[f"borns/{name}.obj"] = Layout(points)
    # A show wave spells the stage's number: digit, how many there are, which one this is.
    for digit, rows in DIGITS.items():
        for count in (1, 2, 3):
            for place in range(1, count + 1):
                left = 540 - 50 + (place - (count + 1) / 2) * 220
                points = [(int(left + 50 * x), 50 * (4 - y)) for y, row in enumerate(rows) for x, dot in enumerate(row) if dot == "#"]
                build.tables[f"borns/battle/{digit}_{count}{place}.obj"] = Layout(points)


def add_formations(build):
    """The leader in front of the gate, the armies around it; the enemy's mirrored below its own castle."""
    table = build.table("tables/Config_Enter.csv", key="EnterID")
    posts = {1: ((540, 900), (250, 860), (830, 860)), 2: ((540, 820), (540, 980), (300, 840)), 3: ((540, 980), (380, 860), (700, 860))}
    for form, armies in posts.items():
        leader = (540, 760)
        names = {}
        for slot, (x, y) in enumerate((leader, *armies)):
            spots = [(x, y)] if slot == 0 else [(x + dx, y + dy) for dy in (0, -60) for dx in (0, -70, 70, -140, 140)]
            build.tables[f"borns/my{form}{slot}.obj"] = Layout([(sx, 540) for sx, _ in spots], spots, 0.1)
            build.tables[f"borns/en{form}{slot}.obj"] = Layout([(sx - 540, 0) for sx, _ in spots], [(sx - 540, 560 - sy) for sx, sy in spots], 0.1)
            names[f"MyFormat{slot}"], names[f"EnFormat{slot}"] = f"my{form}{slot}", f"en{form}{slot}"
        table.put(form, FormatIco=f"form{form}", **names)


def add_waves(build):
    for row in build.source("battle_waves"):
        folder = "" if row["file"] == "idle" else "main/"
        build.table(f"tables/cfgPVE/waves/{folder}{row['file']}.csv").add(
            WaveTime=row["time"], UnitGroup=row["unit"], UnitNum=row["count"], Percent=row["strength"], SpeedPara=1,
            WaveLayout=row["layout"], Tip=row["tip"],
        )  # fmt: skip


def add_stages(build):
    copies = build.table("tables/Config_CopyMain.csv", key="CopyID")
    battles = build.table("tables/cfgPVE/Config_Battle.csv", key="BattleID")
    scenes = build.table("tables/Config_Scene.csv", key="SceneID")

    def add_copy(copy, group, scene, wave):
        copies.put(copy, CopyGroup=group, BatKind=30200, CopyScene=scene, AttackLock=4, WaveMsgType=1, DiffPara=1, MonsterNum=0, MonsterFile=wave)

    for scene in range(1, len(SCENES) + 2):
        scenes.put(scene, SceneBg=f"batBkg{scene:02}", SceneLg="", MusicID=9500001)
    # The idle show comes first.
    copies.put(30100, CopyGroup=0, BatKind=30100, CopyScene=1, AttackLock=0, DiffPara=1, MonsterNum=0, MonsterFile="idle")
    battles.put(0, MonsterFile=30100, MonsterFile5=0, MonsterFile10=0, LoadMethod=1, Diff=0.3, DiffPara=1)
    for place, wave in enumerate(SCENES, 1):
        add_copy(30200 + place, 1, place, wave)
    add_copy(30211, 2, 2, "rush")
    for place in range(1, STRETCHES + 1):
        add_copy(30220 + place, 3, min(place, len(SCENES)), f"boss{place}")
    for stretch in range(STRETCHES):
        first = 1 + stretch * STRETCH
        battles.put(first, MonsterFile=1, MonsterFile5=2, MonsterFile10=3, LoadMethod=2, Diff=FIRST * GROWTH ** (first - 1), DiffPara=GROWTH)


def add_castle_looks(build):
    table = build.table("tables/Config_CastleEff.csv", key="CastleHP")
    for percent, look in ((100, ""), (75, "castle_smoke"), (50, "castle_fire"), (25, "castle_blaze"), (0, "castle_ruin")):
        table.put(percent, CastleEffect=look)


def add_constants(build):
    table = build.table("tables/Config_Const.csv", key="ConstID")
    # How the campaign meets the player's power: enemies weaken or strengthen by half of what power is above or below
    # the stage's, within these limits; and how much power a difficulty of 1 stands for.
    for constant, value in ((1120, 0.5), (1121, 0.5), (1122, -0.5), (1171, 100)):
        table.fill(constant, Value1=value)


def make(build):
    add_layouts(build)
    add_formations(build)
    add_waves(build)
    add_stages(build)
    add_castle_looks(build)
    add_constants(build)
