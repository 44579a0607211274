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

CORNERS = s("M3 7.5V5a2 2 0 0 1 2-2h2.5M16.5 3H19a2 2 0 0 1 2 2v2.5M21 16.5V19a2 2 0 0 1-2 2h-2.5M7.5 21H5a2 2 0 0 1-2-2v-2.5")
PHOTO = s("M8.3 7l1.5-2.5h4.4L15.7 7H19a2 2 0 0 1 2 2v8.5a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2z")
SPEAKER = sf("M3.5 9.8h2.8l4-3.6v11.6l-4-3.6H3.5z", 1.6)
MIC = s("M12 3a3 3 0 0 1 3 3v5.2a3 3 0 0 1-6 0V6a3 3 0 0 1 3-3zM5.8 11.2a6.2 6.2 0 0 0 12.4 0M12 17.5V21")
DOOR = s("M6.5 21V4.5A1.5 1.5 0 0 1 8 3h8a1.5 1.5 0 0 1 1.5 1.5V21M3.5 21h17") + d(14, 12.3, 1.3)
AJAR = s("M13.5 4.5h4V21M3.5 21H6M17.5 21h3") + sf("M6.5 4.6l6.5-1.4v18.6l-6.5-1z", 1.6)
KEPT = s("M18.2 13.4v-1.2a1.7 1.7 0 0 1 3.4 0v1.2", 1.5) + sf("M17.4 14.2h5v4h-5z", 1.6)  # a small lock: it stays so
DOME = s("M3.5 6.5h17M5.5 6.5v4a6.5 6.5 0 0 0 13 0v-4") + d(12, 11.3, 2.2)
THERMO = s("M9.5 13.8V5.5a2.5 2.5 0 0 1 5 0v8.3a4.3 4.3 0 1 1-5 0z") + d(12, 17.3, 1.9)
BELL = s("M6.2 16.3V11a5.8 5.8 0 0 1 11.6 0v5.3l1.7 1.7h-15zM10.3 21h3.4")
LAMP = s("M7 17v-4.2a5 5 0 0 1 10 0V17zM4.5 20.5h15")
TAG = s("M4 5.5A1.5 1.5 0 0 1 5.5 4H11l8.5 8.5-7 7L4 11z") + d(8.4, 8.4, 1.4)
PENCIL = "M4 20l1-4.6L15.2 5.2a1.5 1.5 0 0 1 2.1 0l1.5 1.5a1.5 1.5 0 0 1 0 2.1L8.6 19zM13 7.5l3.5 3.5"
OFF = s("M17 3.8l4.4 4.4M21.4 3.8L17 8.2")  # beside the thing that ends
MARQUEE = s("M3 6V4.5A1.5 1.5 0 0 1 4.5 3H6M10 3h4M18 3h1.5A1.5 1.5 0 0 1 21 4.5V6M21 10v4M21 18v1.5a1.5 1.5 0 0 1-1.5 1.5H18M14 21h-4M6 21H4.5A1.5 1.5 0 0 1 3 19.5V18M3 14v-4", 1.8)
SUN = o(12, 12, 6) + s("M12 1.8v1.4M12 20.8v1.4M1.8 12h1.4M20.8 12h1.4M4.8 4.8l1 1M18.2 18.2l1 1M19.2 4.8l-1 1M5.8 18.2l-1 1")
BULB = s("M9.2 17.5h5.6M10.3 21h3.4M9.2 17.5v-1.2c0-.8-.4-1.4-1-2a5.4 5.4 0 1 1 7.6 0c-.6.6-1 1.2-1 2v1.2")
SCREEN = s("M2.8 13a13.2 13.2 0 0 1 18.4 0l-3.6 4a8.2 8.2 0 0 0-11.2 0z")


def at(body, x, y, scale=1): return f'<g transform="translate({x} {y}) scale({scale})">{body}</g>'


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
    "group": s("M3 7a2 2 0 0 1 2-2h4.2l2.3 2.6H19a2 2 0 0 1 2 2V17a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2z"),
    # what is done
    "close": s("M6 6l12 12M18 6L6 18"),
    "minimize": s("M5.5 12h13"),
    "dashboard": s("M16.4 19.1A8.25 8.25 0 1 1 19.1 16.4M16.5 16.5l3.3 3.3") + d(12, 12, 2.75),
    "setup": s("M3.5 7.5h8M18 7.5h2.5M3.5 16.5H6M12.5 16.5h8") + o(14.7, 7.5, 2.5) + o(9.2, 16.5, 2.5),
    "search": o(10.5, 10.5, 6) + s("M15 15l5 5"),
    "refresh": s("M19.8 12a7.8 7.8 0 1 1-2.5-5.7L19.8 8.5M19.8 3.8v4.7h-4.7"),
    "play": sf("M8.5 5.8v12.4L18.5 12z"),
    "addFace": o(10, 8, 3.5) + s("M3.2 20.2c.4-4 3-5.9 6.8-5.9 1.2 0 2.3.2 3.2.6M18 13.8v7M14.5 17.3h7"),
    "left": s("M14.5 6l-6 6 6 6"), "right": s("M9.5 6l6 6-6 6"), "down": s("M6 9.5l6 6 6-6"), "up": s("M6 14.5l6-6 6 6"),
    "first": s("M17.5 6l-6 6 6 6M7 6v12"), "last": s("M6.5 6l6 6-6 6M17 6v12"),
    "check": s("M5.5 12.5l4.3 4.3 8.7-9.3", 2.5),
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
    # picture and record
    "photo": PHOTO + o(12, 13, 3.2),
    "photoMore": PHOTO + d(8, 13.2, 1.3) + d(12, 13.2, 1.3) + d(16, 13.2, 1.3),
    "record": o(12, 12, 8.7) + d(12, 12, 4.2),
    "recorder": s("M5 6.5h14a2 2 0 0 1 2 2v7a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-7a2 2 0 0 1 2-2z") + s("M6.8 12h5.4") + d(16.6, 12, 2),  # not to be taken for a button that records
    "recordStop": o(12, 12, 8.7) + sf("M9.7 9.7h4.6v4.6H9.7z", 1.6),
    "download": s("M12 3.5v11M7.3 10.3L12 15l4.7-4.7M4 20h16"),
    # playing
    "playBack": sf("M15.5 5.8v12.4L5.5 12z"),
    "pause": s("M8.3 6.3v11.4M15.7 6.3v11.4", 3.6),
    "stop": sf("M7.3 7.3h9.4v9.4H7.3z"),
    "slower": sf("M4 7v10l7.5-5z") + s("M15.5 12h6"),
    "faster": sf("M4 7v10l7.5-5z") + s("M15.5 12h6M18.5 9v6"),
    "frame": s("M6.3 6.3v11.4") + sf("M11 7v10l7.5-5z"),
    "frameBack": s("M17.7 6.3v11.4") + sf("M13 7v10L5.5 12z"),
    "replay": s("M4.2 12a7.8 7.8 0 1 0 2.5-5.7L4.2 8.5M4.2 3.8v4.7h4.7") + f("M10 8.5v7l5.4-3.5z"),
    "live": d(12, 12, 2.5) + s("M8.1 8.1a5.5 5.5 0 0 0 0 7.8M15.9 8.1a5.5 5.5 0 0 1 0 7.8M5 5a9.9 9.9 0 0 0 0 14M19 5a9.9 9.9 0 0 1 0 14"),
    "shrink": s("M20.5 11V6A1.5 1.5 0 0 0 19 4.5H5A1.5 1.5 0 0 0 3.5 6v12A1.5 1.5 0 0 0 5 19.5h5M8 9l4 3.7M12.3 9v4H8.2") + sf("M14.5 15h6v4.5h-6z", 1.6),
    "tag": TAG,
    "tagAdd": at(TAG, -1, -1, .86) + s("M18 15v6M15 18h6"),
    "pencil": s(PENCIL),
    "pencilAdd": at(s(PENCIL), -1, -1, .86) + s("M18 15v6M15 18h6"),
    # sound and talk
    "sound": SPEAKER + s("M14 9.2a4 4 0 0 1 0 5.6M17 6.2a8.2 8.2 0 0 1 0 11.6"),
    "mute": SPEAKER + s("M14.8 9.3l5.4 5.4M20.2 9.3l-5.4 5.4"),
    "talk": MIC,
    "talkStop": at(MIC, -3.5, 0) + OFF,
    # looking closer, steering
    "zoom": o(10.5, 10.5, 6.8) + s("M15.5 15.5l5 5M10.5 7.7v5.6M7.7 10.5h5.6"),
    "steer": s("M9.3 5.7L12 3l2.7 2.7M9.3 18.3L12 21l2.7-2.7M5.7 9.3L3 12l2.7 2.7M18.3 9.3L21 12l-2.7 2.7") + d(12, 12, 2.6),
    "track": CORNERS + d(12, 12, 3.4),
    "dome": DOME,
    "fisheye": o(12, 12, 9) + s("M4.2 8.2c4.7 2.9 10.9 2.9 15.6 0M4.2 15.8c4.7-2.9 10.9-2.9 15.6 0"),
    "panorama": s("M3 6c5.8 2.2 12.2 2.2 18 0v12c-5.8-2.2-12.2-2.2-18 0z"),
    "flat": s("M5 6h14a1.5 1.5 0 0 1 1.5 1.5v9A1.5 1.5 0 0 1 19 18H5a1.5 1.5 0 0 1-1.5-1.5v-9A1.5 1.5 0 0 1 5 6z"),
    "views": s("M4.5 4.5h15v15h-15zM12 4.5v15M4.5 12h15"),
    "fullScreen": s("M4 9V4h5M15 4h5v5M20 15v5h-5M9 20H4v-5"),
    # how many windows a page has
    "one": s("M3.5 5h17v14h-17z"),
    "four": s("M3.5 5h17v14h-17zM3.5 14h17M9.2 14v5M14.8 14v5", 1.8),
    "nine": s("M3.5 5h17v14h-17zM3.5 9.7h17M3.5 14.3h17M9.2 5v14M14.8 5v14", 1.6),
    "sixteen": s("M3.5 5h17v14h-17zM3.5 8.5h17M3.5 12h17M3.5 15.5h17M7.8 5v14M12 5v14M16.2 5v14", 1.3),
    "swap": s("M4 8.3h14.5M14.8 4.5l3.8 3.8-3.8 3.8M20 15.7H5.5M9.2 11.9l-3.8 3.8 3.8 3.8"),
    "layers": s("M12 3.5l8.5 4.4-8.5 4.4-8.5-4.4zM3.5 12.1l8.5 4.4 8.5-4.4M3.5 16.2l8.5 4.4 8.5-4.4"),
    "plus": s("M12 5.5v13M5.5 12h13"),
    "more": d(5, 12, 1.9) + d(12, 12, 1.9) + d(19, 12, 1.9),
    # what the camera knows
    "pulse": s("M2.8 12.5h4.4l2.6-7 4.4 13 2.6-6h4.4"),
    "thermo": THERMO,
    "thermoAdd": at(THERMO, -4, 0) + s("M17.5 4.5v7M14 8h7"),
    "flame": s("M12.3 2.8c.4 3.9 5.7 6.2 5.7 11.7a6 6 0 0 1-12 0c0-2.5 1.2-4.3 2.6-5.4.2 1.9 1 2.9 2.2 3.2-.4-3.4-.2-6.7 1.5-9.5z"),
    "shield": s("M4 6h16v12H4zM4.5 13.5L12 6M8 18L19.5 6.5M15.5 18l4.3-4.3"),
    "gas": s("M6.5 20c-2.6-3.5 2-5.5 0-9s1-5 .5-6.5M12.2 20c-2.6-3.5 2-5.5 0-9s1-5 .5-6.5M18 20c-2.6-3.5 2-5.5 0-9s1-5 .5-6.5"),
    "rules": s("M4.8 16.8L7.5 5.5l11.7 3.2-2.7 10z") + "".join(d(x, y, 2.2) for x, y in ((4.8, 16.8), (7.5, 5.5), (19.2, 8.7), (16.5, 18.7))),
    "motion": d(16, 12, 4.3) + s("M3 7.5h7M3 12h4.5M3 16.5h7"),
    "line": s("M12 3v3.5M12 17.5V21M3.5 12H20M15.7 7.7L20 12l-4.3 4.3"),
    "region": s("M4.5 17.5L6.5 5 19.5 7l-1.5 12z") + d(12, 12.3, 2.6),
    "eye": s("M2.8 12C5 8 8.2 6 12 6s7 2 9.2 6c-2.2 4-5.4 6-9.2 6s-7-2-9.2-6z") + d(12, 12, 2.8),
    "eyeShut": s("M3 9.5c2 3.6 5.2 5.4 9 5.4s7-1.8 9-5.4M6 13.3l-1.8 2.6M18 13.3l1.8 2.6M12 15v3.3"),
    # doors and outputs
    "door": DOOR, "doorOpen": AJAR,
    "doorKept": at(DOOR, -3, 0, .95) + KEPT, "doorOpenKept": at(AJAR, -3, 0, .95) + KEPT,
    "lock": s("M6.5 11h11a1.5 1.5 0 0 1 1.5 1.5V19a1.5 1.5 0 0 1-1.5 1.5h-11A1.5 1.5 0 0 1 5 19v-6.5A1.5 1.5 0 0 1 6.5 11zM8 11V7.5a4 4 0 0 1 8 0V11") + d(12, 15.7, 1.5),
    "lockOpen": s("M6.5 11h11a1.5 1.5 0 0 1 1.5 1.5V19a1.5 1.5 0 0 1-1.5 1.5h-11A1.5 1.5 0 0 1 5 19v-6.5A1.5 1.5 0 0 1 6.5 11zM8 11V6.8a4 4 0 0 1 7.6-1.8"),
    "link": s("M10 14.2a4.1 4.1 0 0 0 5.8.2l3-3A4.1 4.1 0 0 0 13 5.6l-1.3 1.3M14 9.8a4.1 4.1 0 0 0-5.8-.2l-3 3a4.1 4.1 0 0 0 5.8 5.8l1.3-1.3"),
    "alarmLamp": LAMP, "alarmLampOn": LAMP + s("M12 2.8v1.5M4.3 6l1.3 1.2M19.7 6l-1.3 1.2"),
    "relay": s("M2.8 15h4L16 7.8M17.5 15h3.7") + d(7.2, 15, 2) + d(17, 15, 2),
    "bellOff": at(BELL, -3.2, 0) + OFF,
    # lens and direction pad
    "panScan": s("M3 12h18M6.8 8L3 12l3.8 4M17.2 8l3.8 4-3.8 4"),
    "zoomOut": o(10.5, 10.5, 6.8) + s("M15.5 15.5l5 5M7.7 10.5h5.6"),
    "focusMore": CORNERS + s("M12 9v6M9 12h6"), "focusLess": CORNERS + s("M9 12h6"),
    "irisMore": SUN + s("M12 9.7v4.6M9.7 12h4.6", 1.8), "irisLess": SUN + s("M9.7 12h4.6", 1.8),
    # functions of the camera
    "position": s("M12 2.8l8 4.6v9.2l-8 4.6-8-4.6V7.4zM4.2 7.5L12 12l7.8-4.5M12 12v9"),
    "keyFocus": o(12, 12, 6) + d(12, 12, 1.8) + s("M12 2.5V6M12 18v3.5M2.5 12H6M18 12h3.5"),
    "lensReset": s("M19.8 12a7.8 7.8 0 1 1-2.5-5.7L19.8 8.5M19.8 3.8v4.7h-4.7") + d(12, 12, 2.4),
    "bulb": BULB, "bulbOn": BULB + s("M2.2 10.5h1M20.8 10.5h1M4.4 4.2l.8.7M19.6 4.2l-.8.7M12 1.6v.6"),
    "wiper": SCREEN + s("M12 21L8.2 13.2"), "wiperOn": SCREEN + s("M12 21l3.8-7.8"),
    "cameraMenu": s("M4.5 4h15A1.5 1.5 0 0 1 21 5.5v10a1.5 1.5 0 0 1-1.5 1.5h-15A1.5 1.5 0 0 1 3 15.5v-10A1.5 1.5 0 0 1 4.5 4zM7.5 8.5h9M7.5 12.5h5M8.5 20.5h7"),
    "patrol": s("M6 16.2l4-7.4M13.8 8.6l3.2 4.8") + o(5, 18, 2.2) + o(12, 6.5, 2.2) + o(18.5, 15.5, 2.2),
    "patrolNow": s("M4.8 13.4l3-5.6M12 6.6l2.6 1.6") + o(4.2, 15.5, 1.9) + o(9.3, 5.8, 1.9) + sf("M13.5 11.5v9l7.5-4.5z"),
    "park": s("M8.8 4.8L4.2 9.4l4.6 4.6M4.2 9.4h10.2a5 5 0 0 1 0 10H8.6"),
    "lensHeat": o(12, 12, 9.3) + s("M12 6.4v11.2M7.2 9.2l9.6 5.6M16.8 9.2l-9.6 5.6", 1.8),
    "domeHeat": s("M12 2.5v11.6M7 5.4l10 5.8M17 5.4L7 11.2", 1.8) + s("M3.2 19h17.6M6 16.2L3.2 19 6 21.8M18 16.2l2.8 2.8-2.8 2.8", 1.8),
    "faceSnap": s("M4.5 7.2h3L9 4.8h6l1.5 2.4h3A1.5 1.5 0 0 1 21 8.7v9.6a1.5 1.5 0 0 1-1.5 1.5h-15A1.5 1.5 0 0 1 3 18.3V8.7a1.5 1.5 0 0 1 1.5-1.5z")
                + d(9.6, 12, 1.2) + d(14.4, 12, 1.2) + s("M9.2 15.2c1.6 1.5 4 1.5 5.6 0", 1.8),
    "sameView": s("M4.5 4h9A1.5 1.5 0 0 1 15 5.5v6a1.5 1.5 0 0 1-1.5 1.5h-9A1.5 1.5 0 0 1 3 11.5v-6A1.5 1.5 0 0 1 4.5 4zM18.5 8.5h1A1.5 1.5 0 0 1 21 10v8a1.5 1.5 0 0 1-1.5 1.5h-9A1.5 1.5 0 0 1 9 18v-1.5"),
    "areaFocus": MARQUEE + o(12, 12, 3.6) + d(12, 12, 1.2),
    "areaLight": MARQUEE + o(12, 12, 4) + f("M12 8a4 4 0 0 1 0 8z"),
    "endless": s("M12 12c-1.7-2.6-3.3-4-5.4-4a4 4 0 1 0 0 8c2.1 0 3.7-1.4 5.4-4s3.3-4 5.4-4a4 4 0 1 1 0 8c-2.1 0-3.7-1.4-5.4-4z"),
    "ranging": s("M3.5 4v16M20.5 4v16M7.2 12h9.6M9.6 9.2L7 12l2.6 2.8M14.4 9.2L17 12l-2.6 2.8"),
    # positions, and what rows offer
    "preset": s("M12 21.2c4.3-4.4 6.6-7.9 6.6-11.2a6.6 6.6 0 1 0-13.2 0c0 3.3 2.3 6.8 6.6 11.2z") + d(12, 10, 2.3),
    "pattern": s("M3.2 17.5c1.2-6.4 3.4-9.6 5.6-9.6 4.2 0 1.8 8 6 8 2.3 0 4.2-2.6 6-7.6"),
    "store": s("M6 3.5h9.8L20 7.7V18a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V5.5a2 2 0 0 1 2-2zM8 20v-6h8v6M8.5 3.5V8H14"),
    "remove": s("M4 6.5h16M9.2 6.3V4.2h5.6v2.1M6.2 6.5l.9 12a1.6 1.6 0 0 0 1.6 1.5h6.6a1.6 1.6 0 0 0 1.6-1.5l.9-12M10.2 10.5v5.5M13.8 10.5v5.5", 1.9),
    # marks over a picture
    "bell": BELL,
    "target": CORNERS + d(12, 8, 2) + f("M7.8 17.2c0-3.6 1.6-5.6 4.2-5.6s4.2 2 4.2 5.6z"),
    "siren": s("M3.5 9.7h3.8L16 5.5v13l-8.7-4.2H3.5zM8.2 14.6l1.1 5h2.6l-.9-3.6M19.4 9.4a3.8 3.8 0 0 1 0 5.2"),
    "runner": d(14.2, 4.4, 2.2) + s("M5.5 11.5l3.2-3.2 4.3.6-2.4 5.2 3.8 2.3v5M10.6 14.1L9 17.8 5 18.6M13 8.9l2.4 2.9 3.6.2"),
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
MENU, BAR = "Kest7310/Menu/Images/Public/Menu/", "Kest7310/Toolbar/Images/Public/Control/Toolbar/"
SIGN, PTZ = "Kest7310/Icon/Images/Public/Icon/", "Kest7310/PTZ/Images/Public/Component/PTZ/"
VIEW = "Kest7310/MainView/Images/MainView/"
MODES = {"3DPositioning": "position", "ManualTrack": "track", "RegionalFocus": "areaFocus", "RegionalExposure": "areaLight",
         "ManualFaceSnap": "faceSnap", "ManualPersonTrack": "target"}  # while one is on, it lies on the accent
ICONS = {  # file: glyph, colour[, size]
    "publicIcon/Images/public/PublicIcon/Camera": ("camera", "textSoft"),
    "publicIcon/Images/public/PublicIcon/CameraOffline": ("camera", "faint"),
    "publicIcon/Images/public/PublicIcon/CameraLocked": ("lock", "faint"),
    "publicIcon/Images/public/PublicIcon/CameraPlaying": ("cameraFull", "accent"),
    "publicIcon/Images/public/PublicIcon/Dome": ("dome", "textSoft"),
    "publicIcon/Images/public/PublicIcon/DomePlaying": ("dome", "accent"),
    "publicIcon/Images/public/PublicIcon/Microphone": ("talk", "textSoft"),
    "publicIcon/Images/public/PublicIcon/MicrophonePlaying": ("talk", "accent"),
    "publicIcon/Images/public/PublicIcon/Task": ("target", "textSoft"),
    "publicIcon/Images/public/PublicIcon/TaskPlaying": ("target", "accent"),
    "Panelstore/Images/Public/VideoDevice/Refresh": ("refresh", "textSoft"),
    "others/Images/Quorvex/others/unknown": ("unknown", "textFaint"),
    **{LOOK + name: (name, "textSoft") for name in ("face", "person", "car", "camera", "dashboard", "setup", "minimize", "close", "left", "right", "up", "down")},
    **{LOOK + name + "_on": (name, "text") for name in ("dashboard", "setup", "minimize", "close", "left", "right")},
    **{LOOK + name + "_off": (name, "#4A4F58") for name in ("left", "right", "down")},
    LOOK + "quiet": ("quiet", "faint"),
    LOOK + "clock": ("clock", "textFaint", 11),
    LOOK + "clock_large": ("clock", "textFaint", 22),
    # menus and tool bar of a pane
    **{MENU + name + "_nor": (glyph, "textSoft") for name, glyph in {
        "Play": "play", "Pause": "pause", "Stop": "stop", "PlaySlow": "slower", "PlayFast": "faster", "ForwardPlay": "frame",
        "InstanReplay": "replay", "Snapshot": "photo", "Record": "record", "EZoom": "zoom", "PTZ": "steer", "VolumeOpen": "sound",
        "VolumeClose": "mute", "Talk": "talk", "Eagle": "flat", "EagleExpand": "panorama", "Reverse_Privacy": "eye"}.items()},
    MENU + "Reverse_Privacy_dis": ("eyeShut", "textSoft"),
    MENU + "RecordStop_nor": ("recordStop", "accent"), MENU + "TalkStop_nor": ("talkStop", "accent"),
    **{BAR + name + "_nor": (glyph, "textSoft") for name, glyph in {
        "Play": "play", "Pause": "pause", "Stop": "stop", "SpeedSlowy": "slower", "SpeedFast": "faster", "FrameView": "frame",
        "InstantReplay": "replay", "Snapshot": "photo", "Record": "record", "EZoom": "zoom", "PTZ": "steer", "Talk": "talk"}.items()},
    **{BAR + name: (glyph, "accent") for name, glyph in {
        "EZoom_sli": "zoom", "PTZ_sli": "steer", "Record_sli": "record", "RecordStop_sli": "recordStop", "TalkStop_nor": "talkStop",
        "ManualThermometry_sli": "thermoAdd", "Track_sli": "track", "Eagle_sli": "panorama"}.items()},
    BAR + "ManualThermometry_dis": ("thermoAdd", "textSoft"),
    "Kest7310/Toolbar/Images/Public/Menu/ManualShow_nor": ("thermoAdd", "textSoft"),
    # on a picture: close button, failures, marks
    VIEW + "Clear_dis": ("close", "textSoft"), VIEW + "Clear": ("close", "text"),
    SIGN + "Error": ("error", "text", 48),  # replaces the amber one: amber says "stranger"
    **{SIGN + name: (glyph, "text") for name, glyph in {"AlarmState_sli": "bell", "AudioAlarm": "siren", "LightAlarm": "alarmLampOn",
        "motion_alarm": "runner", "perimeter_alarm": "line", "target_alarm": "target", "device_record": "recorder"}.items()},
    # PTZ panel: pad and lens, pages, functions, rows
    PTZ + "Middle": ("panScan", "text"),
    **{PTZ + name: (glyph, "text") for name, glyph in {
        "PtzUp": "up", "PtzRight": "right", "PtzDown": "down", "PtzLeft": "left", "ZoomIn": "zoom", "ZoomOut": "zoomOut",
        "FocusMore": "focusMore", "FocusLess": "focusLess", "IrisMore": "irisMore", "IrisLess": "irisLess",
        "Preset_sli": "preset", "Pattern_sli": "pattern", "cruise_sli": "patrol"}.items()},
    **{PTZ + name: (glyph, "textFaint") for name, glyph in {"Preset_nor": "preset", "Pattern": "pattern", "cruise": "patrol"}.items()},
    **{PTZ + name: (glyph, "textSoft") for name, glyph in MODES.items()},
    **{PTZ + name + "_sli": (glyph, "onAccent") for name, glyph in MODES.items()},
    **{PTZ + name: (glyph, "textSoft") for name, glyph in {
        "KeyFocus": "keyFocus", "ResetPos": "lensReset", "Menu": "cameraMenu", "OneTouchPatrol": "patrolNow", "Lighthouse": "park",
        "SynchronizeFOV": "sameView", "manualRanging": "ranging", "LightOff": "bulb", "WiperLeft": "wiper", "DeicingRight": "lensHeat",
        "PTDeicing": "domeHeat", "AutomaticCruise": "endless", "DangerousGasDetect": "endless"}.items()},
    **{PTZ + name: (glyph, "accent") for name, glyph in {  # they run
        "LightOn": "bulbOn", "WiperRight": "wiperOn", "OneTouchPatrol_sli": "patrolNow", "Deicing": "lensHeat", "PTDeicingRight": "domeHeat", "AutomaticCruise_sli": "endless"}.items()},
    MENU + "Preview": ("play", "text"),
    **{MENU + name: (glyph, "textSoft") for name, glyph in {"save": "store", "Clear": "remove", "config": "pencil", "Edit": "pencil", "Add": "plus"}.items()},
    **{MENU + name + "_dis": (glyph, "#4A4F58") for name, glyph in {"Preview": "play", "Stop": "stop", "Clear": "remove", "Add": "plus"}.items()},
    # named by the style sheet and by code of our own
    **{LOOK + name: (name, "textSoft") for name in ("play", "playBack", "pause", "stop", "slower", "faster", "frame", "frameBack",
                                                    "sound", "mute", "fullScreen", "plus", "more", "dome")},
    **{LOOK + name: (name, "textSoft") for name in ("one", "four", "nine", "sixteen")},
    **{LOOK + name + "_on": (name, "accent") for name in ("one", "four", "nine", "sixteen")},
    LOOK + "minus": ("minimize", "textSoft"), LOOK + "check": ("check", "accent"), LOOK + "lock": ("lock", "text"),
    LOOK + "addFace": ("addFace", "textSoft"), LOOK + "addFace_off": ("addFace", "#4A4F58"),
    LOOK + "folder": ("group", "textSoft"), LOOK + "loads": ("download", "accent"), LOOK + "done": ("check", "accent"), LOOK + "failed": ("error", "text"),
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


# ---- icons that menus and tool bar ask for by number ------------------------------------------------------------
NUMBERS = {
    "check": (1,), "doorOpen": (101,), "door": (102, 140), "doorOpenKept": (103,), "doorKept": (104,),
    "lockOpen": (105, 137, 138, 195), "lock": (106, 139, 193), "alarmLampOn": (107,), "alarmLamp": (108,),
    "stop": (109, 144, 167, 201), "photo": (110, 168, 177), "photoMore": (111,), "record": (112, 169, 178),
    "steer": (113, 170), "zoom": (114, 172), "track": (115, 185), "replay": (116, 173), "flame": (117, 186),
    "shield": (118, 191), "gas": (119, 192), "layers": (120, 184), "relay": (121, 194), "talk": (122, 123, 124, 171),
    "sound": (125,), "pulse": (126,), "setup": (127, 164), "clock": (128, 154), "thermo": (129, 130), "thermoAdd": (131, 188),
    "bellOff": (132, 189), "fisheye": (133, 157, 174, 175), "dome": (134,), "panorama": (135, 158, 187), "link": (136, 190),
    "playBack": (141, 198), "play": (142, 199), "pause": (143, 200), "faster": (145, 202), "slower": (146, 203),
    "frame": (147, 204), "frameBack": (148, 205), "tag": (149,), "tagAdd": (150,), "pencilAdd": (151,), "pencil": (152,),
    "shrink": (153,), "download": (155, 180), "swap": (156,), "live": (159, 206), "left": (207,), "right": (208,), "runner": (160,),
    "motion": (161,), "line": (162,), "region": (163,), "rules": (165,), "eye": (166,),
}
ON = (1, 175)  # shown while the thing is on


def numbers():
    folder = "KestGUIToolkit/Icon/"
    for glyph, all_numbers in NUMBERS.items():
        for number in all_numbers:
            write(f"{folder}{number}.svg", svg(GLYPHS[glyph], "accent" if number in ON else "textSoft"))
    views = svg(at(GLYPHS["views"], 2, 2, .83) + at(GLYPHS["up"], 22, 4, .66), "textSoft")  # opens the choice of views: 40 wide
    write(folder + "176.svg", views.replace('width="24" height="24" viewBox="0 0 24 24"', 'width="40" height="24" viewBox="0 0 40 24"'))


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
    for name, size in (("search", 1), ("search_large", 2)):
        write(LOOK + name + ".svg", f'<svg xmlns="http://www.w3.org/2000/svg" width="{28 * size}" height="{16 * size}" viewBox="0 0 28 16">{lens}</svg>\n')
    for name, arrow in (("show", "right"), ("hide", "left")):  # the handle of the camera tree
        body = (GLYPHS["camera"] + at(GLYPHS[arrow], 3, 26, .75)).replace("#c", C["textSoft"])
        write(LOOK + f"cameras_{name}.svg", f'<svg xmlns="http://www.w3.org/2000/svg" width="20" height="40" viewBox="-2 -4 28 56">'
              f'<g stroke-linecap="round" stroke-linejoin="round">{body}</g></svg>\n')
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
    sign = f'<g stroke-linecap="round" stroke-linejoin="round" transform="translate(35 58) scale(2)">{GLYPHS["face"].replace("#c", C["faint"])}</g>'
    write(LOOK + "kind_capture.svg", f'<svg xmlns="http://www.w3.org/2000/svg" width="236" height="328" viewBox="0 0 118 164">{sign}</svg>\n')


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


# ---- pictures that must be PNG, drawn for the largest screen: none is ever shown larger than it is. File: glyph, colour,
# width, height
PNGS = {
    BAR + "TwoWayVoice": ("talk", "accent", 48, 48), BAR + "SwitchCamera": ("replay", "accent", 48, 48),
    "KestGUIToolkit/Volume/Images/Volume/OpenSound": ("sound", "accent", 48, 48),
    SIGN + "Eagle": ("flat", "textSoft", 48, 48), SIGN + "EagleExpand": ("panorama", "textSoft", 48, 48),
    SIGN + "OstraSearchBtn": ("search", "textSoft", 96, 96),
    BAR + "Edit": ("pencil", "textSoft", 48, 48), BAR + "Delete": ("remove", "textSoft", 48, 48), BAR + "Switch": ("frame", "text", 48, 48),
}


def pngs():
    for path, (glyph, colour, width, height) in PNGS.items():
        png(path + ".png", width, height, (svg(GLYPHS[glyph], colour), 0, 0, height, height))
    tile = f'<rect width="48" height="48" rx="8" fill="{C["control"]}"/><g transform="translate(12 12)">'  # carried by the mouse
    png("Kest7310/Tree/Images/Public/Control/Tree/Camera.png", 96, 96, (svg(tile + GLYPHS["camera"] + "</g>", "text", box=48), 0, 0, 96, 96))
    for name, old in (("on", "checked"), ("off", "unckecked")):  # after switches(): those of the alarm outputs
        write(f"Tool/Images/VideoC/Tool/{name}_nor.svg", (TREE / f"QuorletOperation/Images/Quorvex/operation/{old}.svg").read_text())
    write(PTZ + "Bottom.svg", plate(4, 4, 2, "textFaint"))  # between the arrows of the pad
    write(LOOK + "video.svg", f'<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 48 48">'  # tile of the start window
          f'<g fill="none" stroke="{C["text"]}" stroke-width="4" stroke-linecap="round" stroke-linejoin="round">'
          f'<path d="M10.5 8.5h27a4 4 0 0 1 4 4v18a4 4 0 0 1-4 4h-27a4 4 0 0 1-4-4v-18a4 4 0 0 1 4-4zM17 41.5h14"/></g>'
          f'<path d="M21 16.5v10l8-5z" fill="{C["accent"]}" stroke="{C["accent"]}" stroke-width="3" stroke-linejoin="round"/></svg>\n')


# ---- mouse pointers: white with a dark edge, readable on any picture. File: drawing on a 32 grid, turn in degrees ------
ARROW = "M16 26V7M8.5 14.5L16 7l7.5 7.5"
POINTERS = {
    **{f"Ptz{name}Cursor": (ARROW, 45 * turn) for turn, name in enumerate(
        ("Up", "UpRight", "Right", "DownRight", "Down", "DownLeft", "Left", "UpLeft"))},
    "PtzAutoCursor": ("M7 16a9 9 0 1 1 2.8 6.5M7.5 26.5l2.3-4-4-2.3M16 15.9v.2", 0),  # the camera turns by itself
    "EZoom": ("M11 4a7 7 0 1 1 0 14 7 7 0 0 1 0-14zM16.2 16.2L26 26M11 8.3v5.4M8.3 11h5.4", 0),  # points with the lens: 11, 11
    "3DPosition": ("M14 4v6M14 18v6M4 14h6M18 14h6M14 13.9v.2", 0),                              # 14, 14
    "MouseCursor": ("M6 11V6h5M21 6h5v5M26 21v5h-5M11 26H6v-5M16 12v8M12 16h8", 0),              # 16, 16
}


def pointers():
    for name, (path, turn) in POINTERS.items():
        body = "".join(f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{width}"/>' for colour, width in ((C["canvas"], 6), ("#FFFFFF", 2.6)))
        png(f"{PTZ}{name}.png", 32, 32, (svg(f'<g transform="rotate({turn} 16 16)">{body}</g>', "text", 32, box=32), 0, 0, 32, 32))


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
    sheets.add("Kest7310/Qss/Qss/Video.C/VideoClient.qss")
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
    attributes(), icons(), switches(), surfaces(), kinds(), pictures(), numbers(), pngs(), pointers(), loading()
    print(resource_file(), "files")
