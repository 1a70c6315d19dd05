#!/usr/bin/env python3
"""Fails if a text that players read is misspelt or breaks a rule of docs/voice.md that a machine can check.

It reads the views, the server's content and data, and the messages in the game's code. Words that no dictionary
has, such as names of this game, belong into tools/words.txt.
"""
import html
import json
import pathlib
import re
import sys

DICTIONARY = pathlib.Path("/usr/share/dict/british-english")
OWN_WORDS = pathlib.Path("tools/words.txt")

TEXT_ATTRIBUTES = r"\b(text|placeholder|caption|title|header\w*|occasion|titleOfLast|textOfCrowns)"

# Words that only messages for the log and for servers contain.
LOG_WORDS = (r"Tollgrove|\b(IMS|HTTP|ID|config|external|invitable|Placeholder|Channel|Local|Canvas|Entrance|"
             r"Animation|Parameters|compared|To Hunt|To Best|free chat|Experience Points)\b|[{;]\n")

# What docs/voice.md rules out, and what to write. Factors and units are written by foundation/Wording.h.
RULES = [
    (r"\b([Tt]ap|TAP|[Pp]ress|[Tt]ouch)\b", "click or hold"),
    (r"\b([Bb]et|[Bb]ets|[Ss]take|[Ss]takes)\b", "buy-in"),
    (r"\b([Rr]ival|[Rr]ivals)\b", "opponent"),
    (r"\b([Rr]eward|[Rr]ewards|[Aa]ward|[Aa]wards)\b", "prize or gift"),
    (r"\b([Pp]icker|[Pp]ickers)\b", "hammer"),
    (r"\b[Aa]vatars?\b", "portrait"),
    (r"\b[Ff]ace cards?\b", "court card"),
    (r"\b([Cc]laim|[Cc]laimed)\b", "collect"),
    (r"\b[Cc]ontract\b", "open, opening"),
    (r"\b([Ll]og in|[Ll]ogin)\b", "sign in"),
    (r"\b(LVL|[Ll]vl)\b", "level"),
    (r"\d+ ?(Pt|PT|pt|pts|Rd)\b", "points or rounds, in full"),
    (r"(\d|\})[xX]\b|\b[xX] ?(\d|\{)", "×2"),
    (r"(?i)\b(whoops|oops|sorry|unfortunately|stay tuned|error|failed|invalid|illegal)\b",
     "what happened, and what to do"),
    (r"!.*!|\?!", "at most one exclamation mark"),
    (r"\.\.\.", "…"),
    (r"(?<![A-Z])[A-Z]{2,}[A-Z' ]*[A-Z]{2,}\b|\b[A-Z]{4,}\b", "sentence case"),
    (r"[^\W\d] [.,:;!?]( |$)", "no space before it"),
]

# The words of names, which alone have a capital inside a text. docs/glossary.md lists the names.
NAMES = set("""
    Apple Facebook Google Play Games Marrowfell Rummy Wild Wilder Wildest Gin Only Knock Sort Hunt
    Winners Mission Ramble Errands Barn Supper Market Day Guest Tables Drover Pass Piggy Bank Gift Calendar
""".split())


def names_of_features():
    """Returns the words of the titles in the features' descriptions (cardGames/lobby/Feature.h)."""
    for path in pathlib.Path("src").rglob("*.cpp"):
        for title in re.findall(r'Describe\(\s*\{\.name = "\w+",\s*\.title = "([^"]*)"', path.read_text()):
            yield from re.findall(r"[A-Z][a-z]+", title)


def texts_of_xml(path):
    content = re.sub(r"<!--.*?-->", lambda comment: "\n" * comment[0].count("\n"), path.read_text(), flags=re.S)
    for match in re.finditer(TEXT_ATTRIBUTES + r'="([^"]*)"', content):
        text = html.unescape(match[2])
        # These attributes may also name a node, such as "Title/Text".
        if not re.fullmatch(r"[\w.\[\]]+(/[\w.\[\]]+)+|\.|MessageText", text):
            yield content.count("\n", 0, match.start()) + 1, text


def texts_of_json(path):
    def visit(value, key=""):
        if isinstance(value, dict):
            for name, each in value.items():
                yield from visit(each, name)
        elif isinstance(value, list):
            for each in value:
                yield from visit(each, key)
        elif isinstance(value, str) and key != "about" and re.search(r"[a-z]{2} [\w{]|\d [a-z]", value):
            yield value

    for text in visit(json.loads(path.read_text())):
        yield 1, text


def texts_of_code(path):
    """Returns the literals that read like a message, unless their statement writes to the log or to a server."""
    content = re.sub(r"^[ \t]*(//|#include).*$", "", path.read_text(), flags=re.M)
    number = 1
    for statement in re.findall(r'(?:"(?:[^"\\]|\\.)*"|[^;"])*;?', content):
        if not re.search(r"\b(\w*Log(?!in)\w*|Note|Track|Report\w*|\w*Format\w*Warn|\w*(?:Warn|Error|Debug)Format|throw|Guarded|Send\w*|"
                         r"OpenSupportPage|FetchImage|LoadImage|CheckStatus|problem|failure)\b", statement):
            for match in re.finditer(r'"((?:[^"\\]|\\.)*)"', statement):
                text = match[1].replace("\\n", "\n")
                if re.search(LOG_WORDS, text):
                    continue
                isLabel = "SetText(" in statement and re.search(r"[A-Z]{4}", text)
                if isLabel or re.match(r"[A-Z][\w']* [\w{]|\{\d[^}]*\} ?[a-zA-Z]", text) or "!" in text:
                    yield number + statement.count("\n", 0, match.start()), text
        number += statement.count("\n")


def without_tags(text):
    return re.sub(r"</?(b|s|size|color|font|material|cspace|sprite|a)\b[^>]*>", "", text)


def main():
    known = set(DICTIONARY.read_text().split()) | set(OWN_WORDS.read_text().split())
    known |= {word.lower() for word in known}
    names = NAMES | set(names_of_features())
    faults = []

    def check(path, texts):
        for number, text in texts:
            plain = without_tags(text)
            for word in re.findall(r"[^\W\d_]+(?:['’][^\W\d_]+)*", re.sub(r"\{[^}]*\}|https?:\S+", " ", plain)):
                base = re.sub(r"['’]s?$", "", word.replace("’", "'"))
                if not {word, word.lower(), base, base.lower()} & known:
                    faults.append(f"{path}:{number}: is \"{word}\" spelt right? ({text!r})")
            for word in re.findall(r"(?<=[a-z0-9,;'’] )[A-Z][a-z]+", plain):
                if word not in names and path.suffix != ".json":  # which names rooms, decks and cards
                    faults.append(f"{path}:{number}: \"{word}\" in {text!r}: write sentence case")
            for pattern, advice in RULES:
                if match := re.search(pattern, plain):
                    faults.append(f"{path}:{number}: \"{match[0].strip()}\" in {text!r}: write {advice}")

    for path in sorted(pathlib.Path("assets/views").rglob("*.xml")):
        if not re.match(r"assets/views/(qa|kit|slots)/", str(path)):
            check(path, texts_of_xml(path))
    for path in sorted(pathlib.Path("server/content").rglob("*.xml")):
        check(path, texts_of_xml(path))
    for folder in ["server/content", "server/data"]:
        for path in sorted(pathlib.Path(folder).rglob("*.json")):
            check(path, texts_of_json(path))
    for path in sorted(pathlib.Path("src").rglob("*.[ch]*")):
        if not re.match(r"src/(engine|app|qa|kits|dormant)/", str(path)):
            check(path, texts_of_code(path))
    if faults:
        sys.exit("\n".join(faults))


main()
