"""Where each thing comes from, as its tip tells: read out of the tables that give it."""

from frame import numbers, show


def things_in(cell):
    """The ids in a reward such as "100001,500|103001,1"."""
    return [entry.split(",")[0] for entry in show(cell).split("|") if entry]


def given_by(build, way):
    things = {str(thing): None for thing in numbers(way["things"])}  # in their order, each once
    conditions = [condition.split("=") for condition in way["only"].split("&") if condition]
    for place in filter(None, way["gives"].split("|")):
        table, _, rewards = place.partition(".")
        for row in build.tables[f"tables/{table}.csv"].rows.values():
            if all(show(row[column]) in wanted.split("|") for column, wanted in conditions):
                things |= dict.fromkeys(things_in(row.get(rewards, "")))
    return list(things)


def add_boxes(build, ways, system, boxes):
    """What lies in a box comes from where the box does, by its nearest way."""
    items = {str(row["id"]): row for row in build.source("items") if row["pool"]}
    for box in filter(items.get, boxes):
        held = [row["reward"] for row in build.source("pools") if row["pool"] == items[box]["pool"]]
        ways.fill(int(box), WayName=items[box]["name"], SystemID=system, BoxID=box, Things=held)


def add_stages(build, ways, system):
    """Some things a stage gives for the last time before the campaign's gifts come round. Gives back these."""
    gifts_come_round = build.source("stage_gifts")[-1]["stage"]
    stages = build.table("tables/Config_Main1.csv").rows.values()
    last = {thing: row for row in stages for thing in things_in(row["Reward"])}
    passing = {thing: row for thing, row in last.items() if row["MainPara"] <= gifts_come_round}
    for row in {row["MainPara"]: row for row in passing.values()}.values():
        things = [thing for thing in passing if passing[thing] is row]
        ways.put(row["MainID"], WayName=row["MainDes"], SystemID=system, LastStage=row["MainPara"], Things=things)
    return passing


def finish(build):
    systems = {row["id"]: row["name"] for row in build.source("systems")}
    ways = build.table("tables/Config_ItemWay.csv", key="WayID")
    for way in build.source("ways"):
        system, things = way["system"], given_by(build, way)
        if way["gives"] == "Config_Main1.Reward":
            passing = add_stages(build, ways, system)
            things = [thing for thing in things if thing not in passing]
        ways.put(way["id"], WayName=way["name"] or systems[system], SystemID=system, LastStage=way["until"],
                 Things=things)  # fmt: skip
        add_boxes(build, ways, system, things)
