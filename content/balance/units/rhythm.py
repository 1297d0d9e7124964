"""How long each strike takes, as the clips in ../units/kit say: the tables take the rhythm of blows and their weight from there."""
import re

from source import CONTENT

# Seconds of one standard attack at speed 1; who takes longer strikes as much harder. Heroes have time for more of them, because
# they are free as soon as a skill has struck; bosses stand long in their warnings.
SWING = {"yx": 0.77, "gw": 0.7, "boss": 0.6}

BEATS = {}                    # ("yx_010", "attack1"): seconds until the next may follow, and those of the whole clip
for file in sorted((CONTENT / "units/kit").glob("casts-*.txt")):
    for unit, motion, line in re.findall(r"(?m)^clip (\w+)-(\w+)\n  poses ([^;\n]*)", file.read_text(encoding="utf-8")):
        def seconds(word):
            found = re.search(rf"\b{word}((?: [\d.]+)+)", line)
            return float(found[1].split()[-1]) if found else 0
        BEATS[unit, motion] = seconds("next"), seconds("blow") + seconds("hold") + seconds("rest")


def cut(unit, motion):
    """The share of a clip after which the next may follow, as a column; without a word about it the skill's own stays."""
    after, length = BEATS.get((unit, motion), (0, 0))
    return {"end_motion": round(after / length, 3)} if after else {}


def weight(unit, motion):
    """Damage of a plain attack, so that quick and heavy hands deal as much in a minute."""
    after = BEATS.get((unit, motion), (0,))[0]
    return round(after / SWING[unit.split("_")[0]], 2) if after else 1.0


def pause(unit, motion, share):
    """Seconds until the next strike."""
    return BEATS.get((unit, motion), (0, 1.1))[1] * share


def visit(unit, skill):
    """Seconds that a called hero stays: they land, cast, and see it work."""
    return max(3, round(BEATS.get((unit, f"skill{skill}"), (0, 1.1))[1] + 1.5, 1))
