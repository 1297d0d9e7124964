"""Who waits at the end of an ordinary level, from the fourth chapter on: they mark the ground from the first blow on, and from the middle of their health on do the one thing that is theirs."""
from curves import ORDINARY, story_force
from level.level_acts import HALF, act, told
from level.level_marks import UNDER, bridge, drops, flood, hand, hunt, lamps, louder, out, ring, slosh, softer, star, turns, under
from units.monsters import SHAPED_MARKS, SMALL_MARKS

FIRST_EVERY, OWN_EVERY = 10, 9      # seconds between two rows of marks
PLAIN, MARKED = 0.3, 0.48           # how hard their ordinary blows strike, and what they warn of: the same in every level, however strong those on the way are
TAKES, TAKES_AT_FIRST = 0.17, 0.12   # what each mark costs the player's hero at least; in the fourth chapter one still learns to read them

# Level: the ground that they mark first, what they say in the middle, and what they mark from then on; some call others.
GUESTS = {
    # The Sunken Keep
    401: (under(), "Now I HAVE to shake!", "现在我非抖不可了！", drops(2)),
    403: (under(), "A turn to the left. A turn to the right!", "往左拧一下。往右拧一下！", turns(3)),
    405: (out(), "Bridge going up! Bridge coming down!", "桥要升了！桥要落了！", bridge()),
    409: (star(3), "Once round the hall. Keep ahead of me.", "绕大厅走一圈。走在我前头。", hand(6, 5)),
    411: (under(), "Lamps out! No, lamps ON!", "熄灯！不，开灯！", lamps()),
    415: (star(3), "Same again, but louder!", "再来一遍，大声点！", louder()),
    417: (under(), "You tilted me! Hold on, little one!", "你把我弄歪了！抓紧，小家伙！", slosh(3)),
    # Grumble Cliffs
    501: (star(2), "I object! And I object to that, too!", "我反对！连这个也反对！", star(3) + star(3, 17, 60)),
    503: (under(), "Hello! ... llo! ... lo!", "你好！……好！……好！", hunt(3, 11)),
    505: (star(3), "Order! Approach the bench!", "肃静！请走近法官席！", ring()),
    507: (under(), "That was the way down. Now the way back!", "刚才是下坡。现在滚回来！", star(2) + star(2, 17, 90)),
    509: (star(2), "Gangway! Both ways!", "让路！两头都让！", flood() + star(3, 24)),
    511: (under(), "I say it last. And after that, too!", "最后一句归我。再后面那句也归我！", out() + under(24)),
    515: (out(), "One label for me, one for each of you!", "我一张标签，你们一人一张！", under() + star(4, 18)),
    517: (under(), "Look! I'm large! I'm a whole storm!", "看！我变大了！我是一整场暴风雨！", flood() + hunt(2, 12, 24)),
    # Overcoat
    601: (under(), "Out! No, in! You're letting the cold out!", "出去！不，进来！冷气都跑了！", out() + ring(22)),
    603: (star(3), "Left! Left! And left again!", "左！左！再往左！", hand(8, 4)),
    605: (under(), "Top note! Mind the roof!", "最高音！当心屋顶！", star(4) + star(4, 18, 45)),
    607: (under(), "You ran. It's in my book, twice!", "你跑了。我的本子上记了两遍！", flood() + under(24)),
    609: (under(), "Snow off the roofs! All of it!", "屋顶的雪，全下来！", hunt(3, 12)),
    611: (star(2), "Fetch! Whoever comes back first wins!", "去捡！谁先回来谁赢！", star(3), ("Sledge Dog", 2)),
    615: (out(), "Wait! There IS somebody in me!", "等等！我里面还真有人！", out(), ("Nested Doll", 3)),
    617: (under(), "Everybody out, please. One row at a time!", "请大家离场。一排一排走！", hand(6, 6)),
    # The Bottle Fens
    701: (under(), "A card for you. And one for your aunt!", "给你一张。给你姨妈也来一张！", hunt(2, 14) + out(30)),
    703: (out(), "P.P.S.! P.P.P.S.!", "又及！又又及！又又又及！", hunt(4, 11)),
    705: (star(3), "Boards up! Try the other ones!", "木板翘了！换几块站！", star(4) + star(4, 18, 45)),
    707: (under(), "You ran away from your check-up!", "体检还没做完，你就跑了！", ring()),
    709: (under(), "Everybody lie down. Somewhere else!", "大家都躺下。换个地方躺！", out() + under(24)),
    711: (star(2), "Next window, please! And the next!", "请到下一个窗口！再下一个！", hand(6, 5)),
    715: (under(), "One! One more! Still one!", "一条！又一条！还是一条！", under(), ("Jar of Eels", 2)),
    717: (under(), "Seven years. All of them today!", "七年的霉运，今天一次给完！", star(5) + under(19)),
    # The Locked Orchard
    801: (star(2), "Shut from this side. And from that one!", "这边关了。那边也关了！", out() + ring(22)),
    803: (under(), "Third time! Catch me!", "第三回了！接住我！", flood() + flood(24)),
    805: (star(3), "Right! I mean left! I mean right!", "右！我是说左！我是说右！", star(3) + star(3, 17, 60)),
    807: (under(), "Stand still and hold me. No? Then run!", "站着别动，扶住我。不扶？那就跑吧！", star(2) + star(2, 17, 90)),
    809: (under(), "I'm tipping! I'm tipping all the way round!", "我要倒了！我要倒上一圈！", hand(8, 4)),
    811: (under(), "I have all your names. One after another!", "你们的名字我都记下了。一个一个来！", hunt(3, 12)),
    815: (out(), "Does a swan have thorns? This one does!", "天鹅有刺吗？这只有！", ring() + under(22)),
    817: (under(), "Wrong pocket. Everybody, help me look!", "不是这个口袋。大家帮我找找！", star(4), ("Key Ghost", 3)),
    # Kettle Mountain
    901: (under(), "... and OUT!", "……呼——！", out() + ring(22)),
    903: (out(), "Why do you all stand so far away?", "你们怎么都站那么远？", ring()),
    905: (star(3), "This side is done. Turn over!", "这面好了，翻面！", star(4) + star(4, 18, 45)),
    907: (under(), "You left before pudding!", "甜点还没上，你们就走了！", flood() + under(24)),
    909: (under(), "Second helpings! Careful, it's hot!", "再来一份！小心烫！", hunt(3, 12)),
    911: (star(2), "One ... two ... you'd better run.", "一……二……你们还是跑吧。", under() + under(13) + out(26)),
    915: (under(), "Ninth pour! Off the floor!", "第九次浇铸！别站在地上！", flood() + star(4, 24)),
    917: (star(3), "I told you. She's coming to the boil!", "我说了吧。她要烧开了！", out() + hunt(2, 12, 24)),
    # Sunward Steps
    1001: (under(), "No sitting down! Nine hundred to go!", "不许坐！还有九百级！", hunt(3, 13)),
    1003: (star(2), "Eyes left! No, MY left!", "向左看！不，是我的左边！", star(3) + star(3, 17, 60)),
    1005: (under(), "Now you are MY shadow. Keep up!", "现在你是我的影子。跟上！", under() + ring(22)),
    1007: (under(), "You ran out without a hat!", "你没戴帽子就跑出去了！", ring()),
    1009: (under(), "Into the shade! All of you, under me!", "快进阴凉处！都到我底下来！", ring() + out(22)),
    1011: (star(3), "Fresh wax! Mind where you put your feet!", "刚打的蜡！看好脚下！", hand(6, 5)),
    1015: (under(), "Budge up. I need the whole bench!", "挪一挪。整张椅子我都要！", out() + under(24)),
    1017: (star(2), "And now all the way down again!", "现在，再从头走下去！", flood() + star(5, 24)),
    # The Quiet City
    1101: (under(), "I can still slam. Both ways!", "我还是会砰地关上。两边都会！", out() + ring(22)),
    1103: (under(), "This seat is taken. That one, too!", "这个座位有人。那个也有！", hunt(2, 14)),
    1105: (star(2), "Clap! Clap! CLAP!", "鼓掌！鼓掌！鼓掌！！", hunt(3, 11)),
    1107: (under(), "You left without your coat!", "你没拿外套就走了！", flood() + under(24)),
    1109: (under(), "Numbers one to six, this way round!", "一号到六号，往这边绕！", hand(6, 6)),
    1111: (star(3), "And now as a round! You come in second!", "现在轮唱！你第二个进！", star(3) + star(3, 16, 60) + under(34)),
    1115: (under(), "Here they are! You brought my gulls!", "它们来了！你把我的海鸥带来了！", hand(8, 4), ("Gull with a Grudge", 2)),
    1117: (star(2), "Curtain! Mind your heads!", "落幕！当心脑袋！", star(5) + star(5, 18, 36)),
    # The Tenth Bell
    1201: (under(), "The tide! I remember the tide!", "潮水！我想起潮水了！", ring() + out(22)),
    1203: (star(2), "Ding! Did you hear? I nearly fitted!", "叮！听见没？差一点就合适了！", star(4) + out(20)),
    1205: (under(), "Closer. Further. No, closer!", "近点。远点。不，近点！", ring() + out(22) + ring(46)),
    1207: (under(), "B! No, P! No ... DUCK!", "姓王！不，姓汪！不……快躲！", hunt(4, 11)),
    1209: (under(), "Nine pulls. Count them with me!", "拉九下。跟我一起数！", hand(9, 4)),
    1211: (star(3), "Say my name! Louder! All round!", "念我的名字！大声点！四面都念！", star(5) + under(19)),
    1215: (star(2), "Deeper! It only goes deeper!", "更深！只会越来越深！", star(2) + star(2, 16, 60) + star(2, 32, 120)),
    1217: (under(), "Buttoned up. It has to stay dry!", "扣好了。这件不能湿！", ring() + hunt(2, 13, 22)),
}

# How much longer than others of their kind they stand: 25 to 40 s before a middling hand with the heroes that a player has by then (docs/odds.md).
STANDS = {
    401: 3.8, 403: 10, 405: 3.9, 409: 7.3, 411: 10.2, 415: 9.8, 417: 6,
    501: 21.3, 503: 14.5, 505: 16.5, 507: 6.6, 509: 13.1, 511: 19, 515: 19, 517: 6.3,
    601: 14.2, 603: 13, 605: 16.4, 607: 6, 609: 11, 611: 11, 615: 20, 617: 9,
    701: 11.8, 703: 22, 705: 16, 707: 5.1, 709: 6, 711: 11.8, 715: 9, 717: 8.3,
    801: 13.7, 803: 9.6, 805: 14.9, 807: 6.6, 809: 6, 811: 6, 815: 10.1, 817: 11.8,
    901: 12.4, 903: 10.4, 905: 12.2, 907: 6.8, 909: 4.7, 911: 11, 915: 16, 917: 7.2,
    1001: 15, 1003: 20, 1005: 18, 1007: 7.2, 1009: 9.3, 1011: 12, 1015: 7.9, 1017: 9.3,
    1101: 13.5, 1103: 4.3, 1105: 10.3, 1107: 7.6, 1109: 6.1, 1111: 10.1, 1115: 14.5, 1117: 7.1,
    1201: 17.2, 1203: 14.2, 1205: 17.2, 1207: 14, 1209: 12, 1211: 18.2, 1215: 10.7, 1217: 5.5,
}

# What those on the way there bear of what their level's strength says: the longer a way, the sooner they fall, so that a level stays a minute to a minute and a half.
WAY = {
    401: 0.95, 403: 0.95, 405: 0.8, 409: 0.94, 411: 0.64, 415: 0.69, 417: 0.95,
    501: 0.95, 503: 0.64, 505: 0.62, 509: 0.74, 511: 0.5, 515: 0.55, 517: 0.95,
    601: 0.95, 603: 0.95, 605: 0.69, 609: 0.58, 611: 0.74, 615: 0.5, 617: 0.95,
    701: 0.95, 703: 0.5, 705: 0.64, 709: 0.95, 711: 0.7, 715: 0.88, 717: 0.88,
    801: 0.95, 803: 0.95, 805: 0.5, 809: 0.95, 811: 0.95, 815: 0.64, 817: 0.6,
    901: 0.95, 903: 0.95, 905: 0.73, 909: 0.95, 911: 0.74, 915: 0.43, 917: 0.95,
    1001: 0.95, 1003: 0.62, 1005: 0.51, 1009: 0.95, 1011: 0.62, 1015: 0.95, 1017: 0.82,
    1101: 0.95, 1103: 0.8, 1105: 0.76, 1109: 0.95, 1111: 0.82, 1115: 0.5, 1117: 0.95,
    1201: 0.95, 1203: 0.95, 1205: 0.65, 1207: 0.62, 1209: 0.79, 1211: 0.53, 1215: 0.95, 1217: 0.95,
}


def small(marks):
    """The same ground, and softer blows."""
    return [mark for at, blow, *rest in marks for mark in (softer([[at, blow, *rest]]) if blow >= SHAPED_MARKS else [[at, blow - UNDER + SMALL_MARKS, *rest]])]


def rows():
    for level, (first, en, zh, marks, *brings) in GUESTS.items():
        force = story_force(level // 100 * ORDINARY - ORDINARY + (level % 100 + 1) // 2)
        yield {"id": level * 10, "level": level, "plain": round(PLAIN / force, 2), "warned": round(MARKED / force, 2), "takes": TAKES if level > 500 else TAKES_AT_FIRST} | told(act(100, "", "", small(first), every=FIRST_EVERY))
        yield {"id": level * 10 + 1, "level": level} | told(act(HALF, en, zh, small(marks), every=OWN_EVERY, brings=brings[0] if brings else None))
