#!/usr/bin/env python3
"""Fails if a name in the sources breaks their one style or is misspelt (docs/layout.md, "Names").

It reads declarations by their shape, one statement at a time, and needs no compiler. What it can't read it
lets pass.
"""
import re
import sys
from multiprocessing import Pool
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent

# Code that plays a library's part keeps that library's names.
LIBRARY = set("""
await_ready await_resume await_suspend await_transform begin clear data empty end final_suspend get
get_return_object hash initial_suspend is_transparent main promise_type push_back reset return_value return_void
size swap unhandled_exception value value_type what yield_value
""".split())

# Misspelt words, each with the right one after it.
WORDS = """
achhivment achievement  animatior animator  apperance appearance  apporiate appropriate  assitant assistant
auxiliry auxiliary  availble available  awareded awarded  begining beginning  binded bound  buton button
cahce cache  childs children  collec collect  collecibles collectibles  currecy currency  datas data
deadoowd deadwood  decisison decision  defliter defilter  desroy destroy  destroer destroyer
disactive deactivate  elepased elapsed  enabl enable  enviroment environment  equasion equation  exract extract
foce force  foreced forced  forground foreground  garanteed guaranteed  graphick graphic  heigth height
immediatly immediately  inital initial  insuffician insufficient  insufficiant insufficient
interactible interactable  interstital interstitial  lable label  lenght length  livetime lifetime
localy locally  loged logged  managment management  manget magnet  mirgin margin  momemntum momentum
movment movement  multiplyer multiplier  notifiaction notification  notifiication notification  occured occurred
overide override  overriden overridden  ownweship ownership  paks packs  playe play  popop popup
prefered preferred  quited quit  recieve receive  reconect reconnect  referal referral  refered referred
refrences references  remtach rematch  rummmy rummy  seend seen  seperate separate  sequense sequence  seted set
strache stretch  streacher stretcher  subtrack subtract  succes success  successfull successful  swtich switch
threashold threshold  timout timeout  toipcal topical  topcal topical  transfered transferred
treshold threshold  triger trigger  uninitialzed uninitialized  unlcoked unlocked  visabiliti visibility
visability visibility  visable visible  visibilty visibility  widht width  wilcard wildcard
""".split()
SPELLING = dict(zip(WORDS[::2], WORDS[1::2]))

UPPER = "LikeThis", re.compile(r"(?![A-Z]{5,}$)[A-Z][A-Za-z0-9]*")
LOWER = "likeThis", re.compile(r"[a-z][A-Za-z0-9]*")
OWN = "m_likeThis", re.compile(r"m_[a-z][A-Za-z0-9]*")
SHARED = "likeThis, or s_likeThis if it changes", re.compile(r"([ms]_)?[a-z][A-Za-z0-9]*")
OWN_EVENT = "LikeThis or m_likeThis", re.compile(r"[A-Z][A-Za-z0-9]*|m_[a-z][A-Za-z0-9]*")
EITHER = "LikeThis or likeThis", re.compile(r"[A-Za-z][A-Za-z0-9]*")  # for constants that are called like operations

# Comments, texts, characters and the preprocessor's lines.
NOISE = re.compile(
    r"""//[^\n]*|/\*.*?\*/|R"(\w*)\(.*?\)\1"|"(?:[^"\\\n]|\\.)*"|(?<![0-9A-Fa-f])'(?:[^'\\\n]|\\.)+'"""
    r"""|^[ \t]*\#(?:[^\n]*\\\n)*[^\n]*""",
    re.DOTALL | re.MULTILINE,
)
MARKS = re.compile(r"[(){};]")
BRACES = re.compile(r"[{}]")
AFTER_A_VALUE = re.compile(r"\s*[,;{]")  # while a function ends with its braces
# Access, attributes and macros such as COMPONENT(Button) stand before a declaration.
LEADING = re.compile(
    r"\s*(?:(public|protected|private)\s*:(?!:)|[A-Z][A-Z0-9_]{3,}\([^()]*\)(?=\s)|\[\[[^]]*\]\])"
)
SCOPE = re.compile(
    r"(?:template\s*|requires\b.*)*\b(namespace|class|struct|union|enum|extern)\b(?:\s+(?:class|struct))?([^(=]*)$",
    re.DOTALL,
)
ALIAS = re.compile(r"\s*(?:template.*>\s*)?(?:using\s+(\w+)\s*=|concept\s+(\w+))", re.DOTALL)
# Statements without a name of their own to check: those that begin with a keyword, macros and function pointers.
OTHERS = re.compile(
    r"(?:template\s*)*(?:using|friend|static_assert|extern|class|struct|union|enum|typedef|return)\b"
    r"|[A-Z][A-Z0-9_]{3,}\(|.*\boperator\b|.*\(\s*(?:\w+::)*\*\s*\w+\s*\)\s*\(",
    re.DOTALL,
)
FUNCTION = re.compile(r"(?!(?:requires|decltype|alignas)\b)(?<![\w~])(~?\w+)\s*\(")
EVENT = re.compile(r"[^=({]*\b(?:\w*Event\s*<|ModelEvent\b)")
CALLABLE = re.compile(r"function\s*<|=\s*\[|\bauto \w+ = [\w:]+$")
CONSTRUCTED = re.compile(r"(?:(?:static|inline) )*(?:const|constexpr) [^&*(]*\(")  # const Colour gold(255, 215, 0);
PARAMETER = re.compile(r"(?:const\s+)?[\w:]+(?:\s+const\b)?(?:\s*[&*.]+\s*|\s+)(\w+)\s*(?:\[\w*\])?$")
LAMBDA = re.compile(r"\]\s*\(([^()]*)\)")
LOCAL = re.compile(
    r"^\s+(?:(?:const|static|constexpr) )*"
    r"(?!(?:return|co_return|co_yield|co_await|using|new|delete|throw|goto|case|else|namespace"
    r"|class|struct|union|enum|typename|template|friend|public|private|protected|not|extern)\b)"
    r"[A-Za-z_][\w:]*(?:<[^;(){}]*>)?[&*]* (\w+)(?: =|;|\{|\[)",
    re.MULTILINE,
)


def without(pattern, text, value=""):
    """Removes what the pattern finds, from the inside out."""
    while (shorter := re.sub(pattern, value, text)) != text:
        text = shorter
    return text


class Reader:
    """Reads one file and collects the faults of its names."""

    spelled = {}  # the misspelt words of each name that any file has

    def __init__(self, path, text):
        self.path = path
        self.text = NOISE.sub(lambda found: " " + "\n" * found[0].count("\n"), text)
        self.faults = []

    def report(self, place, message):
        self.faults.append(f"{self.path}:{self.text.count(chr(10), 0, place) + 1}: {message}")

    def check(self, place, what, name, style):
        example, pattern = style
        is_of_library = name.startswith("__") or (name in LIBRARY and what in ("operation", "type"))
        if not pattern.fullmatch(name) and not is_of_library:
            self.report(place, f'the {what} "{name}" must be written {example}')

    def check_spelling(self):
        for name in set(re.findall(r"\w+", self.text)):
            if name not in self.spelled:
                words = re.findall(r"[A-Z]?[a-z]+|[A-Z]+(?![a-z])", name)
                self.spelled[name] = [(word, SPELLING[word.lower()]) for word in words if word.lower() in SPELLING]
            for word, right in self.spelled[name]:
                place = re.search(rf"\b{name}\b", self.text).start()
                self.report(place, f'"{word}" in "{name}" is spelled "{right}"')

    def check_style(self):
        """Goes from statement to statement, and into the scopes that declare something."""
        scopes = [("namespace", "", "public")]
        start = position = depth = 0
        while found := MARKS.search(self.text, position):
            position = found.end()
            mark = found[0]
            if mark in "()":
                depth += 1 if mark == "(" else -1
                continue
            if depth:
                continue
            if mark == "}":
                if len(scopes) > 1:
                    scopes.pop()
                start = position
                continue
            while leading := LEADING.match(self.text, start):
                start = leading.end()
                if leading[1]:
                    scopes[-1] = (*scopes[-1][:2], leading[1])
            head = self.text[start : found.start()]
            if mark == ";":
                self.declaration(start, head, scopes[-1], False)
                start = position
            elif scope := SCOPE.match(without(r"<[^<>]*>", head).strip()):
                kind, name = scope[1], self.type_name(position, scope[1], scope[2])
                if kind == "enum":
                    end = self.end_of_braces(position)
                    self.enumerators(position, self.text[position : end - 1])
                    position = end
                else:
                    scopes.append((kind, name, "private" if kind == "class" else "public"))
                    start = position
            else:
                end = self.end_of_braces(position)
                self.body(position, self.text[position:end])
                position = end
                if not AFTER_A_VALUE.match(self.text, end):
                    self.declaration(start, head, scopes[-1], True)
                    start = position

    def end_of_braces(self, position):
        depth = 1
        for brace in BRACES.finditer(self.text, position):
            depth += 1 if brace[0] == "{" else -1
            if not depth:
                return brace.end()
        return len(self.text)

    def type_name(self, place, kind, rest):
        """Checks the name of a type, and returns it."""
        words = re.findall(r"[\w:]+", rest)
        name = words[0].strip(":").split("::")[-1] if words else ""
        if name and kind not in ("namespace", "extern"):
            self.check(place, "type", name, UPPER)
        return name

    def enumerators(self, place, text):
        for found in re.finditer(r"(?:^|,)\s*(\w+)", without(r"\([^()]*\)", text)):
            self.check(place + re.search(rf"\b{found[1]}\b", text).start(), "enumerator", found[1], UPPER)

    def body(self, place, text):
        for found in LOCAL.finditer(text):
            self.check(place + found.start(1), "local variable", found[1], LOWER)
        for found in LAMBDA.finditer(text):
            self.parameters(place + found.start(1), found[1])

    def parameters(self, place, text):
        for parameter in text.split(","):
            if found := PARAMETER.match(parameter.split("=")[0].strip()):
                self.check(place, "parameter", found[1], LOWER)

    def declaration(self, place, text, scope, has_body):
        """Reads an alias, a function, or the fields or constants of one statement."""
        kind, type_name, access = scope
        place += len(text) - len(text.lstrip())
        if found := ALIAS.match(text):
            return self.check(place, "type", found[1] or found[2], UPPER)
        is_event, is_callable = EVENT.match(text), CALLABLE.search(text)
        text = without(r"\{[^{}]*\}", text.replace("->", " "), "=")  # an initial value
        text = without(r"<[^<>]*>", text).strip()
        if not text or OTHERS.match(text):
            return
        head = text.partition("=")[0]
        is_constructed = kind == "namespace" and not has_body and CONSTRUCTED.match(text)
        if (function := FUNCTION.search(head)) and not is_constructed:
            name = function[1]
            if name[0] != "~" and name != type_name and not head[: function.start()].endswith("::"):
                self.check(place, "operation", name, UPPER)
            return self.parameters(place, self.first_parentheses(text[function.end() :]))
        if "::" in (head.split() or [""])[-1]:
            return  # It defines a static member.

        is_static = re.search(r"\b(static|constexpr)\b", head)
        if is_event:
            what, style = "event", EITHER if kind == "namespace" else UPPER if access == "public" else OWN_EVENT
        elif is_callable and (is_static or kind == "namespace"):
            what, style = "constant", EITHER
        elif kind == "namespace" or access == "public":
            what, style = "constant" if is_static or kind == "namespace" else "public field", LOWER
        else:
            what, style = f"{access} field", SHARED if is_static else OWN
        for declarator in without(r"\([^()]*\)", text).split(","):
            name = re.sub(r"\[[^]]*\]|:\s*\d+\s*$", "", declarator.split("=")[0]).split()
            if name:
                self.check(place, what, name[-1].lstrip("&*"), style)

    @staticmethod
    def first_parentheses(text):
        """Returns the text up to the parenthesis that closes it, without inner ones."""
        depth = 1
        for place, letter in enumerate(text):
            depth += (letter == "(") - (letter == ")")
            if not depth:
                return without(r"\([^()]*\)", text[:place])
        return ""


def faults_of(file):
    reader = Reader(file.relative_to(ROOT).as_posix(), file.read_text())
    reader.check_spelling()
    reader.check_style()
    return reader.faults


def main():
    files = [
        file
        for folder in ("src", "server", "tests", "bench", "tools")
        for file in sorted((ROOT / folder).rglob("*"))
        if file.suffix in (".h", ".cpp")
    ]
    with Pool() as pool:
        faults = sum(pool.map(faults_of, files, chunksize=32), [])
    return "\n".join(faults) or None


if __name__ == "__main__":
    sys.exit(main())
