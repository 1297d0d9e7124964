"""Honest trade: nothing sells for more than it was bought for, and draws keep their stated chances.

python3 content/balance/trade.py draws 200,000 times by the server's tables and prints what came beside what is said.
"""
import random
import re
import sys
from collections import Counter, defaultdict

GOLD, DIAMONDS, RED_DIAMONDS = 114000100, 114000200, 114001500
MONEY = {1: {GOLD: 1}, 2: {DIAMONDS: 1, RED_DIAMONDS: 10}}     # counted in gold, and in diamonds
CHEAPEST = 0.8                                                 # on Sundays all counters take a fifth off
HERO_CARD = 7


def share(pairs):
    """What [thing, count, weight] bring on average, as thing and count."""
    whole = sum(weight for *_, weight in pairs)
    return [(thing, count * weight / whole) for thing, count, weight in pairs]


class Worth:
    """The most that a thing can be turned into, by selling, opening, combining or breaking it down."""

    def __init__(self, tables, money):
        self.items, self.money, self.most = tables.by_id("items"), MONEY[money], {}
        self.ways = defaultdict(list)                          # thing: what one of it becomes, and what that costs in gold
        for row in tables["item_gifts"]:
            self.ways[row["id"]].append(([*row["item_fixed"], *share(row["item_random"])], 0))
        for row in tables["gift"]:
            self.ways[row["id"]].append(([pair[:2] for pair in row["item"]], 0))
        for row in tables["item_debris"]:
            self.ways[row["props_id"]].append(([(row["target_id"], 1 / row["synthetic_quantity"])], 0))
        for row in tables["material"]:
            for part, count in row["syn_condition"]:
                self.ways[part].append(([(row["props_id"], 1 / count)], row["syn_cost"] / count))
        broken = tables.by_id("equipment_breakdown")
        for row in tables["equipment"]:
            if row["released"] and row["disassemble_id"] in broken:
                down = broken[row["disassemble_id"]]
                counts = [sum(section) / 2 * down["items_num"] for section in down["num_section"]]
                self.ways[row["props_id"]].append((share(list(zip(down["items"], counts, down["item_prob"]))), 0))

    def of(self, thing):
        if thing in self.money:
            return self.money[thing]
        if thing not in self.most:
            self.most[thing] = 0                               # ends circles
            sold = self.items[thing].get("sprice", 0) if GOLD in self.money else 0
            self.most[thing] = max([sold] + [sum(self.of(part) * count for part, count in parts) - (cost if GOLD in self.money else 0)
                                             for parts, cost in self.ways[thing]])
        return self.most[thing]


def offers(tables):
    """Money (1 gold, 2 diamonds), thing, how many, the least that they cost."""
    for row in tables["server_goods"]:
        if row["money"] in MONEY:
            yield row["money"], row["item"], row["count"], row["price"] * CHEAPEST, f"counter {row['id']}"
    for row in tables["mall"]:
        if row["price"]:
            yield 2, row["prop_id"], 1, row["price"] * (1 if row["sale"] == 1 else 1 - row["sale"] / 100), f"mall {row['id']}"


def pools_of(tables):
    pools = defaultdict(list)
    for row in tables["server_pools"]:
        pools[row["pool"]].append(row)
    return pools


def check(tables, texts):
    worth = {money: Worth(tables, money) for money in MONEY}
    for money, thing, count, price, where in offers(tables):
        back = worth[money].of(thing) * count
        yield back <= price, f"{where}: {count} of {thing} cost {price:g} and bring {back:.0f}"
    pools = pools_of(tables)
    for row in tables["server_draws"]:
        if row["id"] in (7, 8):                                # the draws that gold pays
            price = next(draw["buyConsume"] for draw in tables["AltarLotteryData"] if draw["ID"] == row["id"])
            back = row["times"] * sum(group["chance"] / 100 * sum(worth[1].of(thing) * count for thing, count in group["gives"]) / len(group["gives"])
                                      for group in pools[row["pool"]])
            yield back <= price, f"draw {row['id']} costs {price} gold and sells for {back:.0f}"

    # Each page of chances must say what the server does.
    rarity = {row["props_id"]: row["target_id"] for row in tables["item"] if row["types"] == HERO_CARD}
    heroes, groups = tables.by_id("HeroPbData"), tables.by_id("server_pools")
    tenth = {row["pool"]: row["tenth"] for row in tables["server_draws"] if row["tenth"]}
    for page in tables["preview"]:
        group = groups[page["ID"]]
        yield page["RewardContent_id"] == [thing for thing, _ in group["gives"]], f"preview {page['ID']} shows other things than come"
        expected = [group["chance"]]
        if group["pool"] in tenth and page["RewardContent_id"][0] in rarity:
            kind = heroes[rarity[page["RewardContent_id"][0]]]["rarity"]
            expected.append(sum(row["chance"] for row in pools[tenth[group["pool"]]] if heroes[rarity[row["gives"][0][0]]]["rarity"] == kind))
        for language, said in texts[page["title"]].items():
            stated = [float(number.replace(",", ".")) for number in re.findall(r"(\d+(?:[.,]\d+)?)%", said)]
            yield stated == expected, f"{page['title']} says {stated} in {language}, and it is {expected}"


def draw(pools, pool, chance):
    group = chance.choices(pools[pool], [row["chance"] for row in pools[pool]])[0]
    return group, chance.choice(group["gives"])


def play(tables, times=200000):
    chance, pools = random.Random(1), pools_of(tables)
    for row in tables["server_draws"]:
        if row["times"] != 1:
            continue
        came = Counter()
        for turn in range(1, times + 1):
            came[draw(pools, row["tenth"] if row["tenth"] and turn % 10 == 0 else row["pool"], chance)[0]["id"]] += 1
        shown = ", ".join(f"{key} {100 * count / times:.2f}%" + (f" ({group['chance']:g})" if (group := next(r for p in pools.values() for r in p if r["id"] == key)) else "")
                          for key, count in sorted(came.items()))
        print(f"draw {row['id']}: {shown}")


if __name__ == "__main__":
    sys.dont_write_bytecode = True
    from reading import Tables
    play(Tables())
