"""What hands and face do along with words: GESTURE/MOOD for each sentence of the English line, "-" where its mark alone tells.

The gestures are clips of content/units/kit/moves-talk.txt, the moods those of Mien. A line "* GESTURE ... = THING" below one of the play says it otherwise,
and what somebody holds meanwhile: a text in content/units/held. "* ask/cross" has a face of its own, "* -/glad" only that. "* there": one sees what the
line speaks of, and no hands.
"""
import re

GESTURES = "shrug count point floor sky span give laugh blush sigh no hush thanks phew shout wave pat ask exclaim talk talk2 talk3 muse nod wonder startle ponder lean read there".split()

NUMBERS = "one|two|three|four|five|six|seven|eight|nine|ten|eleven|twelve|thirteen|twenty|thirty|forty|sixty|ninety|hundred|thousand"

# The first that fits a sentence, and that the line hasn't had yet.
SIGNS = [(name, re.compile(words, re.IGNORECASE)) for name, words in (
    ("shout", r"^(all aboard|class dismissed|dismissed|home, everybody|on my count|blue wins|out!|cider|sit up|ease off)"),
    ("wave", r"^(hello|good evening|come along|off we go|welcome)\b|\bsay hello\b"),
    ("laugh", r"\bha\b|\b(joke|funny|cheating|i like them|i like it)\b"),
    ("give", r"^(take (it|this|the|them|him|her|a)\b|here('s| is| are)\b|give\b|bring (it|them|him|her)\b|drink your|show this|tie this|have (a|some)\b)"),
    ("hush", r"\b(secret|whisper\w*|shh|hush|we don't mention|breathe a word|asleep|quietly|listen(ing)?\b(?! to)|tiptoe)"),
    ("thanks", r"\b(thank|thanks|well done|well sailed|very kind|kind boots|much obliged)\b"),
    ("phew", r"^phew|\b(tired|long week|long day|supper since|heavy for)\b"),
    ("sigh", r"\b(nobody (ever )?(answers|waves|came|missed|read it|picked them up|was ever|has ever)|never (had one|wrote again)|not for \w+ years|gone by then|only ever|took (both|all)|went out with the tide"
             r"|never (came|comes?|learnt|saw|heard)\b|(fell|gone) silent|forgot us|it was empty|all alone|lies dry|it went quiet|lost their|lost its|the tide is gone|they've all gone)\b"),
    ("blush", r"\b(sorry|i('m| am) afraid|forgot(ten)?|i thought|hadn't the heart|in my eye|never wrote|oh dear|poor (girl|dear)|the smoke|my fault|too late|only wanted)\b"),
    ("count", rf"\b({NUMBERS})\b.*\b({NUMBERS}|twice)\b|\b(count(ed|s)?|twice|numbers)\b|^(left|seven|three|six|forty-one)\b"),
    ("floor", r"\b(foot)?prints\b|\b(floor|down there|down here|under(neath)? (it|the)|at the bottom|puddle|dent|groove|dig|below)\b"),
    ("sky", r"\b(sky|tower|up there|roof|from above|stars?|rockets?|sail came|weather|rain(ing)?)\b"),
    ("span", r"\b(as big as|big|huge|large|heavy|a heap|whole|ten thousand|all of them|everybody|everyone)\b"),
    ("point", r"\b(over there|further on|gone (off|on|to)|went (out|off|on)|walked (on|into|past)|follow|there she is|that's the|start with|the way to|(to|towards|from) the (north|isle|beach|heath|sea|shore|snow)"
              r"|north|long beach|anchor isle|salt heath|clockwood|overcoat|the fens|orchard|kettle mountain|quiet city|the keep|ask (him|her|it|in|juno))\b"),
    ("no", r"^(no\b|never|don't|nobody (may|gets|but)|not )|\b(can't|won't|isn't|wasn't|couldn't|don't|didn't)\b"),
    ("shrug", r"\b(nobody|nothing|perhaps|who knows|never knew|somehow|whatever|i suppose|or it isn't|in principle)\b"),
    ("talk3", r"^(i('ll| can| could| promise)|we('ll| can)|it('s| is) mine|my )\b"),
)]

# Whoever begins with somebody else's words reads them out.
LETTER = re.compile(r'^(this one says: |one says: |[\w ,]{0,24}it says: )?"', re.IGNORECASE)

SENTENCE = re.compile(r"[^.!?…]*\w[^.!?…]*[.!?…]*")


def sentences(line):
    return SENTENCE.findall(line)


def read(line):
    """The gestures of an English line."""
    had = []
    for sentence in sentences(line):
        words = sentence.strip(" \"'”“.…")
        had.append(next((name for name, sign in SIGNS if name not in had and sign.search(words)), "-"))
    return " ".join(had)


# What a face shows, and the gestures that go with it: first what a sentence says, then what hands do, then how it ends.
MOODS = [(name, re.compile(words, re.IGNORECASE), gestures.split()) for name, words, gestures in (
    ("sad", r"\bfell silent|\bnever came back|\bgone by then", "sigh"),
    ("glad", r"\b(gladly|for joy|lovely|smiled|hello|party|fun|nice|golden|is awake|home!|of course)\b", "laugh wave shout"),
    ("warm", r"\b(thank|please|well done|dear|home by itself|there, there|good night|bless you|welcome)\b", "thanks pat give"),
    ("shy", r"\b(sorry|afraid|only wanted)\b", "blush phew"),
    ("amazed", r"^oh\b", "startle exclaim"),
    ("sly", r"\bbetween us\b", "hush"),
    ("cross", r"^no (entry|invitation)\b", ""),
    ("afraid", r"\b(help!|run!)", ""),
    ("curious", r"\?\W*$", "ask wonder lean ponder"),
    ("cross", r"^(no|not|don't|you didn't|nobody)\b.*!\W*$", ""),
    ("glad", r"!\W*$", ""),
)]


def mood(words, gesture):
    """What the face shows with these words."""
    return next((name for name, sign, _ in MOODS[:-3] if sign.search(words)), None) \
        or next((name for name, _, gestures in MOODS if gesture in gestures), None) \
        or next((name for name, sign, _ in MOODS if sign.search(words)), "calm")


def row(line, mark=""):
    """The cells of plot_lines that tell it."""
    acting, _, thing = (part.strip() for part in mark.partition("="))
    if not acting and LETTER.match(line):
        acting, thing = " ".join(["read"] * len(sentences(line))), "paper"
    acts, said, cells = (acting or read(line)).split(), sentences(line), []
    for number, act in enumerate(acts):
        gesture, _, face = act.partition("/")
        words = " ".join(sentence.strip(" \"'”“.…") for place, sentence in enumerate(said) if place * len(acts) // len(said) == number)
        face = face or mood(words, gesture)
        if gesture != "-" and gesture not in GESTURES or face != "calm" and all(face != name for name, _, _ in MOODS):
            raise ValueError(f"nobody knows how to {act}: {line}")
        cells.append(f"{gesture}/{face}")
    return {name: cell for name, cell in (("acts", " ".join(cells)), ("holds", thing)) if cell}
