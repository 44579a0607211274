"""Makes the alarms that the simulated site raises: client/site/alarms holds a file for each, and its pictures. What its
devices remember of the people in them goes into client/site/visitors.json.

    blender -b --factory-startup -P make-alarms.py -- [--draft] [--records] [NAME...]

NAME is that of a scene or of somebody in the library; without one everything is made, which takes half an hour. With
--records the pictures stay as they are. Needs Blender 3.4, python3-numpy, python3-pil and the Roboto fonts.
"""
import importlib.util, json, math, sys, tempfile
from pathlib import Path

LOOK = Path(__file__).resolve().parent
sys.path.insert(0, str(LOOK))
import bpy
import numpy as np
from PIL import Image, ImageChops, ImageFilter
from bpy_extras.object_utils import world_to_camera_view
from mathutils import Vector
from cars import car
from heads import Face
from people import bicycle, person, riding, walking

spec = importlib.util.spec_from_file_location("scenes", LOOK / "make-scenes.py")
scenes = importlib.util.module_from_spec(spec); spec.loader.exec_module(scenes)

OUT = LOOK.parent.parent / "client" / "site" / "alarms"
TEMPORARY = Path(tempfile.mkdtemp())
DRAFT, RECORDS = scenes.DRAFT, "--records" in scenes.args
CAMERAS = dict(hall="main hall|lobby|reception|escalator", gates="^gate|ticket", garage="parking (level|entry|exit)", evening="road|taxi", square="station square|(east|west) entrance",
               street="bus|bridge", corridor="corridor (first|second)|server|annex (door|stairs)", yard="loading|waste yard|delivery", tunnel="tunnel")

# The colours that records know, by their codes.
COLOURS = dict(white=(1, "#DFE0DE"), silver=(2, "#AEB3B7"), gray=(3, "#74787D"), black=(4, "#1D1F22"), red=(5, "#9B2A26"), navy=(6, "#2B3350"), blue=(7, "#34609F"),
               yellow=(8, "#D2A936"), green=(9, "#47704A"), brown=(10, "#6B4A30"), pink=(11, "#CF9AA5"), purple=(12, "#6B4878"), orange=(15, "#CC7734"))
def code(name): return COLOURS[name][0]
def paint(name): return COLOURS[name][1]


# ---- who and what is seen --------------------------------------------------------------------------------------------
PEOPLE = dict(
    lena=dict(name="Lena Okafor", age=42, female=True, skin="#8D5B3C", hair="#17110E", style="waves", glasses="clear", coat="silver", legs="black", jaw=.94, lips=1.2, nose=1.05),
    tomas=dict(name="Tomas Reyes", age=49, skin="#C99A78", hair="#77736F", style="short", beard=.55, coat="brown", legs="navy", jaw=1.06),
    mei=dict(name="Mei Tanaka", age=29, female=True, skin="#E2B493", hair="#15110F", style="bob", coat="red", legs="black", bag="hand", jaw=.92, nose=.85, wide=1.02, open=.85),
    viktor=dict(name="Viktor Lindqvist", age=35, skin="#E6BC9E", hair="#A9804E", eyes="#5B7C8E", style="back", coat="navy", legs="gray", under="#C9CCD0", beard=.35),
    ada=dict(name="Ada Morris", age=67, female=True, skin="#E4BFA5", hair="#B9B6B1", eyes="#6B7F77", style="bob", glasses="clear", coat="purple", legs="black", kind="dress", jaw=.98),
    noor=dict(name="Noor Haddad", age=31, female=True, skin="#C08D68", hair="#2A1A13", style="long", coat="green", under="#DAD5C8", legs="blue", jaw=.93, lips=1.15, smile=.6),
    jonas=dict(name="Jonas Weber", age=24, skin="#DDAE8D", hair="#4A3020", style="curls", coat="yellow", kind="shirt", under=None, legs="blue", bag="pack", jaw=.96, brow=1.1),
    ines=dict(name="Ines Duarte", age=38, female=True, skin="#CE9D78", hair="#5A2F1C", style="waves", glasses="sun", coat="white", kind="shirt", under=None, legs="navy", short=True, bag="hand", jaw=.93),
    samir=dict(name="Samir Khan", age=33, skin="#A87450", hair="#14100E", style="back", beard=.85, coat="gray", under="#1D1F22", legs="black", nose=1.12, brow=1.25),
    hanna=dict(name="Hanna Sommer", age=22, female=True, skin="#EAC3A8", hair="#B5874F", eyes="#5F8296", style="long", mask=True, coat="pink", under="#E8E6E2", legs="gray", bag="pack", jaw=.92),
    peter=dict(name="Peter Novak", age=58, skin="#DDB095", hair="#8C8984", style="short", hat="cap", hat_colour="#22305A", glasses="clear", coat="black", under="#34609F", legs="brown", wide=1.05, jaw=1.1, nose=1.12),
    abel=dict(name="Abel Mensah", age=45, skin="#5E3D2A", hair="#100D0C", style="bald", beard=.6, coat="orange", under="#3A3D42", legs="navy", nose=1.15, lips=1.3, jaw=1.03),
    rider1=dict(age=27, skin="#D7A580", hair="#3A2618", style="short", hat="helmet", hat_colour="#D9DDDF", coat="blue", kind="shirt", under=None, legs="black", bag="pack", bike="#A33A2C"),
    rider2=dict(age=34, female=True, skin="#E3B797", hair="#7A4A28", style="long", coat="yellow", kind="shirt", under=None, legs="blue", bike="#3C6E78", jaw=.93),
    rider3=dict(age=52, skin="#9A6B4A", hair="#3B3836", style="short", hat="beanie", hat_colour="#9B2A26", glasses="clear", coat="green", under="#74787D", legs="gray", bike="#2B2E33", beard=.5),
    rider4=dict(age=30, skin="#7A4F36", hair="#14100E", style="curls", hat="helmet", hat_colour="#34609F", coat="white", kind="shirt", under=None, legs="navy", bike="#CC7734", three=True),
)
CARS = {  # plate: kind, colour, make, who drives, 2 with a belt and 1 without
    "DM 7725": ("car", "red", "Marvo Lenta", "tomas", 2), "NB 0410": ("suv", "black", "Ostrava X4", "lena", 2), "HT 8785": ("van", "white", "Cargon 300", "samir", 1),
    "BD 8365": ("car", "blue", "Marvo Lenta", "ines", 2), "KL 2209": ("suv", "silver", "Ostrava X4", "viktor", 2), "RA 5518": ("car", "white", "Velia Uno", "noor", 2),
    "FS 9031": ("car", "gray", "Velia Uno", "peter", 2), "MT 6647": ("van", "yellow", "Cargon 300", "abel", 2), "PE 1174": ("suv", "green", "Dunmoor Trail", "mei", 2),
    "LV 3802": ("car", "orange", "Velia Uno", "jonas", 1),
}
SCENES = {  # place, width, then who stands where: metres to the right and away, how far turned to the left
    "hall-1": ("hall", 3840, ("lena", -.5, 4.75, 6), ("jonas", 1.7, 8.2, -10)), "hall-2": ("hall", 1920, ("mei", .6, 4.8, -8)),
    "hall-3": ("hall", 1920, ("ada", -1.2, 5.5, 10), ("viktor", .15, 4.9, 0), ("noor", 1.4, 5.6, -12)),
    "gates-1": ("gates", 1920, ("tomas", -.6, 4.8, 8)), "gates-2": ("gates", 1920, ("ines", .7, 4.9, -10), ("peter", -2.6, 8.2, 5)),
    "square-1": ("square", 1920, ("samir", -.4, 4.8, 5)), "square-2": ("square", 3840, ("hanna", .7, 4.8, -8), ("abel", -1.9, 7.6, 12)),
    "corridor-1": ("corridor", 1920, ("peter", .3, 4.8, -4)), "yard-1": ("yard", 1920, ("abel", -.6, 4.9, 8)), "gates-3": ("gates", 1920, ("jonas", .5, 4.8, -6)),
    "street-1": ("street", 1920, ("rider1", -1.9, 6.6, -14)), "evening-1": ("evening", 1920, ("rider2", -1.4, 6.5, -18)), "square-3": ("square", 1920, ("rider3", .2, 7.2, 58)),
    "street-2": ("street", 1920, ("rider4", -1.6, 7.2, -24)),
    "garage-1": ("garage", 1920, ("DM 7725", -1.3, 8.2, 0)), "garage-2": ("garage", 1920, ("KL 2209", -1.5, 8.0, 0)), "garage-3": ("garage", 1920, ("FS 9031", -1.2, 8.4, 0)),
    "evening-2": ("evening", 3840, ("NB 0410", -1.7, 8.4, 0)), "evening-3": ("evening", 1920, ("BD 8365", -1.7, 8.0, 0)), "evening-4": ("evening", 1920, ("LV 3802", -1.8, 8.6, 0)),
    "street-3": ("street", 1920, ("RA 5518", -2.0, 8.0, 0)), "street-4": ("street", 1920, ("PE 1174", -2.1, 8.3, 0)), "tunnel-1": ("tunnel", 1920, ("MT 6647", -2.0, 8.6, 0)),
    "yard-2": ("yard", 1920, ("HT 8785", -.8, 9.2, -14)),
    # Without an alarm: earlier visits, which devices remember.
    "hall-4": ("hall", 1920, ("ada", -.4, 4.9, 16), ("lena", 1.5, 5.7, -8)), "hall-5": ("hall", 1920, ("ada", .9, 5.0, -14), ("mei", -1.0, 5.5, 10)),
    "hall-6": ("hall", 1920, ("ada", -1.4, 4.9, 4), ("noor", .8, 5.3, 12)), "hall-7": ("hall", 1920, ("ada", .2, 5.2, -6), ("samir", 1.7, 5.4, -14)),
    "hall-8": ("hall", 1920, ("ada", 1.4, 4.8, -18), ("peter", -.6, 5.4, 14)),
    "gates-4": ("gates", 1920, ("tomas", .5, 4.9, -12), ("ines", -1.2, 5.3, 9)), "gates-5": ("gates", 1920, ("tomas", -1.3, 5.0, 12), ("ines", .8, 5.2, -6)),
    "gates-6": ("gates", 1920, ("tomas", 1.2, 5.2, 4), ("ines", -.3, 4.9, 13)), "gates-7": ("gates", 1920, ("tomas", -.2, 4.8, -5), ("viktor", 1.5, 5.5, -10)),
    "gates-8": ("gates", 1920, ("tomas", .9, 5.1, 15), ("abel", -.9, 5.4, 6)),
}
OFTEN = dict(ada=14, ines=6, tomas=31)  # how many visits; there are more faces of these people
LIBRARY = ("lena", "tomas", "mei", "viktor", "ada", "hanna", "samir", "peter")


def face_of(who):
    looks = {k: v for k, v in PEOPLE[who].items() if k not in ("name", "bike", "three")}
    looks["coat"], looks["legs"] = paint(looks["coat"]), paint(looks["legs"])
    return Face(**looks)


def build(who, x, y, turn, seed):
    if who in CARS:
        kind, colour, _, driver, belt = CARS[who]
        d = face_of(driver)
        root = car(scenes, paint(colour), kind, who, driver=(d.skin, d.hair, d.coat, belt == 2))
    elif "bike" in PEOPLE[who]:
        root = person(scenes, face_of(who), riding(.5 + seed), seed)
        bicycle(scenes, PEOPLE[who]["bike"], "three" in PEOPLE[who]).parent = root
    else:
        root = person(scenes, face_of(who), walking(.45 + seed * 1.1), seed)
    root.location, root.rotation_euler.z = (x, y, 0), math.radians(turn) + (0 if who in CARS else math.atan2(x, y) * -.6)
    bpy.context.view_layer.update()
    return root


# ---- pictures --------------------------------------------------------------------------------------------------------
def frame(things):
    """The part of the picture that things fill: left, top, right, bottom as fractions."""
    scene, shapes = bpy.context.scene, bpy.context.evaluated_depsgraph_get()
    points = []
    for thing in things:
        if thing.type in ("MESH", "FONT"):
            shape = thing.evaluated_get(shapes); m = shape.to_mesh()
            p = np.empty(len(m.vertices) * 3, np.float32); m.vertices.foreach_get("co", p); shape.to_mesh_clear()
            p = p.reshape(-1, 3)[::max(1, len(p) // 6000)]
            points += [world_to_camera_view(scene, scene.camera, thing.matrix_world @ Vector(q)) for q in p]
    xs, ys = [p.x for p in points], [1 - p.y for p in points]
    return min(xs), min(ys), max(xs), max(ys)


def family(root):
    return [root] + [t for child in root.children for t in family(child)]


def grow(box, aside, above, below):
    l, t, r, b = box
    w, h = r - l, b - t
    return max(0, l - w * aside), max(0, t - h * above), min(1, r + w * aside), min(1, b + h * below)


def shoot(box, pixels, samples):
    """A part of what the camera sees, so many pixels high, and where in it the targets are."""
    if RECORDS:
        return Image.new("RGB", (90, 90)), Image.new("L", (90, 90))
    scene = bpy.context.scene
    render = scene.render
    render.use_border = render.use_crop_to_border = True
    l, t, r, b = box
    render.border_min_x, render.border_max_x, render.border_min_y, render.border_max_y = l, r, 1 - b, 1 - t
    render.resolution_percentage = round(100 * pixels / ((b - t) * render.resolution_y))
    scene.cycles.samples = samples // 4 if DRAFT else samples
    render.image_settings.file_format = "PNG"
    render.filepath = str(TEMPORARY / "part.png")
    bpy.ops.render.render(write_still=True)
    return Image.open(render.filepath).convert("RGB"), Image.open(next(TEMPORARY.glob("mask*.png"))).convert("L")


def mark_targets(roots):
    """Besides the picture, one that is white where the targets are."""
    scene = bpy.context.scene
    for node in scene.node_tree.nodes:
        if node.bl_idname == "CompositorNodeBilateralblur":  # faces have finer shadows than places
            node.iterations, node.sigma_space = 1, 2
    for root in roots:
        for thing in family(root):
            thing.pass_index = 1
    scene.view_layers[0].use_pass_object_index = True
    nodes, links = scene.node_tree.nodes, scene.node_tree.links
    mask, out = nodes.new("CompositorNodeIDMask"), nodes.new("CompositorNodeOutputFile")
    mask.index, mask.use_antialiasing = 1, True
    out.base_path, out.format.color_mode = str(TEMPORARY), "BW"
    out.file_slots[0].path = "mask"
    links.new(nodes["Render Layers"].outputs["IndexOB"], mask.inputs[0]); links.new(mask.outputs[0], out.inputs[0])


def paste(picture, part, mask, box):
    """Puts a target into a picture of its place: itself, and around it only the shadow that it casts."""
    w, h = picture.size
    l, t, r, b = (round(v * s) for v, s in zip(box, (w, h, w, h)))
    size = (r - l, b - t)
    part, mask = part.resize(size, Image.LANCZOS), mask.resize(size, Image.LANCZOS)
    under = picture.crop((l, t, r, b))
    solid = np.asarray(mask, float)[..., None] / 255
    ground = mask.filter(ImageFilter.MaxFilter(5)).point(lambda v: 255 - v)
    def light(p):  # of the ground alone, without what stands on it
        shade = ImageChops.multiply(p.convert("L"), ground).filter(ImageFilter.GaussianBlur(w / 400))
        return np.asarray(shade, float) + .5
    shadow = np.clip(light(part) / light(under), .25, 1.05)[..., None]
    edge = np.minimum.outer(np.minimum(np.arange(size[1]), np.arange(size[1])[::-1]), np.minimum(np.arange(size[0]), np.arange(size[0])[::-1])) / (w / 60)
    shadow = 1 + (shadow - 1) * np.clip(edge, 0, 1)[..., None]
    mixed = np.asarray(under, float) * shadow * (1 - solid) + np.asarray(part, float) * solid
    picture.paste(Image.fromarray(np.clip(mixed, 0, 255).astype(np.uint8)), (l, t))


def grain(picture, amount, seed=1):
    """What a sensor adds."""
    noise = np.random.default_rng(seed).normal(0, amount, (picture.height, picture.width, 1))
    return Image.fromarray(np.clip(np.asarray(picture, float) + noise, 0, 255).astype(np.uint8))


def save(picture, name, quality=80):
    if not RECORDS:
        picture.save(OUT / f"{name}.jpg", quality=quality, optimize=True)


def file_of(who): return who.lower().replace(" ", "")


def enlarge(part, around, box):
    """What a close-up of a part shows, when it lies around the box."""
    l, t, r, b = around
    close = part.crop([round((v - o) / s * n) for v, o, s, n in zip(box, (l, t, l, t), (r - l, b - t) * 2, part.size * 2)])
    return close.resize((close.width * 2 // 3, close.height * 2 // 3), Image.LANCZOS)


def frame_face(root):
    head = next(t for t in family(root) if t.name.startswith("head") and t.type == "EMPTY")
    l, t, r, b = frame([t for t in family(head) if t.name.startswith("head") and t.type == "MESH"])
    middle, high = (l + r) / 2, (b - t) * .80  # the neck is long
    return middle - high * .54 * 9 / 16, t - high * .22, middle + high * .54 * 9 / 16, t + high * 1.10


def make_scene(name):
    """Makes the picture of a scene, close-ups of everybody in it, and the alarms that they give."""
    place, width, *targets = SCENES[name]
    scene = scenes.clear()
    scenes.PLACES[place]()
    scenes.camera(); scenes.smooth(scene)
    scene.render.resolution_x, scene.render.resolution_y = 1920, 1080
    roots = [build(*target, i + len(name) + sum(map(ord, target[0]))) for i, target in enumerate(targets)]
    mark_targets(roots)

    picture = Image.open(scenes.OUT / f"{place}.jpg").convert("RGB").resize((width, width * 9 // 16), Image.LANCZOS)
    places = {}
    for (who, *_), root in sorted(zip(targets, roots), key=lambda pair: -pair[1].location.y):
        whole = frame(family(root))
        around = grow(whole, .35, .05, .07)
        part, mask = shoot(around, 760 if who in CARS else 900, 28)
        paste(picture, part, mask, around)
        places[who] = {"whole": grow(whole, .05, .03, .03)}
        if who in CARS:
            save(enlarge(part, around, grow(whole, .04, .05, .07)), file_of(who))
            places[who]["plate"] = grow(frame([t for t in family(root) if t.name.startswith("plate") and t.location.y < 0]), .12, .35, .35)
            save(shoot(places[who]["plate"], 110, 32)[0], file_of(who) + "-plate")
        elif root.location.y < 7.5:  # of people in the background there are no close-ups
            if name in ALARMS:
                save(enlarge(part, around, grow(whole, .10, .03, .03)), f"{who}-body")
            places[who]["face"] = frame_face(root)
            if "bike" not in PEOPLE[who]:
                faces = [f"{who}-face"] if name in ALARMS else [f"{who}-{name}{letter}" for letter in ("abc" if who in OFTEN else "a")]
                box = places[who]["face"]
                for i, face in enumerate(faces):
                    root.rotation_euler.z += math.radians((0, 24, -44)[i])
                    bpy.context.view_layer.update()
                    save(shoot(frame_face(root), 350, 110)[0], face, 84)
                remember(who, place, Seen(name, places).whole(box), faces)
    save(grain(picture, 2.2), name, 78)
    for title, event, weight, fill, *more in ALARMS.get(name, ()):
        alarm = {"eventType": event, "cameras": CAMERAS[place], "weight": weight, "alarm": fill(Seen(name, places), *more)}
        (OUT / f"{title}.json").write_text(json.dumps(alarm, indent=1) + "\n")


def make_library_photo(who):
    scene = scenes.clear()
    scenes.sky("#C4CED8", "#AEB9C4", 1.1)
    scenes.lamp(-1.3, -1.8, 2.6, 1, 1, 42); scenes.smooth(scene)
    look = face_of(who); look.mask, look.hat, look.glasses, look.bag = False, None, look.glasses if look.glasses == "clear" else None, None
    root = person(scenes, look, walking(0, 0), 1 + sum(map(ord, who)))
    mark_targets([root])
    eye = scenes.camera(); eye.data.lens = 112.5; eye.location, eye.rotation_euler = (0, -2.2, 1.60), (math.pi / 2, 0, 0)
    scene.render.resolution_x, scene.render.resolution_y = 264, 320
    eye.data.sensor_fit, eye.data.sensor_height = "VERTICAL", 18
    save(shoot((0, 0, 1, 1), 320, 110)[0], f"{who}-library", 84)


# ---- records ---------------------------------------------------------------------------------------------------------
class Seen:
    """The pictures of a scene, as records name them: both kinds, only close-ups ("cuts") or only the scene ("whole")."""
    def __init__(self, scene, places):
        self.scene, self.places = scene, places

    def whole(self, *boxes, face=False):
        rects = [dict(x=round(l, 5), y=round(t, 5), width=round(r - l, 5), height=round(b - t, 5)) for l, t, r, b in boxes]
        return dict(url=f"{self.scene}.jpg", hasFace=face, PictureRectList=rects)

    def pictures(self, who, part, which="both"):
        close = dict(url=f"{file_of(who)}{'' if who in CARS else '-' + part}.jpg")
        return {**({} if which == "cuts" else {"bkPic": self.whole(self.places[who]["face" if part == "face" else "whole"], face=part == "face")}),
                **({} if which == "whole" else {"SubPic": close})}


def traits(who):
    """What a record tells of a person, as the pictures show it."""
    p = PEOPLE[who]
    age = p["age"]
    return dict(Sex=2 if p.get("female") else 1, Glass={"clear": 1, "sun": 3}.get(p.get("glasses"), 2), Mask=2 if p.get("mask") else 1,
                Hat={"helmet": 4, None: 1}.get(p.get("hat"), 2), AgeGroup=2 if age < 36 else 3 if age < 60 else 4)


def face(seen, who, which="both", **more):
    return dict(age=PEOPLE[who]["age"], **traits(who), **seen.pictures(who, "face", which), **more)


def body(seen, who, which="both", **more):
    p = PEOPLE[who]
    rides = "bike" in p
    return dict(**traits(who), UpColor=code(p["coat"]), DownColor=code(p["legs"]), LongShirt=1 if p.get("short") else 2, TrousersType=3 if p.get("kind") == "dress" else 2,
                Bag=2 if p.get("bag") == "pack" else 1, Things=2 if p.get("bag") == "hand" else 1, LongHair={"long": 2, "waves": 2, "bob": 0}.get(p["style"], 1),
                Ride=2 if rides else 1, MultiRider=1 if rides else 0, ThreeWheel="three" in p, **seen.pictures(who, "body", which), **more)


def phones(*numbers):
    return [dict(time="2026-01-01 12:00:00", IMSI=f"26{n % 7}01{n * 7919 % 10**10:010}", IMEI=f"35{n * 104729 % 10**13:013}", bandIdx=n % 22) for n in numbers]


def compared(seen, who, similarity=0, library="", prompt="", times=0, which="both", mef=()):
    """With a library name the person is known there, and her photo comes along."""
    known = library and dict(Name=PEOPLE[who]["name"], Sex=traits(who)["Sex"], FDname=library, FDID=file_of(library), FDThresh=80, Prompt=prompt, Pic=dict(url=f"{who}-library.jpg"))
    return dict(FaceContrast=dict(SnapFace=face(seen, who, which), Similarity=similarity, Occurrences=times, RecordDataIndex=who if times else "",
                                  **({"IntelAlarmPeopleInfo": known} if known else {})), IntelAlarmMEFInfoList=phones(*mef))


def rare(seen, who):
    return dict(compared(seen, who, .83, "Visitors"), LFPD=dict(time="2026-01-01T12:00:00+00:00", totalMatches=2, LFPDFacelibDataIndex=who))


def remember(who, place, scene, faces):
    file = OUT.parent / "visitors.json"
    visitors = {v["id"]: v for v in json.loads(file.read_text())["visitors"]} if file.exists() else {}
    person, tells = PEOPLE[who], traits(who)
    pictures = [p for p in visitors.get(who, {}).get("pictures", ()) if p["scene"] != scene["url"]]
    pictures += [dict(cameras=CAMERAS[place], scene=scene["url"], rect=scene["PictureRectList"][0], face=f"{face}.jpg") for face in faces]
    pictures.sort(key=lambda p: (p["face"][-5], p["scene"]))
    visitors[who] = dict(
        id=who, name=person["name"], sex="female" if person.get("female") else "male", age={2: "young", 3: "middle", 4: "old"}[tells["AgeGroup"]],
        glasses={1: "yes", 2: "no", 3: "sunglasses"}[tells["Glass"]], mask="yes" if person.get("mask") else "no",
        picture=f"{who}-{'library' if who in LIBRARY else 'face'}.jpg", **(dict(visits=OFTEN[who]) if who in OFTEN else {}), pictures=pictures)
    file.write_text(json.dumps(dict(visitors=sorted(visitors.values(), key=lambda v: v["id"])), indent=1) + "\n")


def faces(seen, *who, which="both"):
    return dict(IntelAlarmFaceInfoList=[face(seen, w, which) for w in who])


def people(seen, who, which="both", with_face=False, mef=()):
    person = body(seen, who, which, MatchFace=with_face)
    return dict(IntelAlarmHumanInfoList=[person], IntelAlarmMEFInfoList=phones(*mef), **({"IntelAlarmFaceInfoList": [face(seen, who, which, IsMatchedFace=True)]} if with_face else {}))


def rider(seen, who, which="both"):
    return dict(IntelAlarmNonMotorInfoList=[dict(x=body(seen, who, which))])


def vehicle(seen, plate, which="both", mef=()):
    kind, colour, make, _, belt = CARS[plate]
    record = dict(Band=make, CarType=dict(car=3, suv=9, van=4)[kind], CarColor=code(colour), PlateType="Standard", Plate=plate, PlateConfidence=96, PlateColor=1,
                  Phone=1, SafeBelt=belt, SunShield=1, Hanging=1, LaneNo=1, **seen.pictures(plate, "", which))
    record |= {} if which == "cuts" else {"PlatebkPic": seen.whole(seen.places[plate]["plate"])}
    record |= {} if which == "whole" else {"PlateSubPic": dict(url=f"{file_of(plate)}-plate.jpg")}
    return dict(IntelAlarmVehicleInfoList=[record], IntelAlarmMEFInfoList=phones(*mef))


def smart(seen, who):
    return dict(VCASmart=dict(TargetType=2 if who in CARS else 1, bkPic=seen.whole(seen.places[who]["whole"])))


ALARMS = {  # file, event type, weight, then what the record holds
    "hall-1": [("match-lena", 100103, 3, compared, "lena", .88, "Watch list", "Call the desk", 0, "both", (3, 8)), ("body-lena", 100501, 1, people, "lena"),
               ("passer-by", 100501, 1, people, "jonas", "whole")],
    "hall-2": [("match-mei", 100103, 2, compared, "mei", .94, "Staff"), ("body-mei", 100501, 2, people, "mei"), ("capture-mei", 100101, 1, faces, "mei")],
    "hall-3": [("captures", 100101, 1, faces, "ada", "viktor", "noor"), ("frequent-ada", 100112, 2, compared, "ada", .9, "Visitors", "", 14),
               ("monitoring-viktor", 100510, 2, compared, "viktor", .86, "Wanted", "Inform the police"), ("stranger-noor", 100506, 2, compared, "noor"),
               ("body-ada", 100501, 1, people, "ada"), ("body-viktor", 100501, 1, people, "viktor"), ("body-noor", 100501, 1, people, "noor")],
    "gates-1": [("match-tomas", 100103, 2, compared, "tomas", .85, "Barred", "Do not let in"), ("frequent-tomas", 100112, 2, compared, "tomas", .87, "Barred", "", 31),
                ("body-tomas", 100501, 2, people, "tomas", "both", False, (5,))],
    "gates-2": [("failed-ines", 100114, 2, compared, "ines"), ("body-ines", 100501, 2, people, "ines", "cuts"), ("frequent-ines", 100112, 1, compared, "ines", 0, "", "", 6)],
    "gates-3": [("list-jonas", 100104, 1, faces, "jonas"), ("stranger-jonas", 100506, 2, compared, "jonas", 0, "", "", 0, "cuts"), ("body-jonas", 100501, 2, people, "jonas")],
    "square-1": [("matched-samir", 100509, 2, people, "samir", "both", True, (1, 13, 19)), ("rare-samir", 100117, 1, rare, "samir")],
    "square-2": [("monitoring-hanna", 100510, 2, compared, "hanna", .84, "Missing persons", "Stay with her"), ("body-hanna", 100501, 2, people, "hanna")],
    "corridor-1": [("intrusion-peter", 100001, 1, smart, "peter"), ("match-peter", 100103, 2, compared, "peter", .85, "Visitors"),
                   ("body-peter", 100501, 1, people, "peter")],
    "yard-1": [("failed-abel", 100114, 2, compared, "abel"), ("crossing-abel", 901, 1, smart, "abel"), ("matched-abel", 100501, 1, people, "abel", "both", True)],
    "street-1": [("rider-1", 100501, 2, rider, "rider1")], "evening-1": [("rider-2", 100501, 2, rider, "rider2")],
    "square-3": [("rider-3", 100501, 2, rider, "rider3")], "street-2": [("rider-4", 100501, 2, rider, "rider4")],
    "garage-1": [("car-1", 100501, 2, vehicle, "DM 7725")], "garage-2": [("car-2", 100503, 2, vehicle, "KL 2209")], "garage-3": [("car-3", 100501, 1, vehicle, "FS 9031", "whole"),
                 ("car-3-close", 100511, 1, vehicle, "FS 9031", "cuts")],
    "evening-2": [("car-4", 100504, 2, vehicle, "NB 0410", "both", (2, 9))], "evening-3": [("car-5", 100511, 2, vehicle, "BD 8365")],
    "evening-4": [("car-6", 100501, 2, vehicle, "LV 3802")], "street-3": [("car-7", 100501, 2, vehicle, "RA 5518")], "street-4": [("car-8", 100503, 2, vehicle, "PE 1174")],
    "tunnel-1": [("car-9", 100511, 2, vehicle, "MT 6647")], "yard-2": [("car-10", 100501, 2, vehicle, "HT 8785"), ("intrusion-car", 1103, 1, smart, "HT 8785")],
}


if __name__ == "__main__":
    OUT.mkdir(parents=True, exist_ok=True)
    wanted = [a for a in scenes.args if not a.startswith("--")]
    for name in wanted or [*SCENES, *LIBRARY]:
        if name in SCENES:
            make_scene(name)
        elif not RECORDS:
            make_library_photo(name)
