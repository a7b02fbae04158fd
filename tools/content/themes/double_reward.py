"""The words of the events that double rewards."""

import text_ids


def make(build):
    series = build.table("tables/Config_DoubleSeries.csv", key="OperateID")
    for row in build.source("double_rewards"):
        story = build.text("double_reward", text_ids.DOUBLE + row["id"], desc=row["story"])
        rule = build.text("double_reward", text_ids.DOUBLE + 100_000 + row["id"], desc=row["rule"])
        series.put(row["id"], OperateName=row["name"], StoryTextID=story, ExplainTextID=rule)
