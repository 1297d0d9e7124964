"""python3 content/balance/social.py: writes the tables of guilds, gifts, the first week, large guests' prizes and chats, and checks them."""
import json
import sys

from words import social_words as words
from curves import MODE_PAY, TOP_LEVEL, expected_grade, gold_per_energy, neat
from units.models import BODY
from prices import band, material_id
from source import CONTENT, HEROES, read, text

GOLD, DIAMONDS, MARKS, SEALS, NOTES, RED = (114000000 + n for n in (100, 200, 500, 700, 800, 1500))
LEMONADE, GINGER_BEER, VOUCHER, HORN = 109000100, 109000200, 110000100, 113000100
SMALL_TICKET, TICKET, STRAW, BLANKET, CHALK, CHISEL, OIL = 124002011, 124002012, 124002021, 124002022, 124002031, 124002032, 124002051
WOODEN, SILVER, GOLDEN, LETTER = 111000100, 111000200, 111000300, 111004100
SMALL_BROTH, BROTH, LARGE_BROTH = 105010100, 105020100, 105030100

LOOT = 5000000                # first number of the prizes below
TEXT = 130000                 # first number of the texts below


def tokens(hero):
    return 106000000 + hero % 1000000


def card(hero):
    return 107000000 + hero % 1000000


def named(name):
    return next(hero["id"] for hero in HEROES if hero["name"]["en"] == name)


# ---- guilds -------------------------------------------------------------------------------------

GUILD_LEVELS = 10


def members_level(level):
    """Account level that most members of such a guild have."""
    return 9 + 6 * level


def guild_rows():
    """A guild of twenty who give something each day grows for seven months."""
    for level in range(1, GUILD_LEVELS + 1):
        yield {"id": level, "guild_exp": neat(2000 * level ** 1.5), "gold_reward": [[GOLD, neat(20 * gold_per_energy(members_level(level)))]],
               "diamond_reward": [[DIAMONDS, 10 + 5 * level]], "expense": [[1, 1, 0, 10], [2, 2, 0, 20], [3, 4, 0, 40], [5, 0, 0, 80]],
               "guild_quit_cd": 12 * 3600, "alcohol_ID": list(range(1, min(len(words.DRINKS), 2 + level * 2 // 3) + 1)),
               "fruit_storage_ceiling": min(9, 3 + level * 2 // 3)}


def drink_rows():
    for key, (icon, _, _, en, zh, en_about, zh_about) in enumerate(words.DRINKS, 1):
        yield {"id": key, "alcohol": key, "icon_alcohol": icon, "name_alcohol": text(en, zh), "describe_alcohol": text(en_about, zh_about), "con_time": 3600 * (1 + key % 2)}


def drink_effect_rows():
    for key, (_, effect, share, *_) in enumerate(words.DRINKS, 1):
        both = {"attack_addition": ["attack_addition", "magic_addition"], "armor_addition": ["armor_addition", "magic_resist_addition"]}.get(effect, [effect])
        yield {"id": key} | {name: float(share) for name in both}


def donation_rows():
    """What a member gives comes back in Guild Seals, with a little on top; the guild learns as much."""
    for level in range(1, GUILD_LEVELS + 1):
        prices = [[GOLD, neat(10 * gold_per_energy(members_level(level)))], [DIAMONDS, 20], [RED, 3]]
        thanks = [[VOUCHER, 2], [VOUCHER, 5], [SMALL_TICKET, 1]]
        for kind, ((icon, en, zh), price, worth, times) in enumerate(zip(words.DONATIONS, prices, (10, 20, 30), (3, 2, 1)), 1):
            yield {"id": 10 * level + kind, "name": text(en, zh), "icon": icon, "donate_item": price, "second": times, "reward_item": [thanks[kind - 1]],
                   "contribution": [SEALS, worth + level // 3], "lv": level}


def packet_rows():
    """What it costs, what is in it, for how many, and how the sender is thanked. The last two come from the guild itself."""
    for key, (price, inside, shares, thanks) in enumerate([
            ([GOLD, 5000], [GOLD, 5000], 5, [[SEALS, 10]]),
            ([DIAMONDS, 30], [GOLD, 8000], 10, [[SEALS, 20]]),
            ([DIAMONDS, 90], [GOLD, 25000], 20, [[SEALS, 60], [SMALL_TICKET, 1]]),
            ([DIAMONDS, 50], [DIAMONDS, 50], 10, [[SEALS, 30]]),
            ([DIAMONDS, 150], [DIAMONDS, 150], 20, [[SEALS, 90], [SMALL_TICKET, 2]]),
            ([RED, 10], [DIAMONDS, 120], 20, [[SEALS, 60], [HORN, 2]]),
            (None, [DIAMONDS, 120], 20, None),
            (None, [GOLD, 30000], 20, None)], 1):
        row = {"id": key, "red_packet": inside, "number": shares}
        yield row | ({"consume": price, "reward": thanks} if price else {})


def guild_guest_rows():
    """A visit pays seals; helping her to bed, every other day, being first and being best pay extra."""
    for level in range(1, TOP_LEVEL + 1):
        colour = band(expected_grade(level))
        yield {"id": level, "award_firstblood": [[material_id(colour, 0), 5]], "award_kill": [[DIAMONDS, 20 + level // 2]],
               "award_partake": [[SEALS, 3 * MODE_PAY]], "award_num1": [[SEALS, 30 + level // 2]]}


PLACES = [[30, 130], [-250, 150], [-130, 40], [-110, 210], [-330, 30], [70, 250], [340, 60], [210, 170], [150, 20], [-370, 210], [350, 230]]
FRUITS = [("pear", [[SEALS, 2]]), ("plum", [[SEALS, 3], [SMALL_BROTH, 1]]), ("gold-apple", [[SEALS, 5], [VOUCHER, 2]]), ("star-fruit", [[SEALS, 8], [DIAMONDS, 3]])]


def place_rows():
    yield {"id": 1, "location": PLACES}


def fruit_rows():
    for rarity, (icon, inside) in enumerate(FRUITS, 1):
        yield {"id": rarity, "fruitId": rarity, "icon": icon, "dropItem": inside}


def opening_rows():
    """Guests keep no hours: 1 to 2400 is the whole day. Rows may have no gap: the second is kept, and shown nowhere."""
    for key, place, name, about in (
            (1, 1, text("Guild Guest", "公会来客"), text("Lady Nacre stays for two days, and receives all day.", "珍珠夫人住两天，全天会客。")),
            (2, 0, text("Regatta on Wheels", "轮子帆船赛"), text("When the boats have wheels. All of them.", "等船都装上轮子，一艘不少。")),
            (3, 0, text("Team Guest", "组队来客"), text("Guest:|The Four-Poster|Open:|All day|Team:|Up to five, from level 38. One hero each fights at a time. Tap a face to change: it looks away, and a great skill hurts most.", "来客：|四柱大床|时间：|全天|队伍：|最多五人，38级起。每人一次上一位英雄。点头像换人：它会分神，这时大招最疼。")),
            (4, 1, text("Guild Tree", "公会果树"), text("The fruit takes its time.", "果子慢慢长。"))):
        yield {"id": key, "name": name, "describe_time": about, "position": place, "type_start": 1, "begin_time": 1, "end_time": 2400, "joinAmount_limit": 1}


def friendship_rows():
    starts = [int(line[0]) for line in words.FRIENDSHIPS]
    for key, ((start, en, zh), end) in enumerate(zip(words.FRIENDSHIPS, [*starts[1:], 2 ** 31]), 1):
        yield {"id": key, "intimacy_min": int(start), "intimacy_max": end - 1, "intimacy_title": text(en, zh)}


# ---- gifts --------------------------------------------------------------------------------------

FUND_LEVELS = range(10, TOP_LEVEL + 1, 5)


def fund_rows():
    """The first row is what the product itself pays."""
    yield {"id": 1, "level": 0, "reward": [DIAMONDS, 1000], "added": None}
    for key, level in enumerate(FUND_LEVELS, 2):
        yield {"id": key, "level": level, "reward": [DIAMONDS, 100 + 2 * level], "added": [DIAMONDS, 20 + level // 2]}


LEVEL_GIFTS = {      # what is new at a level, or helps with it
    3: [[WOODEN, 1], [SMALL_BROTH, 1]], 5: [[SMALL_TICKET, 2], [SMALL_BROTH, 1]], 8: [[VOUCHER, 10], [111001200, 1]], 10: [[MARKS, 20], [111001200, 2]],
    12: [[TICKET, 1], [111002200, 2]], 15: [[SEALS, 20], [111001300, 1]], 18: [[CHALK, 3], [111003100, 2]], 20: [[STRAW, 3], [127000100, 20]],
    25: [[OIL, 20], [111001300, 3]], 30: [[TICKET, 2], [LETTER, 1]], 35: [[111001400, 2], [BROTH, 5]], 40: [[LETTER, 1], [CHISEL, 1]], 45: [[111002400, 4], [BROTH, 10]],
    50: [[TICKET, 2], [LETTER, 2]], 55: [[111001500, 1], [LARGE_BROTH, 2]], 60: [[BLANKET, 2], [LETTER, 2]], 65: [[111002500, 4], [LARGE_BROTH, 3]],
    70: [[TICKET, 3], [LETTER, 3]], 75: [[111001500, 3], [LARGE_BROTH, 5]], 80: [[TICKET, 5], [LETTER, 5]]}


GOLD_FROM = 12               # before, a newcomer's gold comes from victories


def level_gift_rows():
    for key, (level, things) in enumerate(LEVEL_GIFTS.items(), 1):
        yield {"id": key, "need_lv": level, "diamond": 20 + level // 10 * 10, "gold": neat(15 * gold_per_energy(level)) if level >= GOLD_FROM else 0, "power": 30 if level % 2 else 0, "item": things}


def online_rows():
    """Minutes since the last one; an hour of play brings four."""
    for key, (minutes, diamonds, gold, things) in enumerate([
            (3, 0, 300, [[SMALL_BROTH, 1]]), (10, 3, 0, [[VOUCHER, 3]]), (15, 5, 500, [[102020100, 2]]), (20, 5, 0, [[SMALL_TICKET, 1]]), (30, 7, 1000, [[WOODEN, 1]])], 1):
        yield {"id": key, "online_time": minutes, "diamond": diamonds, "gold": gold, "item": things}


FIRST_DAYS = [       # five things a day; what comes first is shown on the calendar: a hero, a pet and a mount as soon as there is use for them
    [[TICKET, 1], [SMALL_BROTH, 2], [GOLD, 1000], [VOUCHER, 5], [102010100, 5]],
    [[card(named("Sorrel")), 1], [tokens(named("Sorrel")), 5], [SMALL_BROTH, 2], [GOLD, 2000], [LEMONADE, 1]],
    [[116000200, 1], [127000100, 30], [102020100, 10], [GOLD, 3000], [SMALL_TICKET, 1]],
    [[LETTER, 1], [111001300, 2], [102030100, 20], [GOLD, 4000], [VOUCHER, 10]],
    [[115000100, 1], [111003100, 2], [SMALL_BROTH, 5], [GOLD, 5000], [LEMONADE, 1]],
    [[SILVER, 2], [CHALK, 2], [STRAW, 1], [GOLD, 6000], [BROTH, 1]],
    [[GOLDEN, 1], [TICKET, 1], [DIAMONDS, 50], [GOLD, 8000], [GINGER_BEER, 1]]]


def first_day_rows():
    for key, things in enumerate(FIRST_DAYS, 1):
        yield {"id": key, "item": things}


MONTH_HEROES = "Tallow Araminta Isla Fabrice Prudence Fenno Pell Osbert Barnaby Vivette Jasper Petra".split()
SMALL_THINGS = [(SMALL_BROTH, 3), (VOUCHER, 5), (GOLD, 1000), (102020100, 5), (LEMONADE, 1), (127000100, 10), (WOODEN, 1), (102030100, 5), (OIL, 5), (SMALL_TICKET, 1), (HORN, 1)]


def sign_in_rows():
    """Thirty tokens of the month's hero, enough to call one: fourteen on Sundays, so to speak, sixteen in the boxes."""
    for month, name in enumerate(MONTH_HEROES, 1):
        hero = tokens(named(name))
        turn = month
        for day in range(1, 32):
            week = (day + 3) // 7
            row = {"id": 100 * month + day, "day": day, "reward_prop": None, "reward_money": 0, "vip_limit": 0, "month": str(month)}
            if day % 7 == 0:
                yield row | {"reward_prop": [hero, 1 + day // 7]}
            elif day % 7 == 3:
                yield row | {"reward_money": 20 + 5 * week, "vip_limit": day // 7 + 1}
            else:
                thing, count = SMALL_THINGS[turn % len(SMALL_THINGS)]
                turn += 1
                yield row | {"reward_prop": [thing, count if count == 1 else count * (2 + week) // 2]}
        for box, thing in enumerate([[WOODEN, 2], [GINGER_BEER, 1], [hero, 3], [SILVER, 1], [hero, 5], [hero, 8]]):
            yield {"id": 100 * month + 32 + box, "day": 32 + box, "reward_prop": thing, "reward_money": 0, "vip_limit": 0, "month": str(month)}


def meal_rows():
    for key, (start, end) in enumerate([(12, 14), (18, 20), (21, 23)], 1):
        yield {"id": key, "start_time": start, "end_time": end, "physical_power": 30, "released": 1}


def share_rows():
    for key, things in enumerate([[[DIAMONDS, 10]], [[SMALL_TICKET, 1], [GOLD, 1000]], [[LEMONADE, 1]], [[DIAMONDS, 10], [VOUCHER, 5]], [[LETTER, 1]]], 1):
        yield {"id": key, "rewards": things}


def like_rows():
    for likes, things in {10: [[GOLD, 2000]], 50: [[SMALL_TICKET, 1]], 200: [[LEMONADE, 2]], 1000: [[DIAMONDS, 30], [BROTH, 2]], 5000: [[TICKET, 1]], 20000: [[LETTER, 2], [DIAMONDS, 100]]}.items():
        yield {"id": likes, "rewards": things}


# ---- the first week, and the month in which someone moves in ------------------------------------

LODGER = tokens(named("Ulla"))
HOUSEWARMING = {    # one each day of the second week, when the gifts of the first days are over
    1: [SMALL_TICKET, 5], 3: [LODGER, 4], 5: [TICKET, 1], 8: [LODGER, 4], 9: [CHALK, 4], 10: [SILVER, 1], 11: [STRAW, 5], 12: [LODGER, 5], 13: [GINGER_BEER, 1], 14: [LODGER, 7],
    17: [LETTER, 1], 21: [TICKET, 1], 25: [CHISEL, 2], 30: [LODGER, 10]}

# Kind of count and its four goals, three kinds a day; the bag of the day, its worth in diamonds and how often it can be had.
WEEK = [
    ([(1, 5, 8, 12, 15), (2, 5, 10, 16, 22), (3, 2, 3, 4, 5)], [111100100, 1], 60, 1),
    ([(13, [6, 1], [6, 2], [12, 2], [6, 3]), (4, 30, 90, 180, 300), (5, 5, 10, 15, 25)], [111100400, 1], 100, 2),
    ([(9, [1, 4], [3, 4], [1, 6], [3, 6]), (6, 20, 60, 120, 240), (7, 1, 3, 6, 10)], [TICKET, 2], 300, 1),
    ([(8, 3, 8, 15, 20), (10, 1, 3, 6, 10), (11, 3000, 4500, 6000, 7500)], [111100200, 1], 60, 3),
    ([(12, 1, 2, 4, 6), (14, 3, 8, 15, 25), (15, 1, 5, 10, 20)], [111101200, 1], 100, 2),
    ([(16, 1, 3, 5, 6), (17, 1, 2, 4, 6), (18, 1, 2, 3)], [CHISEL, 3], 180, 1),
    ([(19, [1, 2], [3, 2], [5, 2], [1, 3]), (2, 28, 34, 40, 45), (1, 20, 23, 26, 28)], [LETTER, 3], 210, 1)]
STAR_OF_THE_WEEK = named("Petra")


def goal_prize(day, kind, step):
    """Something for the same work, more of it for the harder goals and the later days."""
    gold, half = [GOLD, neat((4 + 2 * step) * gold_per_energy(9 + 3 * day))], (step + 1) // 2
    things = {1: [SMALL_BROTH, half], 2: [SMALL_BROTH, half], 3: [SMALL_TICKET, half], 4: gold, 5: [VOUCHER, 3 * step], 6: gold, 7: [SMALL_TICKET, half], 8: [MARKS, 5 * step],
              9: [102030100, 2 * step], 10: [VOUCHER, 4 * step], 11: [SMALL_BROTH, half], 12: [SEALS, 5 * step], 13: [102020100 if step < 3 else 102030100, 2 * step],
              14: [NOTES, 5 * step], 15: [LEMONADE, half], 16: [CHALK, half], 17: gold, 18: [127000100, 5 * step], 19: [SILVER if step == 4 else WOODEN, 1]}
    return [things[kind]] + ([[DIAMONDS, 5 * (step - 2)]] if step > 2 else [])


def goals():
    for day, (tabs, *_) in enumerate(WEEK, 1):
        for tab, (kind, *steps) in enumerate(tabs, 1):
            for step, value in enumerate(steps, 1):
                yield day, tab, step, kind, value if isinstance(value, list) else [value]


def week_rows():
    for day, (tabs, thing, worth, times) in enumerate(WEEK, 1):
        yield {"ID": day, "day": day, "type": [10 * day + tab for tab in (1, 2, 3)], "gift": LOOT + day, "typename": [TEXT + 100 + kind for kind, *_ in tabs],
               "name": TEXT + 200 + day, "costbefore": worth, "costnow": worth // 2, "limit": times}


def goal_rows():
    for day, tab, step, kind, value in goals():
        key = 1000 * day + 100 * tab + step
        yield {"ID": key, "type": 10 * day + tab, "value": value, "valueOrder": 0, "conditionLanguage": TEXT + kind, "conditionId": kind, "reward": LOOT + key, "mark": step}


def week_prize_rows():
    """She comes with four fifths of the goals."""
    yield {"id": 1, "hero": STAR_OF_THE_WEEK, "days": 10, "every_percent": 20, "reward": [[tokens(STAR_OF_THE_WEEK), 8]]}


def housewarming_rows():
    for key, day in enumerate(HOUSEWARMING, 1):
        yield {"ID": key, "awardId": LOOT + 100 + key, "acquireDay": day}


# ---- large guests -------------------------------------------------------------------------------

RANKS = [(1, "1", 1.0, 12), (2, "2", 0.7, 10), (3, "3", 0.5, 8), (10, "4-10", 0.3, 6), (20, "11-20", 0.2, 5), (50, "21-50", 0.12, 4), (100, "51-100", 0.08, 3), (9999, "101+", 0.05, 2)]


def guests():
    return enumerate(read("tables/worldboss_AwardsPreview/levels.jsonl"), 1)


def rank_rows():
    for place, guest in guests():
        for n, (last, shown, *_) in enumerate(RANKS, 1):
            yield {"ID": 100 * place + n, "level": guest["id"], "number": last, "ranking": shown, "rankingShow": shown, "reward": LOOT + 10000 * place + n, "societyReward": LOOT + 10000 * place + 100 + n}


def lucky_rows():
    """The guest comes back a tenth stronger when it was put to bed, a tenth weaker when it wasn't."""
    for place, guest in guests():
        first = LOOT + 10000 * place + 200
        yield {"ID": guest["id"], "reward": first, "favoritPeople": first + 1, "favoritSociety": first + 2, "awardDefeat": first + 3, "luckyStrike": first + 4,
               "challengeTime": 1, "amplificationCoefficient": 1.1, "reduceCoefficient": 0.9}


def guest_loot():
    for place, guest in guests():
        first = LOOT + 10000 * place
        hero = next(item for item, _ in guest["reward"] if item // 1000000 == 106)
        for n, (_, _, share, seals) in enumerate(RANKS, 1):
            parts = [[item, neat(count * share) if item == GOLD else round(count * share)] for item, count in guest["reward"]]
            yield first + n, [part for part in parts if part[1]]
            yield first + 100 + n, [[SEALS, seals]]
        yield from ((first + 200, [[SEALS, 2 * MODE_PAY]]), (first + 201, [[hero, 2]]), (first + 202, [[SEALS, 10]]), (first + 203, [[DIAMONDS, 30], [hero, 2]]), (first + 204, [[SMALL_TICKET, 2]]))


def loot_rows():
    for day, (_, thing, *_) in enumerate(WEEK, 1):
        yield {"ID": LOOT + day, "show": [thing]}
    for key, thing in enumerate(HOUSEWARMING.values(), 1):
        yield {"ID": LOOT + 100 + key, "show": [thing]}
    for day, tab, step, kind, _ in goals():
        yield {"ID": LOOT + 1000 * day + 100 * tab + step, "show": goal_prize(day, kind, step)}
    for key, things in guest_loot():
        yield {"ID": key, "show": things}


# ---- activities, people, battle settings --------------------------------------------------------

OPEN = {"gold": 30100, "experience": 30200, "strength": 30300, "agility": 30400, "wits": 30500}


def activity_rows():
    """Row 4 stands for all ways out of town, 5 to 9 for the runs, 10 for the breakwater, 11 for the lighthouse."""
    days = {row["bigmap_id"]: row["is_opened"] for row in read("tables/worldMap/levels.jsonl")}
    yield {"ID": 4, "name": "ways_out", "describeTime": "activity_always", "describeLimite": "activity_gold_heroes"}
    for key, (run, area) in enumerate(OPEN.items(), 5):
        yield {"ID": key, "name": "activity_" + run, "describeTime": f"activity_{run}_days", "describeLimite": f"activity_{run}_heroes", "day": days[area], "playtimes": 2}
    yield {"ID": 10, "name": "activity_trial", "describeTime": "activity_always", "describeLimite": "activity_gold_heroes", "playtimes": 2}
    yield {"ID": 11, "name": "100633", "describeTime": "activity_always", "describeLimite": "activity_gold_heroes", "playtimes": 2, "itemConsume": [[OIL, 1]]}


def people_rows():
    for person in read("tables/npc/levels.jsonl"):
        yield {"ID": person["key"], "modelid": person["modelid"], "name": person["name"], "mapid": person["mapid"], "info": person["info"]}


def model_rows():
    for person in read("tables/npc/levels.jsonl"):
        yield {"id": person["modelid"], "respath": f"Prefab/Character/NPC/person-{person['key']}"} | BODY


def battle_rows():
    """On Payday Parade coins are picked up every so many seconds, or as soon as so much lies about."""
    yield {"ID": 1, "Key": "COIN_STAGE_AUTO_PICK_COIN_DELTA", "Value": "4"}
    yield {"ID": 2, "Key": "COIN_STAGE_AUTO_PICK_COIN_COIN_THRESHOLD", "Value": "500"}


# ---- chats --------------------------------------------------------------------------------------

TAGS = ["xitongdi", "gerendi", "shijiedi", "gonghuidi", "siliaodi"]          # before lines of the system, for oneself, the world, the guild, a friend


def picture_rows():
    for key, name in enumerate(TAGS, 2000):
        yield {"id": key, "type": 1, "icon_atlas": "Chat", "expression_name": name, "icon_long": 88, "icon_wide": 28, "facelenth": 0}
    for key, face in enumerate(words.FACES, 2011):
        name, _, frames = face.partition(":")
        yield {"id": key, "type": 2, "icon_atlas": "Chat", "expression_name": name, "icon_long": 32, "icon_wide": 32, "facelenth": int(frames or 0)}


def quick_talk_rows():
    for key, (en, zh) in enumerate(words.QUICK_TALK, 1):
        yield {"id": key, "info": text(en, zh)}


INSIDE = {"first_login": [[GOLD, 1000], [SMALL_BROTH, 2], [LEMONADE, 1]], "second_day": [[LEMONADE, 1]], "guild_joined": [[SEALS, 10]],
          "away": [[LEMONADE, 2], [SMALL_TICKET, 2]], "hundred_days": [[TICKET, 1], [LETTER, 1]]}


def letter_rows():
    """What isn't inside here comes from the prize that the letter brings."""
    for key, (when, (sender, _)) in enumerate(words.LETTERS.items(), 1):
        yield {"id": key, "when": when, "sender": f"sender_{sender}", "title": f"letter_{when}_title", "text": f"letter_{when}"} | ({"item": INSIDE[when]} if when in INSIDE else {})


TABLES = {
    "guild": guild_rows, "guild_alcohol": drink_rows, "guild_donate": donation_rows, "guild_red": packet_rows, "guildboss_monster": guild_guest_rows, "parameter_array": place_rows,
    "guild_tree": fruit_rows, "Activity_opentime": opening_rows, "intimacy": friendship_rows,
    "growth_fund": fund_rows, "upgradeReward": level_gift_rows, "onlineReward": online_rows, "newbieReward": first_day_rows, "signIn": sign_in_rows, "meal": meal_rows,
    "shareRewards": share_rows, "likeRewards": like_rows,
    "CarnivalTarget": week_rows, "CarnivalTargetDetail": goal_rows, "Noob66Data": housewarming_rows, "WorldBossRewardData": rank_rows, "WorldBossRewardPreviewData": lucky_rows,
    "LootData": loot_rows, "ActivityConfigData": activity_rows, "NpcData": people_rows, "model": model_rows, "BattleConfigData": battle_rows,
    "expression": picture_rows, "PVPQuickTalkTips": quick_talk_rows,
    "server_drinks": drink_effect_rows, "server_carnival": week_prize_rows, "server_letters": letter_rows,
}


def text_lines():
    for kind, (tab, goal) in words.COUNTS.items():
        yield TEXT + kind, *goal, "a goal of the first week"
        yield TEXT + 100 + kind, *tab, "tab of goals in the first week, short"
    for day, name in enumerate(words.DAYS, 1):
        yield TEXT + 200 + day, *name, f"title of the bag on day {day} of the first week"
    days = {row["bigmap_id"]: row["is_opened"] for row in read("tables/worldMap/levels.jsonl")}
    for run, area in OPEN.items():
        open_days = [day for day, is_open in zip(words.WEEKDAYS, days[area]) if is_open]
        yield f"activity_{run}_days", *(comma.join(names) for comma, names in zip(words.BETWEEN, zip(*open_days))), "days on which a run is open"
        yield f"activity_{run}_heroes", *words.RUNS[run], "which heroes a run is for"
    yield "activity_always", *words.ALWAYS, "instead of days"
    yield "activity_trial", *words.TRIAL, "name of the endless trial"
    for key, name in words.SENDERS.items():
        yield f"sender_{key}", *name, "who wrote a letter"
    for when, (_, said) in words.LETTERS.items():
        title, letter = words.lines(said)
        yield f"letter_{when}_title", *title, "title of a letter"
        yield f"letter_{when}", *letter, "a letter"


# ---- what must hold -----------------------------------------------------------------------------

def problems(tables, texts):
    found = []
    rows_of = lambda name: [json.loads(line) for path in sorted((CONTENT / "tables" / name).glob("*.jsonl")) if path.name != "social.jsonl" for line in path.read_text(encoding="utf-8").splitlines()]
    first = lambda row: next(iter(row.values()))
    ids = {name: [first(row) for row in rows] for name, rows in tables.items()}
    for name, keys in ids.items():
        everyone = keys + [first(row) for row in rows_of(name)]
        found += [f"{name}: {key} stands twice" for key in {key for key in everyone if everyone.count(key) > 1}] if len(everyone) < 3000 else []
    things = {first(row) for name in "item item_gifts item_petPassivity material enchant_material item_debris equipment rune skin_card gift enchant drawing".split() for row in rows_of(name)}
    keys = {line.split("\t")[0] for path in (CONTENT / "texts").glob("*.tsv") for line in path.read_text(encoding="utf-8").splitlines()} | {str(line[0]) for line in texts}

    def need(what, among, why):
        found.extend(f"{why}: there is no {one}" for one in what if one not in among)

    for name, columns in {"guild": ["gold_reward", "diamond_reward"], "guild_donate": ["reward_item"], "guild_tree": ["dropItem"], "upgradeReward": ["item"], "onlineReward": ["item"],
                          "newbieReward": ["item"], "shareRewards": ["rewards"], "likeRewards": ["rewards"], "LootData": ["show"], "guild_red": ["reward"], "server_carnival": ["reward"], "server_letters": ["item"],
                          "guildboss_monster": ["award_firstblood", "award_kill", "award_partake", "award_num1"]}.items():
        for row in tables[name]:
            pairs = [pair for column in columns for pair in row.get(column) or []]
            need([item for item, _ in pairs], things, f"{name} {first(row)}")
            found += [f"{name} {first(row)}: {pair}" for pair in pairs if not isinstance(pair[1], int) or pair[1] < 1]
    for name, columns in {"guild_donate": ["donate_item", "contribution"], "guild_red": ["consume", "red_packet"], "signIn": ["reward_prop"]}.items():
        for row in tables[name]:
            need([row[column][0] for column in columns if row.get(column)], things, f"{name} {first(row)}")
    loot = set(ids["LootData"])
    for row in tables["CarnivalTargetDetail"]:
        need([row["reward"]], loot, f"goal {row['ID']}")
        need([str(row["conditionLanguage"])], keys, f"goal {row['ID']}")
    for row in tables["CarnivalTarget"]:
        need([row["gift"]], loot, f"day {row['ID']}")
        need(row["type"], {goal["type"] for goal in tables["CarnivalTargetDetail"]}, f"day {row['ID']}")
        need(map(str, [row["name"], *row["typename"]]), keys, f"day {row['ID']}")
    types = [kind for row in tables["CarnivalTarget"] for kind in row["type"]]
    need([row["awardId"] for row in tables["Noob66Data"]], loot, "housewarming")
    need([row[name] for row in tables["WorldBossRewardData"] for name in ("reward", "societyReward")], loot, "ranks")
    need([row[name] for row in tables["WorldBossRewardPreviewData"] for name in ("reward", "favoritPeople", "favoritSociety", "awardDefeat", "luckyStrike")], loot, "lucky guests")
    need([row[name] for row in tables["ActivityConfigData"] for name in ("name", "describeTime", "describeLimite")], keys, "activities")
    need([row[name] for row in tables["server_letters"] for name in ("sender", "title", "text")], keys, "letters")
    need([row["modelid"] for row in tables["NpcData"]], set(ids["model"]), "people")
    need([drink for row in tables["guild"] for drink in row["alcohol_ID"]], ids["guild_alcohol"], "drinks")
    icons = {path.stem for folder in ("icons", "faces") for path in (CONTENT / "art" / folder).glob("*.svg")}
    if icons:                
        need([row["icon_alcohol"] for row in tables["guild_alcohol"]] + [row["icon"] for row in tables["guild_donate"] + tables["guild_tree"]] + [row["expression_name"] for row in tables["expression"][5:]], icons, "pictures")
    heroes = {hero["id"] for hero in HEROES}
    cards = [(place, item) for place, item in enumerate(item for row in tables["newbieReward"] for item, _ in row["item"]) if item // 1000000 == 107]
    pages = {panel: (CONTENT / "templates" / "Prefab" / "UIPanel" / f"{panel}.xml").read_text(encoding="utf-8") for panel in ("UIGetStartWelfare", "UICarnival")}
    heads = {hero["id"]: f'"heads/{hero["model"]}"' for hero in HEROES}
    apart = min((a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2 for n, a in enumerate(PLACES) for b in PLACES[:n]) ** 0.5
    months = {month: [row["day"] for row in tables["signIn"] if row["month"] == month] for month in map(str, range(1, 13))}
    for holds, what in [
            (len(types) == len(set(types)), "a kind of goals stands in two days"),
            ([row["ID"] for row in tables["CarnivalTarget"]] == list(range(1, 8)), "days in order"),
            (all(row["value"] for row in tables["CarnivalTargetDetail"]), "goals without a value"),
            (all(len(row["item"]) == 5 for row in tables["newbieReward"]) and len(tables["newbieReward"]) == 7, "seven days of five things"),
            (len(cards) == 1 and heads.get(cards[0][1] + 94000000, "-") in pages["UIGetStartWelfare"], "one hero in the first days, whose face is on the page"),
            (heads[STAR_OF_THE_WEEK] in pages["UICarnival"], "the face of the festival's hero on its page"),
            (sum(count for thing, count in HOUSEWARMING.values() if thing == LODGER) == 30, "as many of the lodger's tokens as it takes"),
            (all(days == list(range(1, 38)) for days in months.values()), "each month has 31 days and six boxes"),
            (sum(row["released"] for row in tables["meal"]) == 3 and all(row["start_time"] < row["end_time"] for row in tables["meal"]), "three meals"),
            (ids["onlineReward"] == [1, 2, 3, 4, 5], "five gifts for being here"),
            ([row["level"] for row in tables["growth_fund"]].count(0) == 1, "one row pays at once"),
            (ids["Activity_opentime"] == [1, 2, 3, 4] and all(row["describe_time"][lang].count("|") == 5 for row in tables["Activity_opentime"][2:3] for lang in ("en", "zh")), "opening times"),
            (len(PLACES) >= 11 and apart > 100, f"fruits hang {apart:.0f} apart"),
            ({row["lv"] for row in tables["guild_donate"]} == set(ids["guild"]), "gifts for every level of a guild"),
            (ids["guildboss_monster"] == list(range(1, TOP_LEVEL + 1)), "a row for every level of the guild's guest"),
            (ids["expression"][:5] == [2000, 2001, 2002, 2003, 2004], "tags"),
            (all(len(line) == 7 and all(map(str, line)) for line in texts), "texts in five languages")]:
        found += [] if holds else [what]
    return found


if __name__ == "__main__":
    made = {name: list(rows()) for name, rows in TABLES.items()}
    said = list(text_lines())
    wrong = problems(made, said)
    print("\n".join(wrong[:100]) or f"{sum(map(len, made.values()))} rows in {len(made)} tables and {len(said)} texts, all in order")
    for table, rows in made.items():
        path = CONTENT / "tables" / table / "social.jsonl"
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text("".join(json.dumps(row, ensure_ascii=False) + "\n" for row in rows), encoding="utf-8")
    (CONTENT / "texts" / "social.tsv").write_text("key\ten\tzh\tvi\tpl\tar\tuse\n" + "".join("\t".join(map(str, line)) + "\n" for line in said), encoding="utf-8")
    sys.exit(bool(wrong))
