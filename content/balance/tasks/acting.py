"""What hands do along with words: one gesture for each sentence of the English line, "-" where its mark alone tells.

The clips are those of content/units/kit/moves-talk.txt. A line "* GESTURE ... = THING" below one of the play says it otherwise, and what somebody
holds meanwhile: a text in content/units/held. "* there": one sees what the line speaks of, and no hands.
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


def row(line, mark=""):
    """The cells of plot_lines that tell it."""
    gestures, _, thing = (part.strip() for part in mark.partition("="))
    for gesture in gestures.split():
        if gesture != "-" and gesture not in GESTURES:
            raise ValueError(f"nobody knows how to {gesture}: {line}")
    if not gestures and LETTER.match(line):
        gestures, thing = " ".join(["read"] * len(sentences(line))), "paper"
    gestures = gestures or read(line)
    return {name: cell for name, cell in (("acts", gestures if gestures.strip("- ") else ""), ("holds", thing)) if cell}
