"""The campaign: which enemies come in which stage, where it is fought, and what else battles need to know."""

import math

from themes.battle import RAM_SKILL, fighters, ready_skill

PATTERNS = ("plain", "packs", "steady", "late")  # of battle_waves.csv, in turn
STRETCH = 10     # stages in a chapter
ELBOW_ROOM = 52  # between two soldiers of a rank
ROUNDS = 10      # so often the chapters follow each other
FIRST_STAGES = 15  # which have waves of their own, that don't come again with the later rounds,
HASTY_STAGES = 9   # and come faster: in the first one in a third of the time, until a new player has seen how it goes


def strength_of(stage):
    """How strong a stage is; 1 is six fresh heroes. It grows as heroes do: slowly at first, then with levels and grades
    together. Heroes of level 40 meet stage 95, the strongest there are stage 600."""
    return 0.2 + 0.026 * stage + (stage / 40) ** 2.6


def strength_of_stage(stage):
    """The campaign runs ahead of that until stage 60, since new players get much at once: who raises things without a
    plan wins, but not without a scratch. See balance --careers."""
    return max(strength_of(stage), 0.67 * math.sqrt(stage) * (1 - math.exp(-stage / 2.2)))

# Where a group's units start: columns across the field, rows behind the line. All keep between 200 and 880, since
# some lands have water at their sides.
def swarm(x, count, wide=1.0):
    """A crowd round a place as people stand: nobody in line, and the first ones in front."""
    spots = [(34 * math.sqrt(i + 0.5), i * 2.4) for i in range(count)]
    places = [(round(x + wide * 1.25 * r * math.cos(turn)), round(r * math.sin(turn))) for r, turn in spots]
    front = min(y for _, y in places)
    return sorted(((px, y - front) for px, y in places), key=lambda place: place[1])


LAYOUTS = {
    "middle": [(540, 0)],
    "crowd": swarm(540, 34, 1.3),
    "wedge": [(540 + side * (45 * row + 9 * (row % 3)), 58 * row + 17 * (row % 2 + side)) for row in range(8) for side in ((0,) if row == 0 else (-1, 1))],
    "flanks": [place for pair in zip(swarm(230, 8, 0.5), swarm(850, 8, 0.5)) for place in pair],
    "horns": [place for pair in zip(swarm(330, 12, 0.85), swarm(750, 12, 0.85)) for place in pair],
    "snake": [(round(540 + 150 * math.sin(i * 0.55)) + 26 * (i % 2), 44 * i) for i in range(24)],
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

    def __init__(self, starts=(), stands=(), ways=(), delay=0):
        self.starts, self.stands, self.ways, self.delay = starts, stands, ways, delay

    def to_csv(self):
        text = f"0|{self.delay}"
        for kind, points in ((3, self.starts), (2, self.ways), (1, self.stands)):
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
    """The leader ahead, the armies behind him in two ranks of five; the enemy's mirrored below its own castle. Each army
    steps out at the foot of the wall, already in its ranks, and marches straight to its post."""
    table = build.table("tables/Config_Enter.csv", key="EnterID")
    posts = {1: ((540, 950), (290, 870), (790, 870)), 2: ((540, 970), (400, 850), (700, 850)), 3: ((540, 860), (300, 960), (780, 960))}
    for form, armies in posts.items():
        names = {}
        for slot, (x, y) in enumerate(((540, 1030), *armies)):
            ranks = [(0, 0)] if slot == 0 else [(dx * ELBOW_ROOM, dy) for dy in (0, -58) for dx in (0, -1, 1, -2, 2)]
            starts, spots = ([(x + dx, front + dy) for dx, dy in ranks] for front in (600, y))
            for side, turn in (("my", lambda px, py: (px, py)), ("en", lambda px, py: (px - 540, 540 - py))):
                build.tables[f"borns/yzj/{side}{form}{slot}.obj"] = Layout([turn(*at) for at in starts], [turn(*at) for at in spots])
            names[f"MyFormat{slot}"], names[f"EnFormat{slot}"] = f"my{form}{slot}", f"en{form}{slot}"
        table.put(form, FormatIco=form, **names)


def announce_the_last(waves):
    """What comes within a second is one wave to who sees it, and may have words of its own."""
    end = max(wave["WaveTime"] for wave in waves)
    last = [wave for wave in waves if wave["WaveTime"] >= end - 1]
    if not any(wave["Tip"] for wave in last):
        min(last, key=lambda wave: wave["WaveTime"])["Tip"] = "最后一波！"


def add_waves(build, file, patterns, monsters, boss, pace=1.0):
    """Writes a stage's wave file: the patterns, filled with the stage's own enemies."""
    likes = {row["id"]: like for row, like in fighters(build)}
    names = {row["id"]: row["name"] for row in build.source("units")}
    blows = {row["boss"]: row for row in build.source("boss_blows")}
    table = build.table(f"tables/cfgPVE/waves/{file}.csv")
    for row in build.source("battle_waves"):
        if row["pattern"] not in patterns:
            continue
        unit = monsters[(row["who"] - 1) % len(monsters)] if row["who"] else boss
        blow = blows[boss] if row["does"] == "blow" else dict(percent=100, tip="")
        table.add(
            WaveTime=round(row["time"] * pace, 1), UnitGroup=unit, UnitNum=max(1, round(row["budget"] / likes[unit]["cost"])) if row["who"] else 1,
            Percent=row["percent"] or blow["percent"], SpeedPara=round(likes[unit]["cross"] / row["cross"], 2) if row["cross"] else 1,
            WaveLayout=row["layout"],
            Tip=row["tip"].replace("boss", names.get(boss, "") + "来了！") + blow["tip"],
            Skill={"": "", "ram": RAM_SKILL, "blow": ready_skill(unit)}[row["does"]],
        )  # fmt: skip
    if "idle" not in patterns:  # which begins again and again
        announce_the_last(table.rows.values())


def add_idle_show(build, copies, battles):
    """It plays in the land of the stage that comes next, with that chapter's monsters. The client takes a copy out of a
    group: by the stage for ordinary ones, and by its ten, less one, for those that end in 5 or 0."""
    stages = build.source("stages")
    healers = {row["id"] for row in build.source("units") if row["job"] == 4}  # no clock ends a fight with them
    chapters = range(1, len(stages) // STRETCH + 1)
    for chapter in chapters:
        rows = stages[(chapter - 1) * STRETCH : chapter * STRETCH]
        monsters = dict.fromkeys(int(unit) for row in rows for unit in str(row["monsters"]).split("|"))
        add_waves(build, f"main/idle{chapter}", ["idle"], [unit for unit in monsters if unit not in healers], 0)
    ordinary = [chapter for chapter in chapters for _ in range(STRETCH)]
    fifth = [chapter % len(chapters) + 1 for chapter in chapters]
    for copy, (group, chapter) in enumerate([(1, c) for c in ordinary] + [(2, c) for c in fifth], 30100):
        copies.put(
            copy, CopyGroup=group, BatKind=30100, CopyScene=chapter,
            AttackLock=0, DiffPara=1, MonsterNum=0, MonsterFile=f"idle{chapter}",
        )  # fmt: skip
    battles.put(0, MonsterFile=1, MonsterFile5=2, MonsterFile10=2, LoadMethod=2, Diff=1.1, DiffPara=1)


def read_strengths(build):
    strengths = [0]  # of no stage
    for row in build.source("battle_stages"):
        values = row["strengths"].split()
        if row["first"] != len(strengths) or len(values) != STRETCH:
            raise SystemExit(f"{row}: here stand the strengths of {STRETCH} stages, from {len(strengths)} on")
        strengths += map(float, values)
    return strengths


def add_stages(build):
    copies = build.table("tables/Config_CopyMain.csv", key="CopyID")
    battles = build.table("tables/cfgPVE/Config_Battle.csv", key="BattleID")
    strength = read_strengths(build)
    add_idle_show(build, copies, battles)  # its row comes first
    for row in build.source("stages"):
        stage, boss = row["stage"], row["boss"]
        pattern = "boss" if boss else PATTERNS[stage % len(PATTERNS)]
        monsters = [int(unit) for unit in str(row["monsters"]).split("|")]
        add_waves(build, f"main/s{stage}", [pattern], monsters, boss)
        if stage <= FIRST_STAGES:
            pace = min(0.35 + 0.65 * (stage - 1) / HASTY_STAGES, 1)
            patterns = ["first_boss"] if boss else [pattern, f"first{stage}"]
            add_waves(build, f"main/first{stage}", patterns, monsters, boss, pace)
    # After the last chapter the first one comes again, harder each time.
    stages = len(build.source("stages"))
    for stage in range(1, ROUNDS * stages + 1):
        like = (stage - 1) % stages + 1
        copies.put(
            30200 + stage, CopyGroup=0, BatKind=30200, CopyScene=(like - 1) // STRETCH + 1, AttackLock=4, WaveMsgType=1,
            DiffPara=strength[min(stage, len(strength) - 1)], MonsterNum=0,
            MonsterFile=f"{'first' if stage <= FIRST_STAGES else 's'}{like}",
        )  # fmt: skip
        battles.put(stage, MonsterFile=30200 + stage, MonsterFile5=0, MonsterFile10=0, LoadMethod=1, Diff=strength_of_stage(stage), DiffPara=1.005)


def add_scenes(build):
    stages, chapters = build.source("stages"), build.source("chapters")
    if len(stages) != STRETCH * len(chapters):
        raise SystemExit(
            f"{stages[-1]}: there are {len(stages)} stages and {len(chapters)} chapters. Each chapter has {STRETCH}: add the "
            f"other stages, and a line to {chapters[-1].file}"
        )
    table = build.table("tables/Config_Scene.csv", key="SceneID")
    for chapter in build.source("chapters"):
        table.put(chapter["chapter"], SceneBg=f"batBkg{chapter['chapter']:02}", SceneLg="", MusicID=9500001)


def add_castle_looks(build):
    table = build.table("tables/Config_CastleEff.csv", key="CastleHP")
    for percent, look in ((100, ""), (75, "castle|smoke"), (50, "castle|fire"), (25, "castle|blaze"), (0, "castle|ruin")):
        table.put(percent, CastleEffect=look)


def make(build):
    add_layouts(build)
    add_formations(build)
    add_scenes(build)
    add_stages(build)
    add_castle_looks(build)
