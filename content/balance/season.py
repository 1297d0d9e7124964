"""python3 content/balance/season.py [one hour] [60]: three players live by the rows alone, until level 80 or for so many days. None pays.

Prints day by day how far they are, what they lack and what piles up; then what a minute of each mode pays, and where everything came from.
"""
import sys
from collections import Counter

sys.dont_write_bytecode = True

from curves import TOP_LEVEL, gold_per_energy  # noqa: E402
from reading import Tables  # noqa: E402
from plays.regular import DIAMONDS, GOLD, KINDS, NAMES, Regular  # noqa: E402

# Minutes a day, energy that fills up between visits, meals in time, times that energy is bought, place on the Gladiators' Stage.
PLAYERS = {"half an hour": (30, 0, 1, 0, 2500), "one hour": (60, 60, 2, 0, 800), "three hours": (180, 120, 3, 2, 90)}
SHOWN = (1, 2, 3, 4, 5, 6, 7, 10, 14, 20, 25, 30, 40, 50, 60)

# What balance.md promises to somebody who plays an hour a day: lowest and highest level at the end of a day.
LEVELS = {1: (16, 19), 3: (22, 26), 7: (26, 31), 14: (33, 37), 30: (41, 45), 60: (55, 60)}
A_MINUTE = (6, 16)             # diamonds' worth, of every mode
LONGEST_WAIT = 5              # days until the next level of the story can be won by who never risks a defeat; of 80 such players 49 wait four at most, 23 five: it is luck
NEW_EVERY_DAY = 7             # days
GOLD_KEPT = 8                 # days' income at most, or gold has lost its use; who draws few tokens has six days' while the next star waits
STRENGTHENED = 0.75           # share of the account's level that the team's gear has at least, a week after the first day and later


def diary(tables, name, days):
    """The same player at the end of each day."""
    player = Regular(tables, *PLAYERS[name])
    for _ in range(days):
        player.live()
        yield player


def faults(tables):
    """What breaks when everything is added up."""
    won, last, level = 0, 0, 1
    for player in diary(tables, "one hour", max(LEVELS)):
        day, team = player.day, [player.grown[hero] for hero in player.team()]
        if day in LEVELS:
            low, high = LEVELS[day]
            if not low <= player.level <= high:
                yield f"an hour a day leads to level {player.level} on day {day}, not to {low} to {high}"
            if day >= 7 and sum(one["gear"] for one in team) < STRENGTHENED * len(team) * player.level:
                yield f"on day {day} there isn't gold enough for a team of {len(team)}"
            if player.bag[GOLD] > GOLD_KEPT * 400 * gold_per_energy(player.level):
                yield f"on day {day} {player.bag[GOLD]} gold lie about without a use"
        if day <= NEW_EVERY_DAY and not any(level < row["condition_parameter"] <= player.level for row in tables["unlockFunction"]):
            yield f"nothing new opens on day {day}"
        if len(player.won) > won:
            won, last = len(player.won), day
        elif day - last > LONGEST_WAIT:
            yield f"no new level of the story from day {last} to {day}"
        level = player.level
    for mode, (minutes, paid) in player.paid.items():
        if not A_MINUTE[0] <= paid / minutes <= A_MINUTE[1]:
            yield f"a minute of {mode} pays {paid / minutes:.1f} diamonds' worth, others {A_MINUTE[0]} to {A_MINUTE[1]}"


def piles(player):
    """What lies in the bag, in diamonds' worth."""
    found = Counter()
    for item, count in player.bag.items():
        if count > 0 and item not in (GOLD, DIAMONDS) and item in player.rows("items"):
            found[NAMES.get(item) or KINDS.get(item // 1000000) or player.rows("items")[item]["name"]["en"]] += player.value(item, count)
    return ", ".join(f"{kind} {count:.0f}" for kind, count in found.most_common(6))


def report(tables, name, days):
    print(f"\n{name} a day\nday level story power/keeps up heroes stars            gold diamonds  piles up")
    before = 1
    for player in diary(tables, name, days):
        ahead = player.next_level()
        done = player.level == TOP_LEVEL and not ahead
        if player.day in SHOWN or player.day % 50 == 0 or done:
            place = f"{ahead // 100}-{ahead % 100 // 2 + 1}" if ahead else "done"
            share = player.chances(ahead) if ahead else 1
            new = [row["remark"]["en"] for row in tables["unlockFunction"] if before < row["condition_parameter"] <= player.level]
            print(f"{player.day:3} {player.level:5} {place:>5} {player.strength():7.0f} {share:4.2f}  {len(player.heroes):6} {' '.join(str(player.grown[hero]['star']) for hero in player.team()):11} "
                  f"{player.bag[GOLD]:9,} {player.bag[DIAMONDS]:8}  {piles(player)}" + (f"  new: {', '.join(new)}" if new and player.day > 1 else ""))
            before = player.level
        if done:
            break
    print("chapters done on day: " + ", ".join(f"{chapter}: {day}" for chapter, day in player.finished.items()) + f"; minutes left over each day: {player.idle / player.day:.0f}")
    print("account experience a day: " + ", ".join(f"{why} {count / player.day:.0f}" for why, count in player.experience.items()))
    print("gold goes into: " + ", ".join(f"{want} {100 * count / sum(player.spent.values()):.0f}%" for want, count in player.spent.most_common()))
    print("a minute pays, in diamonds' worth: " + ", ".join(f"{mode} {paid / minutes:.1f}" for mode, (minutes, paid) in player.paid.items()))
    sources = {source: kinds for source, kinds in player.came.items() if source not in ("calls", "sold")}          # those only change one thing into another
    whole = sum(sum(kinds.values()) for kinds in sources.values())
    for source, kinds in sorted(sources.items(), key=lambda pair: -sum(pair[1].values())):
        print(f"  {source:32} {sum(kinds.values()) / whole:4.0%}   a day: " + ", ".join(f"{kind} {count / player.day:.0f}" for kind, count in kinds.most_common(5)))


def main(arguments):
    tables, days = Tables(), next((int(word) for word in arguments if word.isdigit()), 400)
    asked = " ".join(word for word in arguments if not word.isdigit())
    for name in PLAYERS:
        if asked in name:
            report(tables, name, days)
    wrong = list(faults(tables))
    print("\n".join(f"! {fault}" for fault in wrong))
    return bool(wrong)


if __name__ == "__main__":
    sys.exit(main(sys.argv[1:]))
