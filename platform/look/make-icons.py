#!/usr/bin/python3
"""Draws every icon and picture of the look and writes the Qt resource file.

One glyph is drawn once, on a 24 grid with 2 px strokes, in GLYPHS; the tables below it say which file
shows which glyph in which colour. Needs python3-pyqt5.qtsvg (the same SVG engine that shows the icons) and python3-pil.
"""
import os, sys
from pathlib import Path

os.environ.setdefault("QT_QPA_PLATFORM", "offscreen")
from PyQt5.QtCore import QByteArray, QRectF, Qt
from PyQt5.QtGui import QGuiApplication, QImage, QPainter
from PyQt5.QtSvg import QSvgRenderer
from tokens import COLOURS as C, SCREENS

TREE = Path(__file__).resolve().parent.parent / "resources"


# ---- the drawing alphabet: s strokes, f fills, o circle, d dot, k a stroke that clears what lies under it ----------
def s(path, width=2): return f'<path d="{path}" stroke="#c" stroke-width="{width}" fill="none"/>'
def f(path): return f'<path d="{path}" fill="#c" stroke="none"/>'
def sf(path, width=2): return f'<path d="{path}" fill="#c" stroke="#c" stroke-width="{width}"/>'
def o(x, y, r, width=2): return f'<circle cx="{x}" cy="{y}" r="{r}" stroke="#c" stroke-width="{width}" fill="none"/>'
def d(x, y, r): return f'<circle cx="{x}" cy="{y}" r="{r}" fill="#c" stroke="none"/>'
def k(path, width=2): return f'<path d="{path}" stroke="#k" stroke-width="{width}" fill="none"/>'


BUST = o(12, 8, 3.6) + s("M4.8 20.4c.5-4.1 3.3-6.1 7.2-6.1s6.7 2 7.2 6.1")
BIKE = o(5.6, 16.4, 3.6) + o(18.4, 16.4, 3.6)


def age(step):  # a head inside a dial of life: the longer the arc, the older
    from math import cos, radians, sin
    track = '<circle cx="12" cy="12" r="10" stroke="#c" stroke-opacity=".28" stroke-width="2" fill="none"/>'
    a = radians(step * 40 - 90)
    arc = o(12, 12, 10) if step == 9 else s(f"M12 2A10 10 0 {int(step * 40 > 180)} 1 {12 + 10 * cos(a):.2f} {12 + 10 * sin(a):.2f}")
    return track + arc + d(12, 9.4, 2.7) + f("M6.9 17.2c.3-2.7 2.2-4.1 5.1-4.1s4.8 1.4 5.1 4.1z")


GLYPHS = {
    # what is seen
    "face": s("M3 7.5V5a2 2 0 0 1 2-2h2.5M16.5 3H19a2 2 0 0 1 2 2v2.5M21 16.5V19a2 2 0 0 1-2 2h-2.5M7.5 21H5a2 2 0 0 1-2-2v-2.5")
            + d(9.2, 10.2, 1.3) + d(14.8, 10.2, 1.3) + s("M8.8 14.3c1.7 1.9 4.7 1.9 6.4 0"),
    "person": o(12, 5, 2.6) + s("M12 10.2c-3 0-4.8 1.7-4.8 4.2v2.4h2V22h5.6v-5.2h2v-2.4c0-2.5-1.8-4.2-4.8-4.2z"),
    "car": s("M5.2 11l1.5-4.3A2.5 2.5 0 0 1 9.1 5h5.8a2.5 2.5 0 0 1 2.4 1.7L18.8 11")
           + s("M5 11h14a2 2 0 0 1 2 2v4.5H3V13a2 2 0 0 1 2-2zM5.5 17.5V20M18.5 17.5V20") + d(7, 14.3, 1.1) + d(17, 14.3, 1.1),
    "bike": BIKE + s("M5.6 16.4L9 9.8h6.2l-3.2 6.6zM7.3 6.9h3M9 9.8L8.4 6.9M18.4 16.4L14.9 6.4h2.6"),
    "bust": BUST,
    "camera": s("M5 7h8.5a2 2 0 0 1 2 2v6a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2zM15.5 10.8L21 7.9v8.2l-5.5-2.9"),
    "cameraFull": sf("M5 7h8.5a2 2 0 0 1 2 2v6a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2zM18 10.5L21 8.5v7L18 13.5z"),
    "talk": s("M12 3a3 3 0 0 1 3 3v5.2a3 3 0 0 1-6 0V6a3 3 0 0 1 3-3zM5.8 11.2a6.2 6.2 0 0 0 12.4 0M12 17.5V21"),
    "group": s("M3 7a2 2 0 0 1 2-2h4.2l2.3 2.6H19a2 2 0 0 1 2 2V17a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2z"),
    # what is done
    "close": s("M6 6l12 12M18 6L6 18"),
    "minimize": s("M5.5 12h13"),
    "setup": s("M3.5 7.5h8M18 7.5h2.5M3.5 16.5H6M12.5 16.5h8") + o(14.7, 7.5, 2.5) + o(9.2, 16.5, 2.5),
    "search": o(10.5, 10.5, 6) + s("M15 15l5 5"),
    "refresh": s("M19.8 12a7.8 7.8 0 1 1-2.5-5.7L19.8 8.5M19.8 3.8v4.7h-4.7"),
    "play": sf("M8.5 5.8v12.4L18.5 12z"),
    "addFace": o(10, 8, 3.5) + s("M3.2 20.2c.4-4 3-5.9 6.8-5.9 1.2 0 2.3.2 3.2.6M18 13.8v7M14.5 17.3h7"),
    "left": s("M14.5 6l-6 6 6 6"), "right": s("M9.5 6l6 6-6 6"), "down": s("M6 9.5l6 6 6-6"), "up": s("M6 14.5l6-6 6 6"),
    "first": s("M17.5 6l-6 6 6 6M7 6v12"), "last": s("M6.5 6l6 6-6 6M17 6v12"),
    "check": s("M5.5 12.5l4.3 4.3 8.7-9.3", 2.5),
    "dash": s("M7 12h10", 2.5),
    "clock": o(12, 12, 9) + s("M12 7v5.3l3.5 2.2"),
    # what is told
    "unknown": s("M8.5 9.2a3.6 3.6 0 1 1 5.4 3.1c-1.3.8-1.9 1.5-1.9 2.9") + d(12, 18.7, 1.35),
    "error": o(12, 12, 9) + s("M12 7.3v5.7") + d(12, 16.5, 1.3),
    "report": s("M13.5 3H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2v-8.5M9 12h4M9 16h6"),
    "noPicture": s("M9 4.5h10a2 2 0 0 1 2 2v10M17 19.5H5a2 2 0 0 1-2-2v-11c0-.7.3-1.2.8-1.6M3.5 16.5l5-5 4 4M3 3l18 18"),
    "quiet": s("M3 14.5l2.8-8A2 2 0 0 1 7.7 5.2h8.6a2 2 0 0 1 1.9 1.3l2.8 8V17a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2zM3.2 14.3h4.6c.4 1.7 2 2.7 4.2 2.7s3.8-1 4.2-2.7h4.6"),
    "stranger": o(10, 8, 3.8) + s("M2.8 20.5c.4-4.2 3.2-6.3 7.2-6.3 1 0 2 .1 2.9.4M15.8 14.6a2.7 2.7 0 1 1 4.1 2.3c-1 .6-1.4 1-1.4 1.9") + d(18.5, 21.5, 1.2),
    "failed": o(10, 8, 3.8) + s("M2.8 20.5c.4-4.2 3.2-6.3 7.2-6.3 1 0 2 .1 2.9.4M15.8 15.8l5.2 5.2M21 15.8l-5.2 5.2"),
    # attributes of people
    "male": o(10, 14, 5.8) + s("M14.2 9.8L20 4M14.8 4H20v5.2"),
    "female": o(12, 8.5, 5.8) + s("M12 14.3v7.2M8.5 18.2h7"),
    "gender": o(9.5, 14.5, 4.8) + s("M13 11l5.5-5.5M14 5h5v5"),
    "glasses": o(6.7, 13.5, 3.9) + o(17.3, 13.5, 3.9) + s("M10.3 12.3c1-.9 2.4-.9 3.4 0M3 12l1.8-5M21 12l-1.8-5"),
    "sunglasses": sf("M2.8 10h7.6v2.8a3.8 3.8 0 0 1-7.6 0zM13.6 10h7.6v2.8a3.8 3.8 0 0 1-7.6 0z") + s("M10 10h4"),
    "mask": s("M6 8.5c2.3-.3 4-1 6-1.9 2 .9 3.7 1.6 6 1.9v5.2c0 3.2-2.8 5.3-6 5.3s-6-2.1-6-5.3zM6 10C3.8 9.6 2.6 10.6 2.6 12s1.3 2.9 3.6 3M18 10c2.2-.4 3.4.6 3.4 2s-1.3 2.9-3.6 3M9.3 11.8h5.4M9.3 14.8h5.4"),
    "maskPlain": s("M6 8.5c2.3-.3 4-1 6-1.9 2 .9 3.7 1.6 6 1.9v5.2c0 3.2-2.8 5.3-6 5.3s-6-2.1-6-5.3zM6 10C3.8 9.6 2.6 10.6 2.6 12s1.3 2.9 3.6 3M18 10c2.2-.4 3.4.6 3.4 2s-1.3 2.9-3.6 3"),
    "backpackPlain": s("M6.5 10.5a5.5 5.5 0 0 1 11 0V19a2 2 0 0 1-2 2h-7a2 2 0 0 1-2-2zM9.5 5V4.5A1.5 1.5 0 0 1 11 3h2a1.5 1.5 0 0 1 1.5 1.5V5M9.5 14.5h5"),
    "hat": sf("M6.3 14V11.5a5.7 5.7 0 0 1 11.4 0V14z") + s("M2.8 16.8c2.7 1.2 5.8 1.7 9.2 1.7s6.5-.5 9.2-1.7"),
    "helmet": sf("M4.5 15v-1.5a7.5 7.5 0 0 1 15 0V15z") + k("M9.5 7.5V12M14.5 7.5V12", 1.8) + s("M2.8 18.3h18.4"),
    "backpack": s("M6.5 10.5a5.5 5.5 0 0 1 11 0V19a2 2 0 0 1-2 2h-7a2 2 0 0 1-2-2zM9.5 5V4.5A1.5 1.5 0 0 1 11 3h2a1.5 1.5 0 0 1 1.5 1.5V5M6.5 12H4.8A1.3 1.3 0 0 0 3.5 13.3V18H6.5M17.5 12h1.7a1.3 1.3 0 0 1 1.3 1.3V18h-3") + sf("M9.8 14.5h4.4v2.5H9.8z"),
    "handbag": s("M5 10h14l1.3 9a1.5 1.5 0 0 1-1.5 1.7H5.2A1.5 1.5 0 0 1 3.7 19zM8.3 13V7.2a3.7 3.7 0 0 1 7.4 0V13"),
    "longSleeve": sf("M8.5 4.3L4.6 6 2.8 18.5l2.9.5L7.5 11v9.5h9V11l1.8 8 2.9-.5L19.4 6l-3.9-1.7c-.6 1.7-1.9 2.6-3.5 2.6S9.1 6 8.5 4.3z", 1.5),
    "shortSleeve": sf("M8.5 4.3L3.8 6.2 2 12l4 1.3 1.5-2.3v9.5h9V11l1.5 2.3 4-1.3-1.8-5.8-4.7-1.9c-.6 1.7-1.9 2.6-3.5 2.6S9.1 6 8.5 4.3z", 1.5),
    "trousers": sf("M7 3.5h10l1.3 17.2h-4.1L12 10.5 9.8 20.7H5.7z", 1.5),
    "shorts": sf("M6 5h12l2 11h-6.3L12 11.2 10.3 16H4z", 1.5),
    "skirt": sf("M8.3 4.5h7.4l4 14.5c-2.3 1-4.9 1.5-7.7 1.5S6.6 20 4.3 19z", 1.5),
    "longHair": sf("M4.8 20V11a7.2 7.2 0 0 1 14.4 0v9h-3.7V12.5c-2.7-.2-4.7-1.2-6-3-.3 1.2-.7 2-1 2.5V20z", 1.5) + s("M8.5 14c.4 2.5 1.7 4 3.5 4s3.1-1.5 3.5-4", 1.8),
    "shortHair": sf("M5.8 12.5V11a6.2 6.2 0 0 1 12.4 0v1.5l-1.5-.2c-.2-1.2-.6-2-1.2-2.6-2.1.8-4.3.8-6.3-.6-.9.8-1.6 1.8-1.9 3.2z", 1.5) + s("M6.8 13.5c.5 4.3 2.5 7 5.2 7s4.7-2.7 5.2-7"),
    "riding": o(5.3, 17.5, 3.3) + o(18.7, 17.5, 3.3) + d(14.3, 4.5, 2.3) + s("M11.8 17.5l.8-4.3-3.3-2.7 3.9-3 2.6 3h3.2"),
    "twoRiders": o(5.3, 17.5, 3.3) + o(18.7, 17.5, 3.3) + d(15.7, 5, 2.2) + d(7.5, 6.5, 2) + s("M12.8 17.5l.8-4-2.7-2.6 3.5-2.6 2.3 2.6h2.8M4.8 12.2c.3-1.4 1.3-2.2 2.7-2.2h2"),
    "twoWheel": BIKE + s("M5.6 16.4L9 9.8h6.2l-3.2 6.6zM7.3 6.9h3M9 9.8L8.4 6.9M18.4 16.4L14.9 6.4h2.6"),
    "threeWheel": o(5.2, 17.5, 2.9) + o(18.8, 17.5, 2.9) + s("M2.6 13.2V7.5h9.4v5.7zM8.2 17.5h7.6M12 13.2h3.7l-1.3-7h2.7M15.7 13.2l1.4 2.2"),
    # attributes of drivers
    "belt": BUST + s("M8.3 13.6l7.8 7.2", 2.6),
    "phone": s("M8 2.8h8a1.8 1.8 0 0 1 1.8 1.8v14.8A1.8 1.8 0 0 1 16 21.2H8a1.8 1.8 0 0 1-1.8-1.8V4.6A1.8 1.8 0 0 1 8 2.8z") + d(12, 17.7, 1.3) + s("M10 6.3h4", 1.8),
    "pendant": s("M4 4h16M12 4v6") + sf("M12 10.5l3.6 5a4.3 4.3 0 1 1-7.2 0z", 1.5),
    "visor": sf("M3 4.5h18v4.8c-5.8-1-12.2-1-18 0z", 1.8) + o(12, 17.5, 3.2) + s("M5.5 17.5h.8M17.7 17.5h.8M7.3 13l.6.6M16.7 13l-.6.6"),
}

SLASH = "M4.5 4.5l15 15"
NOT = k("M7 3.5L21.5 18", 2.6) + s(SLASH)  # "recognised: no"


def svg(body, colour, size=24, ground="surface", opacity=1.0, box=24):
    body = body.replace("#c", C.get(colour, colour)).replace("#k", C.get(ground, ground))
    fade = f' opacity="{opacity}"' if opacity < 1 else ""
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{size}" height="{size}" viewBox="0 0 {box} {box}">'
            f'<g stroke-linecap="round" stroke-linejoin="round"{fade}>{body}</g></svg>\n')


def write(path, text):
    target = TREE / path
    target.parent.mkdir(parents=True, exist_ok=True)
    target.write_text(text)


def png(path, width, height, *layers):
    """Layers are (svg text, x, y, width, height)."""
    image = QImage(width, height, QImage.Format_ARGB32_Premultiplied)
    image.fill(Qt.transparent)
    painter = QPainter(image)
    painter.setRenderHint(QPainter.Antialiasing)
    for text, x, y, w, h in layers:
        QSvgRenderer(QByteArray(text.encode())).render(painter, QRectF(x, y, w, h))
    painter.end()
    target = TREE / path
    target.parent.mkdir(parents=True, exist_ok=True)
    image.convertToFormat(QImage.Format_ARGB32).save(str(target), "PNG", 0)


def plate(width, height, radius, fill, edge=None, opacity=1.0, edge_width=1):
    inset = edge_width / 2 if edge else 0
    stroke = f' stroke="{C.get(edge, edge)}" stroke-width="{edge_width}"' if edge else ""
    fill = "none" if fill is None else C.get(fill, fill)
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">'
            f'<rect x="{inset}" y="{inset}" width="{width - 2 * inset}" height="{height - 2 * inset}" rx="{radius}" fill="{fill}"'
            f' fill-opacity="{opacity}"{stroke}/></svg>\n')


# ---- attributes: a known value is bright, a known "no" is crossed out, an unknown value is faint with a question mark
SEL, NOR = "QuorletPropSel/Images/Quorvex/PropertySelect/", "QuorletPropNor/Images/Quorvex/PropertyNormal/"
YES = {f"ageG_{name}_sel": age(i + 1) for i, name in enumerate(
    ["infant", "kid", "child", "teenager", "young", "prime", "middle", "middleAged", "old"])}
YES.update({name: GLYPHS[glyph] for name, glyph in {
    "male_sel": "male", "female_sel": "female", "darkGlass_sel": "sunglasses", "glasses_sel": "glasses", "mask_sel": "mask",
    "hat_sel": "hat", "hat_helmet": "helmet", "bag_sel": "backpack", "thing_sel": "handbag", "isbike_sel": "riding",
    "long_Sleeve_sel": "longSleeve", "short_Sleeve_sel": "shortSleeve", "long_trousers_sel": "trousers",
    "short_trousers_sel": "shorts", "skirt_sel": "skirt", "long_hair_sel": "longHair", "short_hair_sel": "shortHair",
    "bike_single_sel": "riding", "bike_multi_sel": "twoRiders", "isTwoWheel_sel": "twoWheel", "isThreeWheel_sel": "threeWheel",
    "safebelt_sel": "belt", "phone_sel": "phone", "hang_sel": "pendant", "sunshield_sel": "visor"}.items()})
NO = {"glasses_nor": "glasses", "mask_nor": "maskPlain", "hat_nor": "hat", "bag_nor": "backpackPlain", "thing_nor": "handbag",
      "isbike_nor": "riding", "safebelt_not": "belt", "phone_not": "phone", "hang_not": "pendant", "sunshield_nor": "visor"}
UNKNOWN = {"ageG_unknow": "bust", "female_unknow": "gender", "gender_unknow": "gender", "glasses_unknow": "glasses",
           "mask_unknow": "maskPlain", "hat_unknow": "hat", "bag_unknow": "backpackPlain", "thing_unknow": "handbag",
           "isbike_unknow": "riding", "tops_unknow": "shortSleeve", "bottoms_unknow": "trousers", "hair_unknow": "shortHair",
           "bike_unknow": "riding", "safebelt_unknow": "belt", "phone_unknow": "phone", "hang_unknow": "pendant",
           "sunshield_unknow": "visor"}
MARK = "M15.6 13.8a2.8 2.8 0 1 1 4.2 2.4c-1 .6-1.4 1.1-1.4 2.1"


def unknown(glyph):
    body = GLYPHS[glyph].replace("#k", C["raised"]).replace("#c", C["faint"])
    return (f'{body}<circle cx="18.2" cy="17.4" r="6.8" fill="{C["raised"]}" stroke="none"/>'
            + s(MARK) + d(18.4, 21.5, 1.3))


def attributes():
    for folder in (SEL, NOR):
        for name, body in YES.items():
            write(folder + name + ".svg", svg(body, "text", ground="control"))
        for name, glyph in NO.items():
            body = GLYPHS[glyph].replace("#k", C["control"]).replace("#c", C["textFaint"])
            write(folder + name + ".svg", svg(body + NOT, "text", ground="control"))
        for name, glyph in UNKNOWN.items():
            write(folder + name + ".svg", svg(unknown(glyph), "textSoft"))


LOOK = "Quorvex/Look/"  # pictures that only the style sheets name
ICONS = {  # file: glyph, colour[, size]
    "publicIcon/Images/public/PublicIcon/Camera": ("camera", "textSoft"),
    "publicIcon/Images/public/PublicIcon/CameraOffline": ("camera", "faint"),
    "publicIcon/Images/public/PublicIcon/CameraPlaying": ("cameraFull", "accent"),
    "publicIcon/Images/public/PublicIcon/Microphone": ("talk", "textSoft"),
    "Panelstore/Images/Public/VideoDevice/Refresh": ("refresh", "textSoft"),
    "Kest7310/Icon/Images/Public/Icon/Error": ("error", "stranger", 48),
    "others/Images/Quorvex/others/unknown": ("unknown", "textFaint"),
    **{LOOK + name: (name, "textSoft") for name in ("face", "person", "car", "camera", "setup", "minimize", "close", "left", "right", "up", "down")},
    **{LOOK + name + "_on": (name, "text") for name in ("setup", "minimize", "close", "left", "right")},
    **{LOOK + name + "_off": (name, "#4A4F58") for name in ("left", "right", "down")},
    LOOK + "quiet": ("quiet", "faint"),
    LOOK + "clock": ("clock", "textFaint", 11),
    LOOK + "clock_large": ("clock", "textFaint", 22),
}
BUTTON_STATES = {"nor": ("textSoft", "control"), "hov": ("text", "controlHover"), "pre": ("onAccent", "accent"), "dis": ("#4A4F58", "control")}


def icons():
    for path, (glyph, colour, *size) in ICONS.items():
        body = GLYPHS[glyph] + (s(SLASH) if path.endswith("CameraOffline") else "")
        write(path + ".svg", svg(body, colour, *size))
    for folder in ("publicIcon/Images/public/PublicIcon/", "public/btn/Public/"):
        for state, (colour, ground) in BUTTON_STATES.items():  # a small round button of its own
            disc = f'<circle cx="16" cy="16" r="16" fill="{C[ground]}"/><g transform="translate(5.5 5.2) scale(.875)">'
            write(folder + f"AddToFaceLib_{state}.svg", svg(disc + GLYPHS["addFace"] + "</g>", colour, 48, box=32))
    disc = f'<circle cx="12" cy="12" r="11" fill="{C["control"]}"/><g transform="translate(5.2 5.2) scale(.56)">'
    write("publicIcon/Images/public/PublicIcon/PlaywithBg.svg", svg(disc + GLYPHS["play"] + "</g>", "text"))
    disc = f'<circle cx="12" cy="12" r="12" fill="{C["canvas"]}" fill-opacity=".72"/><g transform="translate(5 5) scale(.58)">'
    write("Kest7310/Icon/Images/Public/Icon/PlayVideo.svg", svg(disc + GLYPHS["play"] + "</g>", "text", 48))
    for name in ("Camera", "Group"):  # carried by the mouse while dragging
        tile = f'<rect width="48" height="48" rx="8" fill="{C["control"]}"/><g transform="translate(12 12)">'
        write(f"public/btn/Public/{name}.svg", svg(tile + GLYPHS[name.lower()] + "</g>", "text", 48, box=48))


def switches():
    folder = "QuorletOperation/Images/Quorvex/operation/"
    def switch(track, knob, x, edge=""):
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20" viewBox="0 0 40 20">'
                f'<rect x="1" y="1" width="38" height="18" rx="9" fill="{C[track]}"{edge}/><circle cx="{x}" cy="10" r="6" fill="{C[knob]}"/></svg>\n')
    write(folder + "checked.svg", switch("accent", "onAccent", 30))
    write(folder + "unckecked.svg", switch("control", "textSoft", 10, f' stroke="{C["faint"]}" stroke-width="1.5"'))
    write(folder + "Attr_sel_nor.svg", svg(GLYPHS["check"], "accent"))
    write(folder + "Attr_unsel_nor.svg", svg(d(12, 12, 2), "faint"))
    for name, fill, edge, width in (("box", "surface", "#6A707B", 1.5), ("box_hover", "raised", "textSoft", 1.5),
                                    ("box_focus", "raised", "accent", 2.5), ("box_off", "surface", "line", 1.5)):
        write(LOOK + name + ".svg", plate(20, 20, 4, fill, edge, edge_width=width))
        write(LOOK + name.replace("box", "radio") + ".svg", plate(20, 20, 10 - width / 2, fill, edge, edge_width=width))
    tick = f'<g transform="translate(-2 -2)">{GLYPHS["check"]}</g>'
    for name, fill, ink in (("checked", "accent", "onAccent"), ("checked_hover", "accentHover", "onAccent"),
                            ("checked_focus", "accent", "onAccent"), ("checked_off", "control", "textFaint")):
        ring = f' stroke="{C["text"]}" stroke-width="2.5"' if "focus" in name else ""
        gap = 1.25 if ring else 0
        rect = f'<rect x="{gap}" y="{gap}" width="{20 - 2 * gap}" height="{20 - 2 * gap}" rx="4" fill="{C[fill]}"{ring}/>'
        write(LOOK + "box_" + name + ".svg", svg(rect + tick, ink, 20, box=20))
        write(LOOK + "radio_" + name + ".svg", svg(f'<circle cx="10" cy="10" r="{10 - gap}" fill="{C[fill]}"{ring}/>' + d(10, 10, 4), ink, 20, box=20))
    rect = f'<rect width="20" height="20" rx="4" fill="{C["accent"]}"/>'
    write(LOOK + "box_part.svg", svg(rect + s("M5.5 10h9", 2.5), "onAccent", 20, box=20))


def surfaces():
    """Grounds that the rules stretch."""
    write(LOOK + "quiet_ground.svg", plate(16, 16, 0, "canvas"))
    write(LOOK + "over_picture.svg", plate(250, 60, 6, "canvas", opacity=.8))
    write(LOOK + "dot.svg", plate(4, 4, 2, "textFaint"))
    write(LOOK + "kind_match.svg", plate(130, 68, 7, "match"))
    for name in ("face", "person", "car", "bike"):  # with room around, for buttons as high as the counters
        write(LOOK + f"count_{name}.svg", svg(f'<g transform="translate(9 9)">{GLYPHS[name]}</g>', "textSoft", 42, box=42))
    lens = f'<g stroke-linecap="round" stroke-linejoin="round" transform="translate(10 0) scale(.6667)">{GLYPHS["search"].replace("#c", C["textFaint"])}</g>'
    write(LOOK + "search.svg", f'<svg xmlns="http://www.w3.org/2000/svg" width="28" height="16" viewBox="0 0 28 16">{lens}</svg>\n')
    body = f'<g stroke-linecap="round" stroke-linejoin="round" transform="translate(148 78)">{GLYPHS["camera"].replace("#c", "#3A3F47")}</g>'
    write(LOOK + "idle.svg", f'<svg xmlns="http://www.w3.org/2000/svg" width="320" height="180" viewBox="0 0 320 180">{body}</svg>\n')


def kinds():
    """The second picture of a face card that has none says why, in the colour and with the shape of its kind."""
    for kind in ("stranger", "failed"):
        c = C[kind]
        body = (f'<rect width="118" height="164" rx="0" fill="{C["control"]}"/><rect width="118" height="164" fill="{c}" fill-opacity=".14"/>'
                f'<rect width="118" height="4" fill="{c}"/><g transform="translate(29 38) scale(2.5)">{GLYPHS[kind].replace("#c", c)}</g>')
        write(LOOK + f"kind_{kind}.svg", f'<svg xmlns="http://www.w3.org/2000/svg" width="236" height="328" viewBox="0 0 118 164">'
              f'<g stroke-linecap="round" stroke-linejoin="round">{body}</g></svg>\n')


def pictures():
    public = "publicIcon/Images/public/PublicIcon/"
    for name, glyph, colour in (("HomePage", "first", "textSoft"), ("HomePageDisabled", "first", "#4A4F58"),
                                ("LastPage", "last", "textSoft"), ("LastPageDisabled", "last", "#4A4F58")):
        png(public + name + ".png", 48, 48, (svg(GLYPHS[glyph], colour), 0, 0, 48, 48))
    png(public + "prop_sel.png", 176, 176, (plate(44, 44, 5, "control"), 0, 0, 176, 176))
    png(public + "prop_nor.png", 176, 176, (plate(44, 44, 5, "raised"), 0, 0, 176, 176))
    png("QuorletOperation/Images/Quorvex/operation/tree_bg.png", 16, 16, (plate(16, 16, 0, "surface"), 0, 0, 16, 16))
    for path in ("others/Images/Quorvex/others/NoData.png", "others/Images/Alarm/QuorletAlarmDlg/others/NoData.png"):
        png(path, 120, 120, (svg(GLYPHS["quiet"], "faint"), 24, 24, 72, 72))
    png("public/Icon/Public/Icon/empty_picture.png", 64, 64, (svg(GLYPHS["noPicture"], "textFaint"), 12, 12, 40, 40))
    png("Kest7310/Icon/Images/Public/Icon/NewReport.png", 40, 40, (svg(GLYPHS["report"] + f'<circle cx="18" cy="6" r="4" fill="{C["accent"]}"/>', "text"), 9, 4, 31, 31))
    png("Kest7310/Icon/Images/Public/Icon/DontAppear.png", 64, 64, (plate(64, 64, 32, "control"), 0, 0, 64, 64), (svg(GLYPHS["bust"] + NOT, "textSoft", ground="control"), 14, 14, 36, 36))
    ring = (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48"><g fill="none" stroke-linecap="round" stroke-width="4">'
            f'<path d="M32.8 38.2A16.5 16.5 0 1 1 38.2 32.8" stroke="{C["text"]}"/></g>'
            f'<circle cx="24" cy="24" r="5.5" fill="{C["accent"]}"/><path d="M33 33l6.5 6.5" stroke="{C["accent"]}" stroke-width="4" stroke-linecap="round"/></svg>')
    png("Images/Images/Vistadesk/quorbit_btn.png", 192, 192, (ring, 0, 0, 192, 192))


def loading():
    """A turning arc whose tail gets thinner instead of paler: GIF knows no half-transparent pixel. Drawn three times
    as large as it is shown, so that scaling smooths its edge."""
    from math import cos, pi, sin
    from PIL import Image
    side, frames = 162, []
    for n in range(30):
        outer, inner = [], []
        for i in range(61):
            t = i / 60
            a, half = 2 * pi * n / 30 + t * 1.55 * pi, 1.2 + 6.3 * t
            outer.append((81 + (66 + half) * cos(a), 81 + (66 + half) * sin(a)))
            inner.append((81 + (66 - half) * cos(a), 81 + (66 - half) * sin(a)))
        end = 2 * pi * n / 30 + 1.55 * pi
        path = "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in outer + inner[::-1]) + "z"
        text = (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {side} {side}"><path d="{path}" fill="#000"/>'
                f'<circle cx="{81 + 66 * cos(end):.1f}" cy="{81 + 66 * sin(end):.1f}" r="7.5" fill="#000"/></svg>')
        image = QImage(side, side, QImage.Format_ARGB32)
        image.fill(Qt.transparent)
        painter = QPainter(image)
        painter.setRenderHint(QPainter.Antialiasing)
        QSvgRenderer(QByteArray(text.encode())).render(painter)
        painter.end()
        data = image.constBits().asstring(side * side * 4)
        frame = Image.frombytes("P", (side, side), bytes(1 if data[i + 3] > 127 else 0 for i in range(0, len(data), 4)))
        rgb = bytes.fromhex(C["accent"][1:])
        frame.putpalette(rgb + rgb)  # index 0 is see-through
        frames.append(frame)
    for path in ("Kest7310/Dialog/Images/Public/Control/Dialog/Loading.gif", "KestGUIToolkit/Dialog/Images/Dialog/Loading.gif"):
        target = TREE / path
        target.parent.mkdir(parents=True, exist_ok=True)
        frames[0].save(target, save_all=True, append_images=frames[1:], duration=40, loop=0, transparency=0, disposal=2, optimize=False)


def resource_file():
    """Every file under its own path."""
    sheets = {f"Quorvex/Qss/QuorixDetectionAlarm/{name}.qss" for name in ("Quorvex", "ShowCard", *(f"Screen{s}" for s in SCREENS))}
    names = sorted({p.relative_to(TREE).as_posix() for p in TREE.rglob("*") if p.is_file() and p.suffix != ".qrc"} | sheets)
    lines = ['<!DOCTYPE RCC><RCC version="1.0">', '<qresource prefix="/">']
    for name in names:
        lines.append(f"    <file>{name}</file>")
        if name.endswith("ageG_infant_sel.svg"):  # asked for under both spellings
            lines.append(f'    <file alias="{name[:-4]} .svg">{name}</file>')
    (TREE / "quorvex-look.qrc").write_text("\n".join(lines + ["</qresource>", "</RCC>", ""]))
    return len(names)


if __name__ == "__main__":
    app = QGuiApplication(sys.argv)
    for old in TREE.rglob("*.*"):
        if old.suffix in (".svg", ".png", ".gif"):
            old.unlink()
    attributes(), icons(), switches(), surfaces(), kinds(), pictures(), loading()
    print(resource_file(), "files")
