"""All tables as the game will see them, and the two lists that say what it expects: columns.txt and called.txt."""
import json
import re
import shlex
from collections import defaultdict

from source import CONTENT

# Several tables that go by one name, such as "items", the one bag for all.
UNIONS = {name: names.split() for name, names in re.findall(r"^(\w+) = (.*)", (CONTENT / "tables" / "columns.txt").read_text(encoding="utf-8"), re.M)}
ITEMS = UNIONS["items"]


def entries(name):
    """Names and what follows their colon, over as many indented lines as it takes."""
    lines = (CONTENT / "tables" / name).read_text(encoding="utf-8").splitlines(keepends=True)
    return re.findall(r"^(\w[\w, ]*):((?:.*\n(?: +.*\n)*))", "".join(line for line in lines if not line.startswith("#")), re.M)


def read_columns():
    """{table: {column: (kind, target)}}; a # in a name stands for 1 to 9, a ? after it says that it may be missing."""
    columns = {}
    for names, kinds in entries("columns.txt"):
        row = {}
        for kind, *members in (shlex.split(part) for part in kinds.split(";") if part.strip()):
            kind, _, target = kind.partition(">")
            for member in members:
                for place in range(1, 10) if "#" in member else [0]:
                    row[member.rstrip("?").replace("#", str(place))] = kind, target
        columns |= {name: row for name in names.split(", ")}
    return columns


def numbers(text):
    """5-9 is a range, 100-1200/100 goes in steps."""
    for part in text.split():
        if found := re.fullmatch(r"(\d+)-(\d+)(?:/(\d+))?", part):
            first, last, step = (int(number or 1) for number in found.groups())
            yield from range(first, last + 1, step)
        else:
            yield int(part) if part.isdigit() else part


def read_called():
    """{table: numbers that the game's code asks for}, and "texts"."""
    return {name: list(numbers(body)) for name, body in entries("called.txt")}


def id_of(row):
    return next(iter(row.values()))


class Tables(dict):
    """Rows of each table in the order of its files, [] for a table that isn't there."""

    def __init__(self):
        super().__init__()
        self.files = {}
        for folder in sorted(path for path in (CONTENT / "tables").iterdir() if path.is_dir()):
            self[folder.name] = []
            for path in sorted(folder.glob("*.jsonl")):
                rows = [json.loads(line) for line in path.read_text(encoding="utf-8").splitlines()]
                self[folder.name] += rows
                self.files[folder.name, path.name] = rows
        self.ids = defaultdict(set, {name: {id_of(row) for row in rows} for name, rows in self.items()})
        self.ids |= {name: set().union(*(self.ids[part] for part in parts)) for name, parts in UNIONS.items()}

    def __missing__(self, name):
        return []

    def by_id(self, name):
        return {id_of(row): row for part in UNIONS.get(name, [name]) for row in self[part]}
