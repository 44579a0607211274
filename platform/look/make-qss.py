#!/usr/bin/python3
"""Writes the style sheets from their templates and the tables of tokens.py: those that hold everywhere, and one more for
each screen class with the rules that a template begins with `QWidget[screen="4k"]`. Every rule costs time whenever a
widget is made.

In a template `@name` stands for a colour, a shape or a face. `@labels` is the place of the label table. What stands
between `@screens` and `@end` is written once for each screen class: there `@S` is the class ("1366" to "4k") and
`@type-small` a size of that class.
"""
import re
from pathlib import Path
from tokens import COLOURS, FONTS, LABELS, SCREENS, SHAPES, TYPE

HERE = Path(__file__).resolve().parent
TARGET = HERE.parent / "resources/Quorvex/Qss/QuorixDetectionAlarm"
VIDEO = HERE.parent / "resources/Kest7310/Qss/Qss/Video.C/VideoClient.qss"
VALUES = {**COLOURS, **FONTS, **{name: f"{value}px" for name, value in SHAPES.items()}}


def for_screen(text, screen, column):
    return re.sub(r"@type-(\w+)", lambda m: f"{TYPE[m[1]][column]}px", text.replace("@S", screen))


def for_screens(text):
    """Five times; and the sized rules once more for 3840 screens, which have the names of 2k and the sizes of 4k."""
    large = []
    for rule in text.splitlines():
        selectors, _, rest = rule.partition(" { ")
        if "@type-" in rest and "[screen=" not in rule:
            sizes = " ".join(part for part in re.findall(r"[\w-]+: [^;]+;", rest) if "@type-" in part)
            large.append(", ".join(f'QWidget[screen="4k"] {s}' for s in selectors.split(", ")) + " { " + sizes + " }\n")
    return "".join(for_screen(text, screen, i) for i, screen in enumerate(SCREENS)) + for_screen("".join(large), "2k", 4)


def labels():
    rules = []
    for scopes, bases, size, face, colour, more in LABELS:
        selectors = [f"{scope} QLabel#{base}".strip() for scope in scopes.split() or [""] for base in bases.split()]
        parts = [f"font-size: @type-{size};" if size else "", f"font-family: @{face};" if face else "",
                 f"color: @{colour};" if colour else "", more]
        rules.append(", ".join(selectors) + " { " + " ".join(filter(None, parts)) + " }\n")
    return "@screens\n" + "".join(rules) + "@end\n"


def sheet(name):
    text = (HERE / f"{name}.qss").read_text()
    text = re.sub(r"/\*.*?\*/\n?", "", text, flags=re.S)
    text = text.replace("@labels\n", labels())
    text = re.sub(r"@screens\n(.*?)@end\n", lambda m: for_screens(m[1]), text, flags=re.S)
    text = re.sub(r"@(\w+)", lambda m: VALUES[m[1]], text)  # an unknown token stops the script
    return re.sub(r"\n{2,}", "\n", text).lstrip()


def split(text):
    """What holds everywhere under "", and the rules of each screen class."""
    sheets = dict.fromkeys(("", *SCREENS), "")
    for selectors, declarations in re.findall(r"\s*([^{}]+?)\s*{([^{}]*)}", text):
        owners = {}
        for selector in re.split(r",\s*", selectors):
            only = re.match(r'QWidget\[screen="(\w+)"\] ', selector)
            owners.setdefault(only[1] if only else "", []).append(selector[only.end() if only else 0:])
        for owner, own in owners.items():
            sheets[owner] += ", ".join(own) + " {" + declarations + "}\n"
    return sheets


if __name__ == "__main__":
    TARGET.mkdir(parents=True, exist_ok=True)
    parts = {name: split(sheet(name)) for name in ("Quorvex", "ShowCard")}
    files = {name: part[""] for name, part in parts.items()}
    files |= {f"Screen{screen}": "".join(part[screen] for part in parts.values()) for screen in SCREENS}
    for name, text in files.items():
        (TARGET / f"{name}.qss").write_text(text)
        print(name, text.count("{"), "rules")
    VIDEO.parent.mkdir(parents=True, exist_ok=True)
    video = sheet("video")
    for selectors in re.findall(r"([^{}]+){", video):  # the code leaves out whole rules that are for other screens
        assert len({'[screen="' in selector for selector in selectors.split(",")}) == 1, selectors
    VIDEO.write_text(video)
