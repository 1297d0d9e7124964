"""The last guests' fights in acts: what each brings, and at what share of his health. Everything that came before goes on."""
from source import MONSTERS, monster_id, text

UNDER, GREAT, LANE = 306000001, 306000002, 306000003       # blows that fall on marked ground, in monsters.py
SECOND, HALF, THIRD = 66, 55, 33
HARDER, HALF_WAY_HARDER = 1.35, 1.65                       # last guests and half-way bosses, from the fourth chapter on: whoever stands in it all the time loses
PLAIN, PLAIN_LAST, LAST = 0.4, 0.6, 19                     # ordinary blows tickle; what he warns of hurts
PLAIN_FIRST = 0.15                                          # in the first two chapters all that counts is to leave marked ground
PLAIN_THIRD = 0.35                                          # in the third, too, but for its last guest

# ---- marks: [tenths of a second, blow, around him, how many, tenths of a pace from him, degrees] -------------


def under(at=0):
    """One under each hero."""
    return [[at, UNDER, 0, 1, 0, 0]]


def hunt(times, apart=12, at=0):
    """Again and again under each hero, near or far: keep walking."""
    return [mark for n in range(times) for mark in under(at + n * apart)]


def out(at=0):
    """All around him: run."""
    return [[at, GREAT, 1, 1, 0, 0]]


def flood(at=0):
    """A great one under each hero: run at once, and far."""
    return [[at, GREAT, 0, 1, 0, 0]]


def ring(at=0):
    """Everywhere but beside him: come near."""
    return [[at, UNDER, 1, 10, 26, 0]]


def star(lanes, at=0, turn=0):
    """Lanes from him to the walls, with room between them."""
    return [[at, LANE, 1, lanes, 0, turn]]


def hand(lanes, apart=5):
    """One lane after another, as the hand of a clock goes: walk ahead of it, or wait until it has passed."""
    return [mark for n in range(lanes) for mark in star(1, n * apart, n * 360 // lanes)]


# ---- acts ------------------------------------------------------------------------------------------------------


def act(below, en, zh, marks=(), every=8, hurry=0, brings=None):
    look, count = brings or (None, 0)
    return {"below": below, "says": text(en, zh), "marks": list(marks), "every": every if marks else 0, "hurry": hurry,
            "brings": [[monster_id(next(unit["model"] for unit in MONSTERS if unit["name"]["en"] == look)), count]] if look else []}


# By level: how much harder than usual his own warned tricks strike (less where one can hardly get out), and what comes at two thirds and at one third.
ACTS = {
    # Those of the first ten levels: one lesson each.
    101: (1, act(SECOND, "Two lumps! Mind your toes!", "两块糖！当心脚趾！", under(), every=7),
          act(THIRD, "Three lumps!", "三块糖！", hunt(2), every=8)),
    103: (1, act(SECOND, "Open! Aim! Fold!", "撑开！瞄准！收拢！", star(3), every=8),
          act(THIRD, "A gust! Hold on to me!", "起风了！抓紧我！", flood(), every=8)),
    105: (1, act(SECOND, "My crumbs! To me!", "我的面包屑！快来！", under(), every=8, brings=("Picnic Ant", 6)),
          act(THIRD, "The cake! Carry the cake!", "蛋糕！快搬蛋糕！", flood(), every=9, brings=("Picnic Ant", 6))),
    107: (0.8, act(SECOND, "Random inspection!", "例行抽查！", under(), every=8),
          act(THIRD, "Confiscated! All of it!", "没收！全部没收！", flood(), every=10, brings=("Gull with a Grudge", 2))),
    109: (1.1, act(95, "", "", hunt(2), every=9), act(SECOND, "That's forty. Come here, forty-one!", "四十顶了。过来，第四十一顶！", ring() + hunt(1, 14, 22), every=7),
          act(THIRD, "Hats off! All of them!", "脱帽！全都脱！", out() + hunt(2, 14, 24), every=7)),
    # Who has chased one turns at bay, and does what the run was about: the mop sweeps round, and the ship still rolls straight on.
    111: (0.6, act(SECOND, "Wet floor!", "小心地滑！", hand(8, 4), every=8),
          act(THIRD, "Mind the bucket!", "当心水桶！", out() + under(24), every=8)),
    207: (0.6, act(SECOND, "No brakes! Mind your backs!", "没有刹车！让一让！", star(3) + star(3, 18, 60), every=8),
          act(THIRD, "Which way is the water?", "水在哪边？", out() + hunt(2, 14, 22), every=8)),
    117: (0.95, act(SECOND, "I fall outwards. Stand at my feet!", "我是往外倒的，站到我脚边来！", ring(), every=9),
          act(THIRD, "Timber!", "要倒啦！", hunt(2), every=8)),
    # Anchor Isle: each guest does what his level is about.
    201: (1.1, act(92, "", "", under(), every=13), act(SECOND, "Chain out! Walk ahead of it!", "放链子！走在它前头！", hand(6, 6), every=10),
          act(THIRD, "All hands to the chain!", "都来拉链子！", brings=("Runaway Anchor", 2))),
    203: (1.1, act(SECOND, "Coming through!", "借过！", flood() + star(2, 10), every=7),
          act(THIRD, "And back again!", "再借过一次！", star(2) + star(2, 17, 90) + flood(30), every=9)),
    205: (1.6, act(SECOND, "Lesson one: come closer!", "第一课：靠近点！", ring(), every=9),
          act(THIRD, "Lesson two: not that close!", "第二课：别那么近！", out(), every=9)),
    209: (1.2, act(SECOND, "Second verse!", "第二段！", star(4) + under(19), every=8),
          act(THIRD, "Everybody, now!", "大家一起唱！", star(4) + star(4, 19, 45) + hunt(2, 14, 38), every=9)),
    211: (2.3, act(SECOND, "Post! Over here!", "邮差！这边！", under(), every=11, brings=("Pelican Porter", 4)),
          act(THIRD, "Who pulled that thread?", "谁扯了我的线头？", under(), every=8)),
    215: (0.9, act(SECOND, "Ah ... ah ...", "阿……阿……", out(), every=9),
          act(THIRD, "Bless me!", "阿嚏！", brings=("Short Fuse", 3))),
    217: (0.6, act(88, "Mind the gap.", "当心脚下的空档。", star(4), every=11),
          act(SECOND, "I hold. You move.", "我拉住。你走开。", hunt(3), every=9),
          act(THIRD, "Hold on to me! I won't let go!", "抓紧我！我绝不松手！", ring(), every=11)),
    # The Clockwood: one act each in the middle, about the time that they are sure of.
    301: (0.35, act(95, "", "", under(), every=10), act(HALF, "Eleven past! Twelve past!", "过十一分！过十二分！", hunt(3, 11), every=9)),
    303: (0.35, act(95, "", "", star(2), every=10), act(HALF, "Twenty to! From every side!", "差二十分！四面都差！", star(3) + star(3, 18, 60), every=10)),
    305: (0.35, act(95, "", "", under(), every=10), act(HALF, "One more minute. Sit closer!", "再来一分钟。坐近点！", ring(), every=9)),
    309: (0.2, act(95, "", "", star(2), every=10), act(HALF, "Out of the hall! Run-up!", "让开门厅！我要助跑！", flood(), every=10)),
    311: (0.35, act(95, "", "", star(3), every=10), act(HALF, "Four turns! Why am I turning?", "拧了四圈！我为什么在转？", hand(6, 4), every=9)),
    315: (0.35, act(95, "", "", under(), every=10), act(HALF, "Stand where I stood, then.", "那你来站我的位置。", under() + ring(22), every=11)),
    317: (0.35, act(95, "", "", out(), every=10), act(HALF, "Too early! Too late!", "太早了！太晚了！", out() + ring(22), every=11)),
    110: (2.6, act(SECOND, "And now the good plates!", "现在上好盘子！", under()),
          act(THIRD, "Come to the table! All else must go!", "都到桌边来！别处统统清仓！", ring(), every=9, hurry=0.3)),
    210: (2, act(SECOND, "Hot pan! Keep moving!", "锅烫！别站着！", hunt(2), every=11),
          act(THIRD, "Flambé! Waiters, to me!", "火焰菜！服务员，过来！", star(5), every=10, brings=("Oyster Cadet", 2))),
    310: (1.5, act(SECOND, "One o'clock. Mind my hand!", "一点整，当心我的指针！", hand(8), every=10),
          act(THIRD, "Time! Everybody out!", "时间到！全都出去！", out(), brings=("Cuckoo", 3))),
    410: (2.27, act(SECOND, "Somebody left a door open.", "有人没关门。", star(4) + star(4, 19, 45), every=10),
          act(THIRD, "Out with you. No, in. No, out!", "出去。不，进来。不，出去！", out() + ring(20), every=10, hurry=0.3)),
    510: (1.8, act(SECOND, "Wind. At last, wind!", "风！总算来风了！", hand(6, 6), every=10),
          act(THIRD, "Drop everything!", "全都放下！", hunt(2, 14), every=8)),
    610: (4.1, act(SECOND, "Stand clear. Now stand near!", "离远点！现在靠近点！", out() + ring(28), every=9),
          act(THIRD, "WHERE are my socks?", "我的袜子呢？", under(), brings=("Snow Sock", 3))),
    710: (3.8, act(SECOND, "Footnotes. One for each of you.", "脚注，你们每人一条。", hunt(2, 14)),
          act(THIRD, "Plot twist!", "情节反转！", star(4) + star(4, 16, 45), hurry=0.4)),
    810: (2.7, act(SECOND, "Everybody to the front!", "全都到前面来！", ring()),
          act(THIRD, "Detention! Monitors!", "留堂！班长！", hunt(3), brings=("Bad Apple", 3))),
    910: (1.42, act(SECOND, "One, two, away!", "一，二，躲！", under() + out(14), every=10),
          act(THIRD, "Second voice, please!", "第二声部，请！", star(3) + star(3, 16, 60), brings=("Bellows Bat", 3))),
    1010: (1.0, act(SECOND, "A spotlight! No, on ME!", "聚光灯！不，照我！", hunt(2, 14), every=9),
           act(THIRD, "Tonight I am full!", "今晚我是满月！", out(), every=10)),
    1110: (2.4, act(SECOND, "Row by row, please.", "请一排一排来。", hand(8), every=7),
           act(THIRD, "Latecomers stand!", "迟到的站着看！", star(6) + under(19), brings=("Usher", 2))),
    1210: (2.6, act(SECOND, "... !", "……！", ring(), every=7),
           act(THIRD, "... !!", "……！！", ring() + out(22), every=10, hurry=0.4)),
    # The last of the ten. The Tenth Bell has a second and a third part of its own.
    119: (4.2, act(SECOND, "And now the good plates!", "现在上好盘子！", hunt(2), every=9),
          act(THIRD, "Come to the table! All else must go!", "都到桌边来！别处统统清仓！", ring(), every=11)),
    219: (3.8, act(SECOND, "Ranging complete. More or less!", "试射完毕，差不多吧！", under(), every=9),
          act(THIRD, "Full broadside!", "全舷齐射！", star(5), every=11)),
    319: (1.2, act(SECOND, "One o'clock. Mind my hand!", "一点整，当心我的指针！", hand(8), every=12),
          act(THIRD, "Time! Everybody out!", "时间到！全都出去！", out(), every=11)),
    419: (1, act(SECOND, "Everything shut. Everything.", "全都关上。全都。", star(4), every=11),
          act(THIRD, "Stay ... by the gate.", "待在……门边。", ring(), every=13)),
    519: (0.8, act(SECOND, "Wind. At last, wind!", "风！总算来风了！", hand(6, 6), every=12),
          act(THIRD, "Drop everything!", "全都放下！", hunt(2, 14), every=11)),
    619: (0.65, act(SECOND, "Snow day! No school!", "下雪天！不上学！", under(), every=10),
          act(THIRD, "Is it me, or is it warm?", "是我的错觉，还是变暖了？", out() + under(24), every=11)),
    719: (1, act(SECOND, "I did beg you not to shake me.", "我求过您别摇我。", under(), every=11),
          act(THIRD, "Stand back. I mean it!", "往后站。我是认真的！", out(), every=13)),
    819: (0.8, act(SECOND, "Everybody to the front!", "全都到前面来！", ring(), every=11),
          act(THIRD, "Sit down, all of you!", "全都坐下！", under(), every=11)),
    919: (1, act(SECOND, "Sparks! Mind the sparks!", "火星！当心火星！", under(), every=10),
          act(THIRD, "She's going to blow!", "要炸啦！", out() + ring(20), every=12)),
    1019: (1.1, act(SECOND, "Follow the hour.", "跟着时辰走。", hand(8), every=12),
           act(THIRD, "No shade anywhere.", "哪儿都没有阴凉。", star(5), every=11)),
    1119: (1.2, act(SECOND, "Row by row, please.", "请一排一排来。", hand(6, 7), every=13),
           act(THIRD, "Latecomers stand!", "迟到的站着看！", star(5), every=13)),
}

GUEST_FORCE = 0.65                                          # one has three minutes of it

# Large guests, by their first level and how many grades it has: something to get out of from the first minute on.
GUESTS = {
    20101: (4, act(100, "", "", under(), every=10), act(SECOND, "Mind the roots. They go for walks.", "当心树根，它们爱散步。", star(4), every=14),
            act(THIRD, "One more yawn ...", "再打一个哈欠……", out(), every=16)),
    20201: (4, act(100, "", "", under(), every=10), act(SECOND, "High tide. Come closer!", "涨潮了，靠近点！", ring(), every=15),
            act(THIRD, "Low tide. Off with you!", "退潮了，都下去！", out(), every=16)),
    20301: (4, act(100, "", "", star(3), every=10), act(SECOND, "Is there a draught?", "是不是有穿堂风？", hand(6, 6), every=16),
            act(THIRD, "Wrap up warm!", "多穿点！", ring(), every=16)),
    20401: (1, act(100, "", "", out(), every=11), act(SECOND, "Do come in. Wipe your feet.", "请进，擦擦脚。", ring(), every=15),
            act(THIRD, "I'm closing now!", "我要关门了！", out() + ring(20), every=17)),
    20402: (1, act(100, "", "", under(), every=10), act(SECOND, "Who took the blanket?", "谁抢了被子？", star(4), every=14),
            act(THIRD, "Pillow fight!", "枕头大战！", hunt(2), every=15)),
}


# On the breakwater every large one who comes with a wave does the same.
BREAKWATER = 40103
OUT_OF_THE_SEA = ((100, under(), 8), (SECOND, star(4), 13), (THIRD, ring(), 15))

# So does who waits at the end of a toll road. In a warehouse crates fall, which is enough. They last half a minute, in which they only tickle.
TOLL_ROAD, WAREHOUSE = 30201, 30301
TICKLES = {"plain": 0.15, "warned": 0.3}


# What each mark costs the player's hero at least, whoever it is and wherever it stands: in the first two chapters a careless hand ends a level with little, and
# loses where it says so. At 1110 it makes teams on auto equal that differ much in strength.
FELT, TAKES = 0.2, {101: 0.07, 103: 0.08, 105: 0.11, 107: 0.12, 109: 0.16, 117: 0.24, 119: 0.18, 201: 0.17, 203: 0.12, 205: 0.2, 209: 0.1, 211: 0.18, 215: 0.13, 217: 0.17, 219: 0.17, 1110: 0.5}


def told(row):
    """What there is of it: some acts begin without a word."""
    return {name: value for name, value in row.items() if value and value != text("", "")}


def rows():
    for level, force in ((BREAKWATER, {}), (TOLL_ROAD, TICKLES)):
        for n, (below, marks, every) in enumerate(OUT_OF_THE_SEA):
            yield {"id": level * 10 + n, "level": level, "below": below, "marks": marks, "every": every} | (force if n == 0 else {})
    yield {"id": WAREHOUSE * 10, "level": WAREHOUSE, "below": 100} | TICKLES
    for first, (grades, *acts) in GUESTS.items():
        for level in range(first, first + grades):
            for n, row in enumerate(acts):
                yield {"id": level * 10 + n, "level": level} | ({"plain": 1, "warned": GUEST_FORCE} if n == 0 else {}) | told(row)
    for level, (force, *acts) in ACTS.items():
        last = level % 100 == LAST
        yield {"id": level * 10, "level": level, "below": 100, "plain": PLAIN_LAST if last else PLAIN if level % 2 == 0 else PLAIN_FIRST if level < 300 else PLAIN_THIRD,
               "warned": round(force * (1 if level < 400 else HARDER if last else HALF_WAY_HARDER), 2)} | ({"takes": TAKES.get(level, FELT)} if level < 300 and level % 2 or level in TAKES else {})
        for n, row in enumerate(acts, 1):
            yield {"id": level * 10 + n, "level": level} | told(row)
