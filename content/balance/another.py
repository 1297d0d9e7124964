"""A new monster, to begin with like one that exists: python3 content/balance/another.py crab "Cross Kettle" 气鼓鼓水壶"""
import ast
import re
import sys

from units.kits import MONSTER_SKILLS
from units.monsters import CALLED
from source import CONTENT, MONSTERS, monster_id

# Whatever tells something about a monster, a line or a block each, and what one changes there.
PLACES = {
    "monsters.jsonl": "its place in the story, size, kind of blow and reach",
    "units/kit/casts-foes.txt": "how it moves when it strikes, in moves of kit/moves*.txt",
    "effects/paths.tsv": "what its blow looks like: an effect of effects/monsters.txt",
    "sounds/names.txt": "what it sounds like, and what it is made of",
}


def copied(lines, old, name, change):
    """All lines, and those about the old one, with what is indented below them, again behind themselves."""
    about = re.compile(rf"\b{old}\b|^// {name}$")
    done, new, indent = [], [], None
    for line in [*lines, ""]:
        depth = len(line) - len(line.lstrip(" "))
        if line and (about.search(line) or indent is not None and depth > indent):
            indent = depth if indent is None else min(indent, depth)
            new.append(change(line))
        else:
            if new and new[0].startswith("//"):
                done.append("\n")
            done += new
            new, indent = [], None
        done.append(line)
    return done


def with_skills(code, old, new):
    """kits.py with the old one's skills for the new one, too."""
    skills = next(part.value for part in ast.parse(code).body if isinstance(part, ast.Assign) and ast.unparse(part.targets[0]) == "MONSTER_SKILLS")
    own = next(value for key, value in zip(skills.keys, skills.values) if key.value == old)
    lines = code.splitlines(keepends=True)
    lines.insert(own.end_lineno, f'    "{new}": {ast.get_source_segment(code, own)},\n')
    return "".join(lines)


def add(like, en, zh):
    units = {unit["word"]: unit for unit in MONSTERS if "word" in unit}
    word = en.split()[-1].lower()
    if like not in units:
        raise SystemExit(f"Who is {like}? There are: {', '.join(sorted(units))}")
    if word in units:
        raise SystemExit(f'There is a "{word}" already: level_ideas.txt calls monsters by the last word of their name')
    old, names = units[like]["model"], units[like]["name"]
    model = CONTENT / "units" / "monsters"
    new = next(name for name in (f"gw_{number:03}" for number in range(1, 1000)) if not (model / f"{name}.txt").exists() and monster_id(name) not in CALLED)

    def change(line):
        line = re.sub(rf"\b{old}\b", new, line).replace(names["en"], en).replace(names["zh"], zh)
        return re.sub(r'"word": "\w+"', f'"word": "{word}"', line)

    (model / f"{new}.txt").write_text(change((model / f"{old}.txt").read_text(encoding="utf-8")), encoding="utf-8")
    for place in PLACES:
        file = CONTENT / place
        file.write_text("".join(copied(file.read_text(encoding="utf-8").splitlines(keepends=True), old, names["en"], change)), encoding="utf-8")
    places = {f"units/monsters/{new}.txt": "its body, and the colours of all it does"} | PLACES | {"tables/Texts.tsv": "its name in the other languages"}
    if old in MONSTER_SKILLS:
        kits = CONTENT / "balance" / "units" / "kits.py"
        kits.write_text(with_skills(kits.read_text(encoding="utf-8"), old, new), encoding="utf-8")
        places["balance/units/kits.py"] = "what its skills do: MONSTER_SKILLS"
    print(f"{en} is {new}, and a {names['en']} for now. Make it itself:")
    for place, what in places.items():
        print(f"  content/{place:28} {what}")
    print("Then: python3 content/balance")


if __name__ == "__main__":
    if len(sys.argv) != 4:
        raise SystemExit(__doc__)
    add(*sys.argv[1:])
