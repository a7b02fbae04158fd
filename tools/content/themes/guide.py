"""What leads a new player: the steps of the guides, who speaks in them, and when each guide begins."""

import itertools

import text_ids

WORDS, TARGET, WAITS = 1, 2, 4
GO_ON, END = 1, 2
LABEL, PICTURE = 1, 2
DRAGS = {"FingerName": "tuodong", "MaskIMG": "light"}  # a hand that holds on, and a round light
CIRCLED_STAGES = 5  # so long the start button has a circle round it


def add_speech(build, row, names):
    """A step's words, said by somebody who stands at the foot of the screen. Gives their text's id."""
    text = build.text("guide", text_ids.GUIDE + row["step"], desc=row["text"])
    build.table("tables/A10Help/Config_Sub.csv", key="SubID").put(
        row["step"], Name=names[row["speaker"]], HeroID=row["speaker"], Pos=[220, 420], Scale=1, Next=0, TextID=text
    )
    return text


def add_steps(build, rows, names):
    """One guide. When a step goes wrong, he goes back to the one behind the last that is kept."""
    steps = build.table("tables/A10Help/Config_Guide.csv", key="GuideID")
    begin = rows[0]["step"]
    for row, following in itertools.zip_longest(rows, rows[1:]):
        view, _, node = str(row["target"]).rpartition("/") if row["target"] != "screen" else ("", "", "")
        message = row["ends"] if isinstance(row["ends"], int) else 0
        steps.put(
            row["step"], GuideType=(WORDS if row["text"] else 0) + (TARGET if row["target"] else 0) or WAITS,
            SubNum=row["step"] if row["text"] else 0, ExpandNum=row["mark"] or 0, SubLyr=view, TriNode=node,
            SubKey=row["key"], Param=row["slot"] or row["stage"] or 0, FreeGuide=int(not row["guide"]),
            Finish=GO_ON if following else END, NextStep=following["step"] if following else 0, ExpTo=begin,
            RecordStep=row["keep"] or 0, Way=row["way"] or 0, AutoNext=int(row["ends"] != ""),
            WaitMsg=int(message > 0), MsgId=message, TextID=add_speech(build, row, names) if row["text"] else 0,
            TaskPos=[540, row["height"]] if row["height"] else "",
            **(DRAGS if row["slot"] else {}),
        )  # fmt: skip
        if row["keep"] and following:
            begin = following["step"]


def add_marks(build):
    marks = build.table("tables/A10Help/Config_Expand.csv", key="ExpandID")
    for row in build.source("guide_marks"):
        marks.put(row["mark"], Pos=[row["x"], row["y"]], PNode=row["on"])
        if row["picture"]:
            marks.put(row["mark"], Type=PICTURE, Res=row["picture"])
        else:
            text = build.text("guide", text_ids.GUIDE + 100_000 + row["mark"], desc=row["text"])
            marks.put(row["mark"], Type=LABEL, FontSize=30, Color="FEEAC6", TextID=text)


def make(build):
    names = {row["id"]: row["name"] for row in build.source("heroes") + build.source("units")}
    systems = {row["id"]: row for row in build.source("systems")}
    guides = {}
    for row in build.source("guide"):
        guides.setdefault(row["guide"] or row["step"], []).append(row)
    for rows in guides.values():
        add_steps(build, rows, names)
    for row in build.source("guides"):
        system, steps = systems[row["guide"]], guides[row["guide"]]
        build.table("tables/A10Help/Config_SystemGuide.csv", key="SystemID").put(
            row["guide"], SName=system["name"], BStep=steps[0]["step"], EStep=steps[-1]["step"],
            BLv=system["stage"] if row["from"] == "" else row["from"], ELv=row["until"],
            FinishStep=[step["step"] for step in steps if step["keep"]][-1], EventName=row["begins"],
        )  # fmt: skip
    add_marks(build)
    for stage in range(1, CIRCLED_STAGES + 1):
        build.table("tables/A10Help/Config_ShowCirCle.csv", key="ShowID").put(stage, SLevel=stage)
