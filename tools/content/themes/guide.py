"""What leads a new player: the guide's steps, who speaks in them, and which guide a system brings when it opens."""

import text_ids

TALK, BUTTON, BOTH = 1, 2, 3
GO_ON, END = 1, 2
LABEL, PICTURE = 1, 2
EARLIEST = 4       # the stage before which only the first guide speaks
LATE = 10          # stages after which nobody needs to be shown a system any more
CIRCLED_STAGES = 5  # so long the start button has a circle round it


def add_speech(build, row, names):
    """A step's words, said by somebody who stands at the foot of the screen. Gives their text's id."""
    text = build.text("guide", text_ids.GUIDE + row["step"], desc=row["text"])
    build.table("tables/A10Help/Config_Sub.csv", key="SubID").put(
        row["step"], Name=names[row["speaker"]], HeroID=row["speaker"], Pos=[220, 420], Scale=1, Next=0, TextID=text
    )
    return text


def add_steps(build, rows, names):
    steps = build.table("tables/A10Help/Config_Guide.csv", key="GuideID")
    for place, row in enumerate(rows):
        later = [step["step"] for step in rows[place + 1 :]]
        # A step that goes wrong gives up its lesson: the guide goes on behind the next step that is kept.
        lesson_end = next(at for at in range(place, len(rows)) if rows[at]["keep"])
        steps.put(
            row["step"], GuideType=(TALK if row["text"] else 0) + (BUTTON if row["touch"] else 0),
            SubNum=row["step"] if row["text"] else 0, ExpandNum=row["mark"] or 0, SubLyr=row["view"], TriNode=row["node"],
            Finish=GO_ON if later else END, NextStep=later[0] if later else 0,
            ExpTo=rows[lesson_end + 1]["step"] if lesson_end + 1 < len(rows) else 0, RecordStep=row["keep"] or 0,
            AutoNext=int(bool(row["waits"])), WaitMsg=int(bool(row["waits"])), MsgId=row["waits"] or 0,
            MaskIMG="m1" if row["touch"] else "", FingerName="zhishi" if row["touch"] else "", TaskPos=[540, 420],
            TextID=add_speech(build, row, names) if row["text"] else 0,
        )  # fmt: skip


def add_marks(build):
    marks = build.table("tables/A10Help/Config_Expand.csv", key="ExpandID")
    for row in build.source("guide_marks"):
        marks.put(row["mark"], Pos=[row["x"], row["y"]])
        if row["picture"]:
            marks.put(row["mark"], Type=PICTURE, Res=row["picture"])
        else:
            text = build.text("guide", text_ids.GUIDE + 100_000 + row["mark"], desc=row["text"])
            marks.put(row["mark"], Type=LABEL, FontSize=34, Color="FEEAC6", TextID=text)


def make(build):
    names = {row["id"]: row["name"] for row in build.source("heroes") + build.source("units")}
    systems = {row["id"]: row for row in build.source("systems")}
    guides = {}
    for row in build.source("guide"):
        guides.setdefault(row["system"], []).append(row)
    for system, rows in guides.items():
        add_steps(build, rows, names)
        if system:
            stage = max(systems[system]["stage"], EARLIEST)
            build.table("tables/A10Help/Config_SystemGuide.csv", key="SystemID").put(
                system, SName=systems[system]["name"], BStep=rows[0]["step"], EStep=rows[-1]["step"], BLv=stage,
                ELv=stage + LATE, FinishStep=next(row["step"] for row in rows if row["keep"]),
            )  # fmt: skip
    add_marks(build)
    for stage in range(1, CIRCLED_STAGES + 1):
        build.table("tables/A10Help/Config_ShowCirCle.csv", key="ShowID").put(stage, SLevel=stage)
