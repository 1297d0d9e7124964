"""Small tales for days on which the story waits: the server tells one part after another, each on a day of its own."""
from source import text

# What is to be done: from which account level at the earliest, the side task whose steps lead there, words in the tracker.
DOORS = {
    "talks": (1, 121, "Speak in Town Talk", "在世界频道发言"),
    "purchases": (1, 123, "Buy from a shop", "在商店买一样东西"),
    "supplies": (1, 116, "Run in the Payday Parade", "参加发饷大道"),
    "gates": (1, 120, "Go Beyond the Chart", "通过海图之外的关口"),
    "waves": (31, 119, "Hold the Breakwater", "坚守防波堤"),
    "guests": (33, 117, "Visit a large guest", "招待大块头客人"),
    "stage_fights": (1, 112, "Fight on the Stage", "在角斗台对战"),
    "rankings_seen": (1, 135, "Look at the rankings", "看看排行榜"),
}

# The daily tasks that lead through the same doors.
DAILY_WAY = {"purchases": 6, "supplies": 8, "gates": 19, "waves": 18, "guests": 20, "stage_fights": 11}

# Each tale's name, and its parts: where each leads, and what is told, by the hand that leads there, too.
TALES = """
# The Slow Letter|慢慢来的信
talks|A snail has a letter for the sea. Ask in Town Talk where the sea lives now.|蜗牛有封信要交给大海。去世界频道问问，大海现在住哪儿。
purchases|The snail has come as far as the shop, and is too shy to go in first. Buy something.|蜗牛走到了商店门口，不好意思先进去。去买样东西吧。
supplies|The Payday Parade has overtaken the snail. Twice. Ask the goose for a lift.|发饷大道的队伍超过了蜗牛，两次。去问问鹅能不能捎它一程。
gates|A snail is slow at gates, too. Pass one Beyond the Chart, and hold it open.|蜗牛过门也慢。去海图之外通过一道关口，替它扶着门。
waves|On the Breakwater a wave has offered to take the letter. Ask it for a receipt.|防波堤上有朵浪愿意捎信。让它开张收据。
guests|The sea wrote back: "Thank you. I'm late, too." Read it to a large guest.|大海回信了：“谢谢，我也迟到了。”去念给大块头客人听。
# The Soup Spoon|一把汤勺
purchases|Cook Marrow's best spoon is gone. Go shopping, and look closely at the spoons.|马罗厨娘最好的勺子不见了。去买点东西，顺便仔细看看那些勺子。
talks|All too small. Ask in Town Talk who else likes soup that much.|全都太小。去世界频道问问，还有谁这么爱喝汤。
waves|Somebody on the Breakwater is stirring the waves. With what? Go and see.|有人在防波堤上搅浪花。用什么搅的？去看看。
guests|An oar. But a large guest is asleep with something shiny in one hand. Tiptoe.|是支桨。不过有位大块头客人睡着了，手里攥着个亮东西。踮着脚去。
gates|A shoehorn. But drops of soup lead Beyond the Chart. Follow them while they're warm.|是个鞋拔子。可汤滴一路滴到了海图之外。趁热跟上。
supplies|The goose has it, and leads the Payday Parade with it. Marrow says she may keep it.|勺子在鹅那儿，它用来指挥发饷大道。马罗说，就送给它吧。
# The Dry Umbrella|没淋过雨的伞
waves|Piet has an umbrella that has never been wet. Take it to the Breakwater.|皮特那儿有把从没湿过的伞。带它去防波堤吧。
purchases|It was wonderful. Now it's sneezing. Buy something, and ask for a towel.|它高兴坏了，现在直打喷嚏。去买样东西，顺便要条毛巾。
supplies|It would like to march in the Payday Parade. It promises to stay closed.|它想参加发饷大道的游行，保证不撑开。
gates|It opened. Coins count as rain. Now it asks what falls Beyond the Chart.|它还是撑开了，说掉金币也算下雨。现在它想知道海图之外下什么。
guests|Nothing does. But a large guest is asleep in the sun, and the umbrella has an idea.|什么也不下。不过有位大块头客人睡在太阳底下，伞有了个主意。
talks|It's staying there, for the shade. Tell the town. Piet has something in his eye.|它留在那儿遮阴了。去告诉全镇吧，皮特眼睛里进了东西。
# One Voice Short|还差一个声音
talks|The harbour choir needs a very deep voice. Ask in Town Talk. Loudly.|海港合唱团缺一个很低的声音。去世界频道问问，大声点。
guests|Eleven high ones came. Large guests snore very low. Go and listen.|来了十一个高音。大块头客人打呼噜倒是很低，去听听。
gates|Deep enough, but asleep by the second verse. Something hums Beyond the Chart.|够低，可唱到第二段就睡着了。海图之外好像有什么在哼歌。
supplies|It was the wind, and had to go. The goose would like to try. Listen to her.|是风，它还有事先走了。鹅想试试，去听它唱。
purchases|She knows one word, and means it. Old Sixpence has a drum. Go and buy something.|它只会一个字，但唱得很真诚。老六便士有面鼓。去买点东西吧。
waves|First concert, on the Breakwater. The waves sing the deep part, and come in on time.|第一场音乐会，在防波堤。低音由浪来唱，连进拍都准。
# The Lent Ladder|借出去的梯子
purchases|Brother Rook is on the roof. His ladder is with Old Sixpence. Buy something, and ask.|鲁克修士在屋顶上，梯子在老六便士那儿。去买样东西，顺便问问。
supplies|Lent again. Somebody short wanted to see the Payday Parade. Look for somebody tall.|又借出去了。有个小个子想看发饷大道。去找个高个子。
waves|Lent again. Nurse Pennywell measures waves with it, up on the Breakwater.|又借出去了。彭妮护士在防波堤上用它量浪有多高。
guests|Lent again. Professor Nettlebed would like to look a large guest in the eye.|又借出去了。荨麻教授想跟大块头客人对视一下。
gates|Lent again, to somebody who is climbing over the edge of the map. Beyond the Chart, then.|又借出去了，借给一个要翻过地图边的人。那就去海图之外。
talks|Found! But Brother Rook took the stairs, on Tuesday. Ask who needs a ladder.|找到了！可鲁克修士星期二就走楼梯下来了。去问问谁要梯子。
# The Birthday Cake|不知道是谁的生日
talks|Marrow baked a birthday cake. The name is smudged. Ask in Town Talk whose it is.|马罗烤了个生日蛋糕，名字糊了。去世界频道问问是谁的。
supplies|Nobody remembers. Carry the cake through the Payday Parade, and look for blushing.|谁都不记得。端着蛋糕走一趟发饷大道，看看谁脸红。
waves|Only the tuba. Ask on the Breakwater. Hold the cake high: waves blow out candles.|只有吹长号的脸红了。去防波堤问问。蛋糕举高点，浪会吹蜡烛。
gates|Somebody Beyond the Chart turns a hundred today. Bring the cake, and a loud voice.|海图之外今天有人满一百岁。带上蛋糕，还有大嗓门。
guests|Yesterday, it turned out. A large guest has very large glasses. Ask to borrow them.|原来是昨天。有位大块头客人的眼镜也特别大，去借来看看名字。
purchases|It says: "For whoever carries this." Happy birthday. Buy yourself something.|上面写着：“送给端蛋糕的人。”生日快乐，去给自己买点什么吧。
# A Door without a House|没有房子的门
talks|Piet has a door, but no house to go with it. Ask in Town Talk who feels a draught.|皮特那儿有扇门，没有房子。去世界频道问问谁家漏风。
guests|Two families live in a large guest's slipper. Ask whether they would like a door.|有两家人住在大块头客人的拖鞋里。去问问他们要不要门。
purchases|They have a curtain, and are happy. Try the shop. Its own door has been squeaking.|他们有帘子，挺满意的。去商店试试，那儿的门一直吱呀响。
waves|That squeak is the doorbell. But the Breakwater lets everybody in. Take the door there.|那吱呀声就是门铃。不过防波堤谁都放进来，把门带去吧。
gates|Waves don't knock. Beyond the Chart there are gates without any door. Try one on.|浪不敲门。海图之外有些关口没装门，去试试尺寸。
supplies|Too lonely. Now it marches in the Payday Parade, and people walk through it for luck.|那儿太冷清。现在它参加发饷大道，大家从门里走过，讨个好运。
# The Mouse's Map|老鼠画的地图
supplies|A mouse is mapping the town, and has reached the Payday Parade. Somebody should go first.|有只老鼠在给全镇画地图，画到了发饷大道。得有人走在它前面。
purchases|It would like to draw the shop, from the cheese outwards. Buy something, slowly.|它想画商店，从奶酪往外画。去买样东西，慢慢买。
talks|It has three names for one street. Ask in Town Talk which is right.|同一条街它记了三个名字。去世界频道问问哪个对。
guests|All three. It has also drawn a large guest as a hill. Go and see whether the hill minds.|三个都对。它还把大块头客人画成了山。去看看山介不介意。
waves|The Breakwater won't keep still for its picture. Hold it.|防波堤不肯乖乖让它画。去按住。
gates|The map is done, as big as a biscuit. Take it Beyond the Chart. Now there's more chart.|地图画好了，饼干那么大。带去海图之外吧，海图又多了一块。
# The Missing Hour|少了的一小时
talks|The town clock is an hour short. Ask in Town Talk who has one too many.|镇上的钟少了一小时。去世界频道问问，谁多出来一小时。
stage_fights|Lady Quince had it: her last act ran long. Look for it on the stage.|在昆斯夫人那儿，怪不得最后一幕那么长。上台找找。
supplies|It marched off with the Payday Parade, which now arrives before it leaves. Catch up.|它跟着发饷大道走了，现在游行还没出发就到了。快追上。
waves|The waves have it, and stay for supper. Hold the Breakwater until they give it back.|浪拿着它，还留下来吃晚饭。守住防波堤，等它们还。
guests|A large guest is asleep in it. Wake him gently. For once there's no hurry.|有位大块头客人正睡在里面。轻轻叫醒他，难得一次不用赶。
purchases|He keeps it until breakfast. Old Sixpence sells quarters. Buy something, and add up.|他要留到早饭。老六便士那儿有一刻钟卖。去买点东西，凑一凑。
# The Lost Yawn|走丢的哈欠
guests|A large guest has lost his yawn, and can't sleep without it. Go and see how he is.|有位大块头客人的哈欠丢了，没它睡不着。去看看他。
supplies|Somebody in the Payday Parade has caught it. Look for an open mouth.|发饷大道里有人被传上了。找找谁张着嘴。
talks|It's in the brass band, and spreading. Warn the town. Keep it short.|铜管乐队全传上了，还在蔓延。去提醒全镇，长话短说。
stage_fights|Half of Lady Quince's audience has it. Go on stage, and be exciting.|昆斯夫人的观众一半都在打哈欠。上台去，精彩一点。
gates|It was seen Beyond the Chart, and has grown. Follow it with your mouth shut.|有人在海图之外见过它，长大了。闭着嘴跟上去。
waves|The tide has washed it up on the Breakwater. Fetch it in. Good night, everybody.|潮水把它冲上了防波堤。去捡回来。大家晚安。
# Only Left Feet|只有左脚
waves|Each morning there's one wet footprint on the Breakwater. A left one. Look into it.|每天早上防波堤上都有一个湿脚印，左脚的。去查查。
talks|Somebody hops, then. Ask in Town Talk who.|那就是有人单脚跳。去世界频道问问是谁。
rankings_seen|Eleven people do. Ivo ranks everything. Look at his wall, under H.|有十一个人。伊沃什么都排名，去墙上找“单脚跳”那一栏。
purchases|None hops that far. Old Sixpence knows every sole in town. Buy something, and ask.|他们都跳不了那么远。老六便士认得全镇的鞋底。去买点东西，问问他。
gates|It isn't from here. The toes point Beyond the Chart. Follow them: left, left, left.|不是本地的脚。脚趾指着海图之外。跟着走：左，左，左。
guests|A large guest, taking a step a day. His right foot is still at home. Say hello.|是位大块头客人，一天走一步，右脚还在家里。去打个招呼。
# The Polite Drum|有礼貌的鼓
purchases|Old Sixpence has a drum without a sound. Buy something, and listen to it.|老六便士有面不出声的鼓。去买点东西，顺便听听它。
supplies|The goose has borrowed it. Today the Payday Parade goes on tiptoe. Join in.|鹅把它借走了，今天发饷大道踮着脚走。一起去吧。
stage_fights|Lady Quince would like it for the sad parts. Try it on the stage.|昆斯夫人想在伤心的段落用它。上台试试。
rankings_seen|It's on Ivo's wall already: second in manners. Go and see who is first.|它已经上了伊沃的墙：礼貌第二名。去看看第一是谁。
waves|The umbrella stand. But every drum is loud once. Nobody minds on the Breakwater.|是伞架。不过是鼓总要响一回。去防波堤吧，那儿没人嫌吵。
talks|BOOM. That was all of it, and it says sorry. Tell the town that it feels better now.|咚！全在这一声里了，它说对不起。告诉全镇，它现在舒服多了。
# A Hole on Its Way|路过的洞
gates|There's a hole in the chart, and it moves. Look Beyond the Chart. Mind your feet.|海图上有个洞，还会挪地方。去海图之外看看，当心脚下。
purchases|It has come to town, and sits in the shop, in a cheese. Buy something next to it.|它进城了，待在商店的一块奶酪里。去买它旁边的东西。
talks|It's looking for its own place. Ask in Town Talk who has something missing.|它想找个自己的地方。去世界频道问问，谁缺了点什么。
guests|A large guest got a sock without a way in. Introduce them to each other.|有位大块头客人收到一只没有口的袜子。介绍他们认识一下。
stage_fights|Too warm in there. Lady Quince needs a trapdoor. Go on stage, and step carefully.|里面太热了。昆斯夫人正缺一个活板门。上台去，小心走。
supplies|It has found its place: in a ring of cake, at the Payday Parade. Go and wave to it.|它找到地方了：发饷大道上一个圈圈蛋糕的正中间。去朝它挥挥手。
"""
FIRST, SINCE = 151, 27         # the first days are full anyway


def parts():
    """Task without its last two digits, the tale's number, name, where it leads, what is told."""
    tales = [tale.strip().split("\n") for tale in TALES.split("#")[1:]]
    task = FIRST
    for tale, (name, *told) in enumerate(tales, 1):
        names = name.strip().split("|")
        for number, part in enumerate(told, 1):
            door, *words = part.split("|")
            yield task, tale, text(*(f"{name} {number}/{len(told)}" for name in names)), door, text(*words)
            task += 1


def steps():
    """For the guides: the steps of which task each part has, and what its first one says."""
    return {task: (DOORS[door][1], told["en"], told["zh"]) for task, _, _, door, told in parts()}


def side_rows(counts):
    """The first tales begin at once, the others when all doors are open."""
    level = SINCE
    for task, tale, name, door, told in parts():
        level = max(level, DOORS[door][0])
        yield {"taskid": task * 100 + 1, "task_type": 1, "task_name": name, "info": told, "require": text(DOORS[door][2] + " ", DOORS[door][3]),
               "server_level": level, "server_count": [counts[door], 1], "tale": tale, "daily_way": DAILY_WAY.get(door, 0)}
