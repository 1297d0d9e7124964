"""python3 content/balance/fortnight.py: what waits for a new account on each of its first 14 days, by the tables alone.

Takes the days of `season.py`, an hour each, and lists what is new, what is given and what that is worth in diamonds, how far the
festival and the achievements are, and whatever can't be reached in time.
"""
import sys

sys.dont_write_bytecode = True

from curves import expected_grade, expected_star, power  # noqa: E402
from reading import Tables  # noqa: E402
from season import diary  # noqa: E402
from shop import levels_of, worth  # noqa: E402
from tasks.story_days import COUNTS  # noqa: E402

DAYS = 14
TEAM = 5                     # heroes that grow with the account
GIVEN = 5                    # calls, duels, bounties and presents of energy that a day has room for
DAILY = 9                    # small tasks that fit into the hour
FIRST_HEROES = 5             # who has come by the end of the first day, Sorrel and one more each week not counted


class Fortnight:
    def __init__(self, tables):
        self.tables = tables
        self.opens = {row["id"]: row["condition_parameter"] for row in tables["unlockFunction"]}
        self.days = {player.day: (player.level, sum(key % 2 for key in player.won)) for player in diary(tables, "one hour", DAYS)}

    def level(self, day):
        return self.days[day][0]

    def since(self, function, day):
        """Days since a function opened, that day included."""
        return sum(self.level(earlier) >= self.opens[function] for earlier in range(1, day + 1))

    def has(self, kind, value, day):
        """How much of a goal of the festival there is at the end of a day."""
        level, won = self.days[day]
        least = value[1] if len(value) > 1 else 0
        return {
            1: lambda: level, 2: lambda: won, 3: lambda: FIRST_HEROES + (day > 1) + day // 7, 4: lambda: 6 * level * min(TEAM, 3), 5: lambda: DAILY * day,
            6: lambda: 4 * level * min(TEAM, 3), 7: lambda: GIVEN * self.since(33, day), 8: lambda: GIVEN * self.since(8, day),
            9: lambda: TEAM * (expected_grade(level) >= least), 10: lambda: won // 10 * 5, 11: lambda: 10 * power(level), 12: lambda: 2 * self.since(20, day),
            13: lambda: 6 * min(TEAM, 3) * (levels_of(least)[0] <= level), 14: lambda: GIVEN * self.since(34, day), 15: lambda: GIVEN * self.since(12, day),
            16: lambda: sum(row["opening_level"] <= level for row in self.tables["runeOpen"]) * (self.since(44, day) > 0), 17: lambda: self.since(13, day) * 2 * 4 // 7,
            18: lambda: 2 * (self.since(64, day) > 0) + (day >= self.day_of(116)), 19: lambda: TEAM * (expected_star(level) >= least)}[kind]()

    def day_of(self, kind):
        """The day whose first gifts hold a thing of that kind."""
        return next(day for day, row in enumerate(self.tables["newbieReward"], 1) for item, _ in row["item"] if item // 1000000 == kind)

    def done(self, day):
        """Goals of the festival that are reached by the end of a day."""
        days = {kind: row["day"] for row in self.tables["CarnivalTarget"] for kind in row["type"]}
        return [row["ID"] for row in self.tables["CarnivalTargetDetail"] if days[row["type"]] <= day and self.has(row["conditionId"], row["value"], day) >= row["value"][0]]

    def gifts(self, day):
        """Where a gift of the day comes from, and what is in it."""
        loot = self.tables.by_id("LootData")
        if day <= len(self.tables["newbieReward"]):
            yield "login", self.tables["newbieReward"][day - 1]["item"]
        month = [row["reward_prop"] or [114000200, row["reward_money"]] for row in self.tables["signIn"] if row["month"] == "1"]
        yield "stamp", [month[day - 1]]
        for box, at in enumerate((3, 5, 8, 14, 21, 28)):
            if at == day:
                yield "stamps", [month[31 + box]]
        for row in self.tables["Noob66Data"]:
            if row["acquireDay"] == day:
                yield "settling in", loot[row["awardId"]]["show"]
        before = self.level(day - 1) if day > 1 else 0
        for row in self.tables["upgradeReward"]:
            if before < row["need_lv"] <= self.level(day):
                yield "level", [[114000100, row["gold"]], [114000200, row["diamond"]], *row["item"]]


def value(things):
    return sum(worth(item) * count for item, count in things)


def report(tables):
    player, said, faults = Fortnight(tables), [], []
    names = {item: row["name"]["en"] for item, row in tables.by_id("items").items() if isinstance(row.get("name"), dict)}
    goals, prize = len(tables["CarnivalTargetDetail"]), tables["server_carnival"][0]
    before = 0
    for day in range(1, DAYS + 1):
        level = player.level(day)
        new = [row["remark"]["en"] for row in tables["unlockFunction"] if before < row["condition_parameter"] <= level]
        gifts = list(player.gifts(day))
        shown = ", ".join(f"{where}: {names.get(things[0][0], things[0][0])}" for where, things in gifts if where != "level")
        share = 100 * len(player.done(min(day, prize["days"]))) // goals
        said.append(f"day {day:2}  level {level}  {sum(value(things) for _, things in gifts):4.0f} diamonds' worth  festival {share:3}%  {shown}" + (f"  new: {', '.join(new[-3:])}" if new else ""))
        if len(gifts) + len(new) < 2:
            faults.append(f"day {day} has nothing but its stamp")
        before = level
    last = player.done(prize["days"])
    late = [row["ID"] for row in tables["CarnivalTargetDetail"] if row["ID"] not in last]
    said.append(f"goals of the festival that an hour a day doesn't reach: {late}")
    for row in tables["CarnivalTargetDetail"]:
        if row["ID"] in late and row["mark"] < 4:
            faults.append(f"goal {row['ID']} is too far for its step")
    tokens = prize["reward"][0][1] * (100 * len(last) // goals // prize["every_percent"])
    if tokens < 30:
        faults.append(f"the festival's hero takes 30 tokens, an hour a day brings {tokens}")
    most = {"heroes": len(tables["HeroPbData"]), "pets": len(tables["pet"]), "mounts": len(tables["mount"]), "floors": len(tables["frozenTower"]), "waves": len(tables["endlessTrials"]),
            "runes": len(tables["runeOpen"]), "story_wins": 120, "elite_wins": 60, "stars": 540, "main_tasks": sum(row["taskid"] > 500 for row in tables["taskDetails"]), "account_level": 80}
    for row in tables["achieve"]:
        kind = next(name for name, number in COUNTS.items() if number == row["condition_type"])
        if row["condition_parameter"][0] > most.get(kind, 10 ** 9):
            faults.append(f"achievement {row['achievements_id']}: there are only {most[kind]} {kind}")
    points, needed = 5 * len(tables["achieve"]), sum(row["achievements_count"] for row in tables["achieve_reward"])
    if points < needed:
        faults.append(f"achievements give {points} points, their levels take {needed}")
    return said, faults


if __name__ == "__main__":
    diary, wrong = report(Tables())
    print("\n".join(diary + ["! " + fault for fault in wrong]))
    sys.exit(bool(wrong))
