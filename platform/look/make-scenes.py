"""Renders what the simulated cameras see: places, and the people and cars that move through them.

    blender -b --factory-startup -P make-scenes.py -- [--draft] [NAME...]

NAME is a place below, "panorama", "people" or "cars"; without one everything is made, which takes half an hour. A draft
is small and grainy. Every place is seen by the same camera, so that Livecast/Traffic.cpp can put anybody anywhere: it
has the same numbers, and Livecast/Panorama.cpp those of the panorama. Needs Blender 3.4 and python3-pil. Run
make-icons.py after adding a file.
"""
import bpy, bmesh, math, random, sys, tempfile
from pathlib import Path
from mathutils import Vector, noise

OUT = Path(__file__).resolve().parent.parent / "resources" / "Livecast"
HEIGHT, PITCH, LENS = 3.4, math.radians(17), 24  # of the camera: metres, below the horizon, millimetres for 36 of width
TEMPORARY = Path(tempfile.mkdtemp())
args = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
DRAFT = "--draft" in args


# ---- things ---------------------------------------------------------------------------------------------------------
def rgb(code):
    return tuple((int(code[i:i + 2], 16) / 255) ** 2.2 for i in (1, 3, 5)) + (1,)


def paint(code, rough=.6, metal=0, glow=0, uneven=0, scale=3, kind=""):
    """A material; uneven: how much its colour and gloss vary, in patches of 1/scale metres; kind: what else sets it apart."""
    key = f"{code}{rough}{metal}{glow}{uneven}{scale}{kind}"
    if key in bpy.data.materials:
        return bpy.data.materials[key]
    m = bpy.data.materials.new(key)
    m.use_nodes = True
    nodes, links = m.node_tree.nodes, m.node_tree.links
    s = nodes["Principled BSDF"]
    s.inputs["Base Color"].default_value = rgb(code)
    s.inputs["Roughness"].default_value = rough
    s.inputs["Metallic"].default_value = metal
    if glow:  # seen and mirrored, but lamps light the place: with many small lights the picture stays grainy
        s.inputs["Emission"].default_value = rgb(code)
        s.inputs["Emission Strength"].default_value = glow
        m.cycles.sample_as_light = False
    if uneven:
        where, noise, ramp = nodes.new("ShaderNodeTexCoord"), nodes.new("ShaderNodeTexNoise"), nodes.new("ShaderNodeMapRange")
        noise.inputs["Scale"].default_value, noise.inputs["Detail"].default_value = scale, 8
        ramp.inputs["To Min"].default_value, ramp.inputs["To Max"].default_value = 1 - uneven, 1 + uneven
        tint = nodes.new("ShaderNodeVectorMath"); tint.operation = "SCALE"
        tint.inputs[0].default_value = rgb(code)[:3]
        gloss = nodes.new("ShaderNodeMath"); gloss.operation = "MULTIPLY"; gloss.inputs[1].default_value = rough
        links.new(where.outputs["Object"], noise.inputs["Vector"])
        links.new(noise.outputs["Fac"], ramp.inputs["Value"])
        links.new(ramp.outputs["Result"], tint.inputs["Scale"]); links.new(tint.outputs[0], s.inputs["Base Color"])
        links.new(ramp.outputs["Result"], gloss.inputs[0]); links.new(gloss.outputs[0], s.inputs["Roughness"])
    return m


def tiles(code, joint, size, rough=.25, width=.012, offset=0):
    """Slabs of size (x, y) metres with joints between them."""
    m = paint(code, rough, kind=f"tiles{size}{width}")
    nodes, links = m.node_tree.nodes, m.node_tree.links
    if "Brick Texture" in nodes:
        return m
    where, brick, s = nodes.new("ShaderNodeTexCoord"), nodes.new("ShaderNodeTexBrick"), nodes["Principled BSDF"]
    brick.offset = offset
    light, dark = rgb(code), rgb(joint)
    for name, value in (("Color1", light), ("Color2", tuple(c * .86 for c in light[:3]) + (1,)), ("Mortar", dark), ("Scale", 1),
                        ("Mortar Size", width), ("Mortar Smooth", .2), ("Brick Width", size[0]), ("Row Height", size[1])):
        brick.inputs[name].default_value = value
    links.new(where.outputs["Object"], brick.inputs["Vector"]); links.new(brick.outputs["Color"], s.inputs["Base Color"])
    return m


def add(mesh, material, smooth=False):
    thing = bpy.data.objects.new(mesh.name, mesh)
    bpy.context.collection.objects.link(thing)
    mesh.materials.append(material)
    if smooth:
        for f in mesh.polygons:
            f.use_smooth = True
    return thing


def box(x, y, z, w, d, h, material, soft=0, turn=0):
    """Stands on height z, its middle at (x, y)."""
    b = bmesh.new()
    bmesh.ops.create_cube(b, size=1)
    bmesh.ops.scale(b, vec=(w, d, h), verts=b.verts)
    mesh = bpy.data.meshes.new("box"); b.to_mesh(mesh); b.free()
    thing = add(mesh, material)
    thing.location, thing.rotation_euler.z = (x, y, z + h / 2), turn
    if soft:
        edge = thing.modifiers.new("edge", "BEVEL"); edge.width, edge.segments = soft, 3
    return thing


def rod(x, y, z, r, h, material, r2=None, sides=24):
    b = bmesh.new()
    bmesh.ops.create_cone(b, cap_ends=True, segments=sides, radius1=r, radius2=r if r2 is None else r2, depth=h)
    mesh = bpy.data.meshes.new("rod"); b.to_mesh(mesh); b.free()
    thing = add(mesh, material, sides > 8)
    thing.location = (x, y, z + h / 2)
    return thing


def ball(x, y, z, rx, ry, rz, material, rough=0, seed=0):
    b = bmesh.new()
    bmesh.ops.create_icosphere(b, subdivisions=4 if rough else 3, radius=1)
    if rough:
        for v in b.verts:
            v.co *= 1 + rough * noise.noise(v.co * 2.3 + Vector((seed, 0, 0))) + rough * .7 * noise.noise(v.co * 7 + Vector((0, seed, 0)))
    bmesh.ops.scale(b, vec=(rx, ry, rz), verts=b.verts)
    mesh = bpy.data.meshes.new("ball"); b.to_mesh(mesh); b.free()
    thing = add(mesh, material, True)
    thing.location = (x, y, z)
    return thing


def lamp(x, y, z, w, d, power, colour="#FFF4E4"):
    """Light from an area that cannot be seen itself."""
    light = bpy.data.lights.new("lamp", "AREA")
    light.shape, light.size, light.size_y, light.energy, light.color = "RECTANGLE", w, d, power, rgb(colour)[:3]
    thing = bpy.data.objects.new("lamp", light)
    thing.location = (x, y, z - .06)
    thing.visible_glossy = False
    bpy.context.collection.objects.link(thing)


def tube(x, y, z, w, d, colour="#FFF4E4", glow=7):
    box(x, y, z - .05, w, d, .05, paint(colour, glow=glow))


def sky(top="#8FB2D8", low="#E9EEF2", power=1.0, sun=0, height=35, side=-50, colour="#FFE9CC"):
    world = bpy.data.worlds.new("sky"); bpy.context.scene.world = world
    world.use_nodes = True
    nodes, links = world.node_tree.nodes, world.node_tree.links
    where, split, ramp = nodes.new("ShaderNodeTexCoord"), nodes.new("ShaderNodeSeparateXYZ"), nodes.new("ShaderNodeValToRGB")
    ramp.color_ramp.elements[0].color, ramp.color_ramp.elements[1].color = rgb(low), rgb(top)
    ramp.color_ramp.elements[1].position = .45
    links.new(where.outputs["Generated"], split.inputs[0]); links.new(split.outputs["Z"], ramp.inputs[0])
    links.new(ramp.outputs[0], nodes["Background"].inputs[0])
    nodes["Background"].inputs[1].default_value = power
    if sun:
        light = bpy.data.lights.new("sun", "SUN"); light.energy, light.angle, light.color = sun, math.radians(2), rgb(colour)[:3]
        thing = bpy.data.objects.new("sun", light)
        thing.rotation_euler = (math.radians(90 - height), 0, math.radians(side))
        bpy.context.collection.objects.link(thing)


def sign(x, y, z, text, size, material):
    curve = bpy.data.curves.new("sign", "FONT"); curve.body, curve.size, curve.align_x, curve.extrude = text, size, "CENTER", .004
    thing = bpy.data.objects.new("sign", curve); thing.location, thing.rotation_euler.x = (x, y, z), math.pi / 2
    curve.materials.append(material)
    bpy.context.collection.objects.link(thing)


def clear():
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    scene.render.engine = "CYCLES"
    scene.cycles.samples, scene.cycles.use_denoising, scene.cycles.max_bounces = (24 if DRAFT else 40), False, 6
    scene.cycles.sample_clamp_indirect, scene.cycles.caustics_reflective, scene.cycles.caustics_refractive = 3, False, False
    scene.view_settings.view_transform, scene.view_settings.look = "Filmic", "Medium High Contrast"
    scene.view_settings.exposure = -.25
    return scene


def camera():
    lens = bpy.data.cameras.new("camera"); lens.lens = LENS
    thing = bpy.data.objects.new("camera", lens)
    thing.location, thing.rotation_euler = (0, 0, HEIGHT), (math.pi / 2 - PITCH, 0, 0)
    bpy.context.collection.objects.link(thing)
    bpy.context.scene.camera = thing
    return thing


# ---- places: x to the right, y away from the camera, in metres --------------------------------------------------------
STEEL, DARK = ("#B8BEC4", .3, 1), ("#23272C", .45)


def tree(x, y, h, seed):
    rod(x, y, 0, .13, h * .5, paint("#4B3B2E", .9), .07)
    r = random.Random(seed)
    for i in range(6):
        a = i * 1.05 + r.random()
        ball(x + math.cos(a) * h * .13, y + math.sin(a) * h * .13, h * (.55 + r.random() * .28), h * .19, h * .19, h * .16,
             paint(r.choice(("#4F6B35", "#5C7A3C", "#466030")), .8, uneven=.3, scale=6), .45, seed * 9 + i)


def plant(x, y, seed):
    rod(x, y, 0, .36, .62, paint("#3A3F44", .5), .44)
    ball(x, y, 1.15, .55, .55, .6, paint("#4F6B3A", .6, uneven=.3, scale=8), .5, seed)


def bench(x, y, turn=0):
    box(x, y, .42, 2.2, .5, .07, paint("#9A7448", .5, uneven=.15), .02, turn)
    for s in (-.85, .85):
        box(x + s * math.cos(turn), y + s * math.sin(turn), 0, .08, .44, .42, paint(*DARK), 0, turn)


def hall():
    sky("#BFD3E6", "#F2F5F6", 1.6)
    box(0, 22, -.2, 24, 52, .2, tiles("#B9B6AE", "#8A8780", (1.2, 1.2), .16))
    box(0, 22, 7, 24, 52, .3, paint("#DADBD8", .8))
    for side in (-1, 1):
        box(side * 12.1, 22, 0, .2, 52, 7.2, paint("#CFCBC2" if side < 0 else "#C3C2BD", .7))
        for i in range(6):
            y = 5.5 + i * 6.5
            rod(side * 7.6, y, 0, .38, 7, paint("#E3E1DB", .45))
            box(side * 7.6, y, 0, .95, .95, .12, paint("#55585A", .4), .02)
        for i in range(5):  # shops
            y = 8.7 + i * 6.5
            box(side * 11.95, y, .1, .12, 5, 3, paint(("#F3D9AE", "#CFE3EA", "#F5E7CF", "#DDE8D6", "#F0D2BE")[i], .4, glow=1.1))
            box(side * 11.9, y, 3.15, .16, 5.2, .6, paint(("#7A2E2E", "#2B5C66", "#3B4A3A", "#28405E", "#6A4A2A")[(i + (side > 0) * 2) % 5], .4), .02)
            for k in (-1.2, 1.2):
                box(side * 11.86, y + k, .1, .1, .07, 3, paint(*DARK))
    box(0, 46, 0, 24, .1, 7, paint("#EAF2F7", .3, glow=2.6))
    for i in range(9):
        box(-12 + i * 3, 45.8, 0, .14, .2, 7, paint(*DARK))
    for z in (2.6, 4.8):
        box(0, 45.8, z, 24, .2, .12, paint(*DARK))
    for i in range(7):
        for x in (-4.4, 0, 4.4):
            tube(x, 3.5 + i * 6, 7, .35, 3.6)
    lamp(0, 20, 6.9, 10, 38, 1500)
    for x, y in ((-5.4, 8.7), (5.4, 15.2), (-5.4, 21.7)):
        bench(x, y, math.pi / 2)
    for x, y in ((-5.4, 12), (5.4, 12), (5.4, 21.7)):
        plant(x, y, int(x + y))
    box(0, 24, 4.4, 6.4, .25, 1.3, paint("#14181D", .4), .04)  # departures
    for x in (-2.4, 2.4):
        box(x, 24, 5.7, .05, .05, 1.3, paint(*DARK))
    for row in range(5):
        for x, w in ((-2.5, .6), (-.9, 1.7), (1.4, .5), (2.5, .6)):
            box(x, 23.86, 4.55 + row * .22, w, .01, .07, paint("#F4D37A" if row else "#DDE6EA", glow=2.2))


def gates():
    sky("#BFD3E6", "#F2F5F6", 1.2)
    box(0, 20, -.2, 20, 46, .2, tiles("#A9ABAA", "#7C7F80", (.9, .9), .2))
    box(0, 20, 5.2, 20, 46, .3, paint("#D5D6D3", .8))
    for side in (-1, 1):
        box(side * 10.1, 20, 0, .2, 46, 5.4, tiles("#D8DAD6", "#AEB2B0", (.9, .45), .3, .01))
        box(side * 9.96, 20, 2.0, .06, 46, .35, paint("#2E6E7E", .4))
        for i in range(4):
            box(side * 9.9, 9 + i * 7, 1.0, .1, 1.5, 2.1, paint(("#C98B4A", "#4A7CA0", "#A3B57C", "#B8626B")[(i * 3 + (side > 0)) % 4], .4, glow=.8), .02)
    box(0, 42, 0, 20, .2, 5.3, paint("#B9C2C6", .5, glow=.5))
    for i in range(6):
        for x in (-5, 0, 5):
            tube(x, 3 + i * 6.3, 5.2, 3.2, .28, "#F6F8FF")
    lamp(0, 20, 5.1, 14, 38, 1150, "#F6F8FF")
    for i in range(7):  # the barrier line
        x = -6.3 + i * 2.1
        box(x, 10.5, 0, .3, 1.9, 1.0, paint("#C9CED2", .28, .85), .06)
        box(x, 10.5, 1.0, .24, 1.7, .03, paint("#1B1F23", .2))
        box(x, 9.52, .62, .14, .02, .14, paint("#53D08A" if i != 4 else "#E2574C", glow=5), .01)
        if i < 6:
            for s in (.33, 1.77):
                box(x + s, 10.5, .25, .34, .03, .7, paint("#9FC3CC", .1), .01)
    for s in (-8.2, 8.2):
        box(s, 10.5, 0, 3.2, .06, 1.1, paint("#A9C4CC", .1)); box(s, 10.5, 1.1, 3.2, .08, .05, paint(*STEEL))
    box(0, 12.6, 3.5, 13, .2, .75, paint("#1D3A4A", .4), .03)
    for x in (-4.5, 4.5):
        box(x, 12.6, 4.2, .06, .06, 1, paint(*DARK))
    sign(0, 12.48, 3.74, "Platforms  1 - 8", .42, paint("#F3F6F7", glow=2))
    for s in (-1, 1):
        rod(s * 6, 20, 0, .4, 5.2, paint("#D8D6D0", .4)); rod(s * 6, 29, 0, .4, 5.2, paint("#D8D6D0", .4))


def car(x, y, turn, code, kind=0, lights=False):
    """A car, its front towards the camera while turn is 0; kind 1: a van."""
    body, glass, black = paint(code, .22, .35), paint("#12181D", .06), paint("#141517", .7)
    root = bpy.data.objects.new("car", None); bpy.context.collection.objects.link(root)
    parts = []
    profile = ([(-2.2, .35), (-2.22, .62), (-2.1, .82), (-1.15, .98), (-.35, 1.42), (.95, 1.45), (1.75, 1.05), (2.15, .98), (2.2, .6), (2.15, .35)],
               [(-2.4, .35), (-2.42, .75), (-2.3, 1.0), (-1.75, 1.2), (-1.15, 1.9), (2.3, 1.95), (2.4, 1.7), (2.42, .6), (2.38, .35)])[kind]
    def loft(points, half, top, material, waist=1.0):
        b = bmesh.new(); sides = []
        for s in (-1, 1):
            sides.append([b.verts.new((s * half * (1 if z <= waist else 1 - (z - waist) / (top - waist) * .2), py, z)) for py, z in points])
        b.faces.new(sides[0]); b.faces.new(list(reversed(sides[1])))
        for i in range(len(points)):
            j = (i + 1) % len(points)
            b.faces.new((sides[0][j], sides[0][i], sides[1][i], sides[1][j]))
        bmesh.ops.recalc_face_normals(b, faces=b.faces)
        mesh = bpy.data.meshes.new("shell"); b.to_mesh(mesh); b.free()
        thing = add(mesh, material, True); mesh.use_auto_smooth = True; mesh.auto_smooth_angle = math.radians(50)
        edge = thing.modifiers.new("edge", "BEVEL"); edge.width, edge.segments, edge.limit_method = .07, 4, "ANGLE"
        parts.append(thing)
    loft(profile, .9, 1.5 if not kind else 1.95, body, .95 if not kind else 1.15)
    if kind:
        parts += [box(0, -1.5, 1.3, 1.5, .6, .5, glass, .05)]
        parts[-1].rotation_euler.x = math.radians(-42)
        parts += [box(0, -.8, 1.3, 1.84, .9, .45, glass, .04), box(0, 2.4, 1.25, 1.5, .08, .5, glass, .03)]
    else:
        loft([(-1.13, 1.0), (-.38, 1.40), (-.30, 1.40), (-1.0, .98)], .80, 1.5, glass, .9)
        loft([(.98, 1.42), (1.76, 1.04), (1.66, 1.0), (.9, 1.38)], .78, 1.5, glass, .9)
        loft([(-.85, 1.0), (-.28, 1.34), (.88, 1.36), (1.45, 1.02)], .905, 1.52, glass, .95)
    front, back = (-2.2, 2.19) if not kind else (-2.4, 2.42)
    for s in (-1, 1):
        for py in (-1.38, 1.36):
            wheel = rod(0, 0, 0, .33, .22, black); wheel.rotation_euler.y = math.pi / 2; wheel.location = (s * .82, py, .33); parts.append(wheel)
            rim = rod(0, 0, 0, .2, .24, paint("#A8ADB2", .3, .9)); rim.rotation_euler.y = math.pi / 2; rim.location = (s * .825, py, .33); parts.append(rim)
        parts += [box(s * .66, front + .03, .62, .36, .1, .14, paint("#F4F6F2", .1, glow=14 if lights else .8), .04),
                  box(s * .7, back - .03, .78, .3, .1, .14, paint("#B3201C", .2, glow=5 if lights else .5), .03),
                  box(s * 1.0, -.72 if not kind else -1.1, 1.0 if not kind else 1.3, .18, .12, .14, body, .04)]
    parts += [box(0, front + .02, .42, 1.1, .08, .16, black, .03), box(0, front - .02, .50, .52, .03, .11, paint("#EDEEE9", .4)),
              box(0, back + .02, .58, .52, .03, .11, paint("#EDEEE9", .4))]
    for p in parts:
        p.parent = root
    root.location, root.rotation_euler.z = (x, y, 0), turn
    return root


def garage():
    sky("#20262C", "#20262C", .3)
    box(0, 24, -.2, 34, 56, .2, paint("#7D8082", .32, uneven=.18, scale=.7))
    box(0, 24, 4, 34, 56, .3, paint("#A9ABA9", .9, glow=.16))
    box(0, 51, 0, 34, .2, 4, paint("#C9C8C2", .8))
    box(0, 50.8, 0, 34, .1, 1.1, paint("#D8A72E", .7))
    for s in (-1, 1):
        box(s * 17, 24, 0, .2, 56, 4, paint("#BFC0BC", .85))
        for i in range(6):
            y = 6 + i * 8
            box(s * 4.6, y, 0, .6, .6, 4, paint("#C7C8C4", .8, uneven=.08), .03)
            box(s * 4.6, y, 0, .62, .62, 1.1, paint("#D8A72E", .6), .03)
            box(0, y, 3.65, 34, .5, .4, paint("#A4A6A4", .9, glow=.16))
            for k in range(3):
                box(s * 7.6, y + k * 2.67, .001, 5.2, .1, .004, paint("#E8E8E2", .6))
            sign(s * 4.6, y - .33, 1.5, "BCDEFG"[i] + ("1" if s < 0 else "2"), .42, paint("#3A4046", .6))
        for i in range(7):
            tube(s * 2.2, 3 + i * 7, 3.6, .16, 2.6, "#F1F6FF"); tube(s * 9, 5 + i * 7, 3.6, .16, 1.8, "#F1F6FF")
        lamp(s * 2.2, 24, 3.55, 1.2, 48, 700, "#F1F6FF"); lamp(s * 10, 24, 3.55, 3, 48, 560, "#F1F6FF")
    r = random.Random(4)
    colours = ("#8E959B", "#22252A", "#B9BCBD", "#2D4866", "#6A1F20", "#D9DAD8", "#46524A", "#7C6A4C")
    for s in (-1, 1):
        for i in range(11):
            if r.random() < .74:
                car(s * 7.9, 7.35 + i * 2.67, -s * math.pi / 2 + (math.pi if r.random() < .3 else 0), r.choice(colours), int(r.random() < .2))
    for y in (12, 22, 32):  # arrows
        box(1.5, y, .001, .14, 1.8, .004, paint("#E8E8E2", .6)); box(-1.5, y, .001, .14, 1.8, .004, paint("#E8E8E2", .6))
        for s, d in ((1.5, 1), (-1.5, -1)):
            for k in (-1, 1):
                box(s + k * .2, y + d * .75, .001, .12, .62, .004, paint("#E8E8E2", .6), 0, k * d * math.radians(40))


def facade(side, y, length, height, code, seed, lit=.1):
    x = side * 13.5
    box(side * 17.5, y + length / 2, 0, 8, length, height, paint(code, .85, uneven=.08, scale=1))
    r = random.Random(seed)
    floors = int((height - 4) / 3.2)
    for f in range(floors):
        for i in range(int(length / 2.6)):
            yy = y + 1.5 + i * 2.6
            glow = r.random() < lit
            box(x, yy, 4.6 + f * 3.2, .12, 1.25, 1.8, paint("#FFD9A0" if glow else "#2B3640", .08, glow=1.5 if glow else 0))
            box(x - side * .06, yy, 4.5 + f * 3.2, .2, 1.5, .1, paint("#D5D2CA", .7))
    for i in range(int(length / 5)):
        box(x, y + 2.6 + i * 5, .3, .12, 4, 2.8, paint(r.choice(("#F2D6A6", "#D4E4EA", "#F4E6CE")), .1, glow=.5 + lit))
        box(x - side * .5, y + 2.6 + i * 5, 3.3, 1.1, 4.2, .12, paint(r.choice(("#7A2E2E", "#2B5C66", "#3B4A3A", "#28405E")), .7))
    box(side * 17.5, y + length / 2, height, 8.4, length + .2, .35, paint("#8B8781", .8))


def road(wide, code="#4A4C4F", rough=.75):
    box(0, 60, -.2, wide, 140, .2, paint(code, rough, uneven=.14, scale=1.2))
    for i in range(24):
        box(0, 1 + i * 5, .001, .14, 2.4, .004, paint("#DCDCD6", .6))
    for s in (-1, 1):
        box(s * (wide / 2 - .3), 60, .001, .12, 140, .004, paint("#DCDCD6", .6))


def street():
    sky("#7FA6D0", "#DDE6EC", .8, 3.2, 38, -60)
    road(9)
    for s in (-1, 1):
        box(s * 9, 60, -.05, 9, 140, .2, tiles("#A8A59E", "#7F7D78", (.6, .6), .7, .015))
        box(s * 4.6, 60, -.05, .2, 140, .22, paint("#B9B7B2", .8))
        y = 2
        for i, (length, height) in enumerate(((18, 15), (14, 19), (20, 13), (16, 22), (22, 16), (26, 24))):
            facade(s, y, length - .3, height, ("#B08C6E", "#C9BFAE", "#8F7A6C", "#BDB3A6", "#A39A8E", "#9A8272")[(i + (s > 0) * 2) % 6], i * 2 + s, .06)
            y += length
        for i in range(6):
            tree(s * 6.2, 12 + i * 11, 6.5, i * 3 + s + 4)
            rod(s * 5.3, 7 + i * 11, 0, .07, 6, paint("#2C3236", .5, .6)); box(s * 4.9, 7 + i * 11, 6, 1.2, .25, .1, paint("#2C3236", .5))
    for i in range(9):  # crossing
        box(-3.9 + i * .98, 9.2, .001, .5, 3, .005, paint("#E4E4DE", .6))


def evening():
    sky("#3F68A6", "#E3AE94", .95)
    road(13, "#3C3F43", .36)
    for s in (-1, 1):
        box(s * 3.3, 60, .002, .12, 140, .004, paint("#C9C9C4", .6))
        box(s * 9.5, 60, -.05, 6, 140, .2, tiles("#85827C", "#5E5C58", (.6, .6), .6, .015)); box(s * 6.6, 60, -.05, .2, 140, .24, paint("#8F8D88", .8))
        y = 0
        for i, (length, height) in enumerate(((16, 18), (20, 14), (15, 24), (22, 17), (18, 27), (28, 20))):
            facade(s, y, length - .3, height, ("#77706A", "#5F6670", "#83766A", "#59616A", "#6E6A66", "#7A6C62")[(i + (s > 0) * 3) % 6], i * 5 + s, .42)
            y += length
        for i in range(8):
            y = 5 + i * 11
            rod(s * 7.1, y, 0, .08, 7, paint("#23282C", .5, .6)); box(s * 6.2, y, 7, 2, .28, .1, paint("#23282C", .5))
            tube(s * 5.7, y, 6.98, .9, .24, "#FFD7A0", 40)
            if i < 3:
                lamp(s * 5.7, y, 6.9, 1.2, .6, 650, "#FFD2A0")
        lamp(s * 5.7, 75, 6.9, 1, 70, 2600, "#FFD2A0")
        for i in range(5):
            tree(s * 8.6, 10 + i * 13, 5.5, i * 7 + s + 2)


def yard():
    sky("#8FB0D2", "#E6ECF0", .85, 3.4, 42, 40)
    box(0, 25, -.2, 70, 70, .2, paint("#8D8E8C", .8, uneven=.14, scale=.5))
    for i in range(10):
        box(-27 + i * 6, 25, -.001, .05, 70, .006, paint("#6E6F6E", .9))
    docks()


def docks():
    box(0, 34, 0, 46, 10, 8.6, paint("#C4C9CB", .6, .1)); box(0, 28.95, 6.7, 46, .1, 1.9, paint("#2C5668", .5)); box(0, 33.9, 8.6, 46.6, 10.5, .3, paint("#7E8488", .6))
    for i in range(92):
        box(-22.9 + i * .5, 28.96, 0, .06, .08, 6.7, paint("#B4BABD", .6))
    for i in range(6):
        x = -16.5 + i * 6.6
        box(x, 28.9, 1.1, 3.2, .16, 3.6, paint("#E8E9E6" if i % 3 else "#5D6B73", .5), .02)
        for k in range(6):
            box(x, 28.8, 1.2 + k * .58, 3.1, .04, .03, paint("#9FA5A8", .6))
        for s in (-1, 1):
            box(x + s * 1.85, 28.6, 1.0, .5, .7, 4, paint("#24282C", .8), .05)
        box(x, 28.6, 4.7, 4.2, .7, .45, paint("#24282C", .8), .05); box(x, 28.7, .3, 3.4, .4, .7, paint("#D8A72E", .7), .03)
        sign(x, 28.83, 7.2, str(i + 1), 1.1, paint("#F1F3F2", .6))
        for s in (-1.9, 1.9):
            box(x + s, 22.5, .001, .12, 11, .004, paint("#E3C34F", .7))
    for x, code in ((-9.9, "#DADDDC"), (9.9, "#35607A")):  # trailers at the docks
        box(x, 22.3, 1.1, 2.5, 12, 2.8, paint(code, .45), .04); box(x, 16.2, .7, 2.4, .12, .3, paint(*DARK))
        for y in (24, 25.4, 18):
            for s in (-1, 1):
                wheel = rod(0, 0, 0, .5, .35, paint("#151618", .8)); wheel.rotation_euler.y = math.pi / 2; wheel.location = (x + s * 1.05, y, .5)
    r = random.Random(9)
    for x, y, n in ((-20, 17, 5), (-21.6, 18.4, 7), (17.5, 16, 4), (19.3, 17.2, 6)):
        for i in range(n):
            box(x, y, i * .16, 1.2, .9, .13, paint("#B08A5A", .85, uneven=.2), .01, r.uniform(-.05, .05))
    for x, y in ((17.8, 19.6), (19.6, 20.1)):
        box(x, y, 0, 1.2, 1, .14, paint("#B08A5A", .85)); box(x, y, .14, 1.1, .95, 1.2, paint("#B7925F", .8), .01)


def corridor():
    sky("#BFD3E6", "#F2F5F6", .5)
    box(0, 18, -.2, 5.4, 40, .2, paint("#75808A", .5, uneven=.06, scale=30))
    box(0, 18, 3.9, 5.4, 40, .2, tiles("#ECECE9", "#C9CAC8", (.6, .6), .8, .01))
    for s in (-1, 1):
        box(s * 2.75, 18, 0, .1, 40, 4, paint("#E4E1DA" if s < 0 else "#D9DCDB", .7)); box(s * 2.68, 18, 0, .04, 40, .12, paint("#4C545B", .6))
        for i in range(7):
            y = 4.5 + i * 4.6 + (s > 0) * 2.3
            box(s * 2.66, y, 0, .08, 1.1, 2.2, paint("#9C7B55" if s < 0 else "#A58560", .45, uneven=.08), .01); box(s * 2.67, y, 0, .06, 1.26, 2.28, paint("#50585F", .5))
            box(s * 2.62, y + .4, 1.0, .08, .14, .04, paint(*STEEL)); box(s * 2.67, y + 1.1, 1.45, .04, .3, .2, paint("#2E6E7E", .4), .01)
            if i % 2:
                box(s * 2.66, y + 2.2, 1.2, .05, 1.3, .9, paint(("#C9905A", "#6F93A8", "#A5AF86")[i % 3], .6), .01)
    for i in range(9):
        tube(0, 3 + i * 4, 3.9, 1.15, .55, "#FAFBFF", 5)
    lamp(0, 18, 3.8, 1.6, 36, 560, "#FAFBFF")
    box(0, 37.9, 0, 5.4, .1, 4, paint("#DFE9EE", .3, glow=2.2))
    for x in (-1.35, 0, 1.35):
        box(x, 37.7, 0, .08, .1, 4, paint(*DARK))
    box(0, 37.7, 1.0, 5.4, .1, .08, paint(*DARK))
    plant(-2.15, 34.5, 3); plant(2.15, 34.5, 5)
    box(2.3, 9.0, 0, .55, 1.6, .8, paint("#D8D6D0", .5), .02)


def square():
    sky("#86ACD6", "#E4EBF0", .85, 3.6, 40, 55)
    box(0, 40, -.2, 90, 100, .2, tiles("#B8B2A7", "#8F8A81", (1.5, .75), .65, .014, .5))
    station()
    for s in (-1, 1):
        box(s * 36, 46, 0, 14, 40, 16, paint("#A8978A" if s < 0 else "#B7AFA2", .85))
        for f in range(4):
            for i in range(12):
                box(s * 28.95, 28 + i * 3.1, 3 + f * 3.3, .15, 1.4, 2, paint("#2F3C46", .08))


def station():
    box(0, 58, 0, 56, 10, 12, paint("#C7BCA9", .8, uneven=.06)); box(0, 58, 12, 58, 12, .7, paint("#8E867A", .8))
    for i in range(13):
        x = -24 + i * 4
        box(x, 52.9, .4, 3, .2, 7.6, paint("#34454F", .08), .02); box(x + 2, 52.7, 0, .8, .7, 9.4, paint("#D3C9B7", .75), .03)
        for z in (2.9, 5.4):
            box(x, 52.78, z, 3, .1, .09, paint("#D9D6CE", .5))
        box(x, 52.9, 9.6, 1.7, .2, 1.6, paint("#34454F", .08), .02)
    box(0, 51, 4.1, 20, 5, .3, paint("#3A4248", .4, .5), .04)
    for x in (-9, -3, 3, 9):
        rod(x, 48.9, 0, .14, 4.1, paint("#3A4248", .4, .5))
    sign(0, 48.45, 4.5, "CENTRAL STATION", 1.15, paint("#F2EFE8", .5))
    for s in (-1, 1):
        for i in range(4):
            tree(s * 11, 12 + i * 9, 6.5, i + 11 * s + 20); box(s * 11, 12 + i * 9, 0, 1.9, 1.9, .42, paint("#8C877E", .7), .04)
            if i < 3:
                bench(s * 11, 16.5 + i * 9, math.pi / 2)
            rod(s * 8.6, 16 + i * 9, 0, .06, 4.6, paint("#2C3236", .5, .6)); ball(s * 8.6, 16 + i * 9, 4.75, .24, .24, .24, paint("#F7F4EC", .3, glow=.6))


def parking():
    r = random.Random(5)
    colours = ("#8E959B", "#22252A", "#B9BCBD", "#2D4866", "#6A1F20", "#D9DAD8", "#46524A", "#7C6A4C")
    box(0, 26, .0, 38, 24, .02, paint("#55585B", .8, uneven=.12, scale=.8))
    for row, y in enumerate((17, 22.4, 33)):
        for i in range(13):
            x = -16.2 + i * 2.7
            box(x - 1.35, y, .021, .1, 5, .004, paint("#E2E2DC", .6))
            if r.random() < .72:
                car(x, y, math.pi * (row != 1) + r.uniform(-.03, .03), r.choice(colours), int(r.random() < .2))
    box(0, 56, 0, 60, 12, 17, paint("#B9AEA0", .85, uneven=.06))
    for f in range(5):
        for i in range(18):
            box(-25.5 + i * 3, 49.95, 2 + f * 3.1, 1.7, .2, 1.8, paint("#2F3C46", .08))
    for i in range(7):
        tree(-19.5 + i * 6.5, 41, 7, i + 40)


def avenue():
    box(0, 70, .0, 9, 124, .03, paint("#4A4C4F", .75, uneven=.14, scale=1.2))
    for i in range(22):
        box(0, 10 + i * 5, .031, .14, 2.4, .004, paint("#DCDCD6", .6))
    for s in (-1, 1):
        for i, (length, height) in enumerate(((18, 13), (15, 17), (22, 12), (24, 20))):
            facade(s, 17 + sum((18, 15, 22, 24)[:i]), length - .3, height, ("#B08C6E", "#C9BFAE", "#8F7A6C", "#BDB3A6")[(i + (s > 0)) % 4], i * 2 + s, .06)
        for i in range(5):
            tree(s * 6.4, 14 + i * 12, 6.5, i * 3 + s + 60)


def panorama():
    """Four places around a camera that turns."""
    sky("#86ACD6", "#E4EBF0", .85, 3.4, 42, 20)
    box(0, 0, -.2, 260, 260, .2, tiles("#B3AEA5", "#8F8A81", (1.5, .75), .7, .014, .5))
    rod(0, 0, 0, .07, 3, paint("#3A4046", .5, .5)); rod(0, 0, 0, .22, .12, paint("#3A4046", .5, .5))
    for r, code in ((6.2, "#8A8178"), (5.4, "#C2B8A8"), (2.2, "#8A8178"), (1.8, "#A9684F")):  # paving
        rod(0, 0, -.2, r, .206 - r * .001, paint(code, .7, uneven=.1, scale=2), sides=96)
    for i in range(8):
        a = (i + .5) * math.pi / 4
        bench(math.sin(a) * 7, math.cos(a) * 7, -a)
    for i, quarter in enumerate((station, parking, docks, avenue)):
        before = set(bpy.data.objects)
        quarter()
        turned = bpy.data.objects.new("quarter", None); turned.rotation_euler.z = -i * math.pi / 2
        bpy.context.collection.objects.link(turned)
        for thing in set(bpy.data.objects) - before - {turned}:
            if not thing.parent:
                thing.parent = turned
        a = math.radians(45 - i * 90)  # between two places
        for k in range(4):
            tree(math.cos(a) * (26 + k * 7) + k % 2 * 4, math.sin(a) * (26 + k * 7) - k % 2 * 4, 8, i * 9 + k + 80)


def tunnel():
    sky("#1A1E22", "#1A1E22", .2)
    road(9, "#44474A")
    for s in (-1, 1):
        box(s * 5, 55, 0, 1.4, 130, .25, paint("#A8A8A4", .8)); box(s * 5.8, 55, 0, .2, 130, 5.6, tiles("#D9DAD4", "#AFB1AD", (1.5, .75), .25, .012))
        box(s * 5.66, 55, 1.1, .05, 130, .3, paint("#D8A72E", .5))
        for i in range(16):
            tube(s * 3.1, 2 + i * 7, 5.55, .4, 2.6, "#FFE6BE")
        lamp(s * 3.1, 55, 5.5, .8, 125, 4200, "#FFE6BE")
        for i in range(4):
            box(s * 5.66, 14 + i * 22, .3, .08, 1.3, 2.3, paint("#2F8F5B", .4, glow=.7), .02)
    box(0, 55, 5.6, 12, 130, .3, paint("#8B8C89", .9))
    box(0, 119, 0, 12, .2, 5.6, paint("#DCE8F0", glow=3))


PLACES = dict(hall=hall, gates=gates, garage=garage, street=street, evening=evening, yard=yard, corridor=corridor, square=square, tunnel=tunnel)


def smooth(scene):
    """Blurs the light, but neither what it falls on nor any edge: 40 samples for each pixel are grainy."""
    scene.view_layers[0].cycles.denoising_store_passes = True
    scene.use_nodes = True
    nodes, links = scene.node_tree.nodes, scene.node_tree.links
    layers, out = nodes["Render Layers"], nodes["Composite"]

    def mix(kind, a, b):
        node = nodes.new("CompositorNodeMixRGB"); node.blend_type = kind
        links.new(a, node.inputs[1]); links.new(b, node.inputs[2])
        return node.outputs[0]
    albedo = nodes.new("CompositorNodeMixRGB"); albedo.blend_type = "ADD"
    albedo.inputs[2].default_value = (.02, .02, .02, 1); links.new(layers.outputs["Denoising Albedo"], albedo.inputs[1])
    blur = nodes.new("CompositorNodeBilateralblur"); blur.iterations, blur.sigma_color, blur.sigma_space = 3, .12, 4
    links.new(mix("DIVIDE", layers.outputs["Image"], albedo.outputs[0]), blur.inputs[0])
    links.new(mix("ADD", layers.outputs["Denoising Normal"], albedo.outputs[0]), blur.inputs[1])
    links.new(mix("MULTIPLY", blur.outputs[0], albedo.outputs[0]), out.inputs[0])


def render_place(name):
    scene = clear()
    PLACES[name]()
    camera()
    smooth(scene)
    scene.render.resolution_x, scene.render.resolution_y = 1280, 720
    if DRAFT:
        scene.render.resolution_percentage = 50
    scene.render.image_settings.file_format, scene.render.image_settings.quality = "JPEG", 84
    scene.render.filepath = str(OUT / f"{name}.jpg")
    bpy.ops.render.render(write_still=True)


def render_panorama():
    """All round, and from 20 degrees above the horizon straight down. Rendered in strips: it needs much memory."""
    from PIL import Image
    width, height, strips, scale = 12288, 3072, 6, 8 if DRAFT else 1
    whole = Image.new("RGB", (width // scale, height // scale))
    for i in range(strips):
        scene = clear()
        panorama()
        eye = camera()
        eye.location.z, eye.rotation_euler.x, eye.data.type = 4.6, math.pi / 2, "PANO"
        eye.data.cycles.panorama_type = "EQUIRECTANGULAR"
        eye.data.cycles.latitude_min, eye.data.cycles.latitude_max = math.radians(-90), math.radians(20)
        smooth(scene)
        scene.cycles.samples = 12
        render = scene.render
        render.resolution_x, render.resolution_y, render.use_border, render.use_crop_to_border = *whole.size, True, True
        render.border_min_x, render.border_max_x = i / strips, (i + 1) / strips
        render.image_settings.file_format, render.filepath = "PNG", str(TEMPORARY / f"panorama{i}.png")
        bpy.ops.render.render(write_still=True)
        whole.paste(Image.open(render.filepath).convert("RGB"), (i * whole.width // strips, 0))
    whole.save(OUT / "panorama.jpg", quality=88, optimize=True)


# ---- whoever moves --------------------------------------------------------------------------------------------------
STEPS, VIEWS = 12, (0, 180, 90)  # pictures of two steps; degrees: towards the camera, away from it, to the right
CELL_W, CELL_H, FOOT, PIXELS = 1.3, 2.2, 1.93, 84  # metres; the ground lies FOOT below the upper edge; pixels for each
PEOPLE = (  # skin, hair, jacket, trousers, shoes, long hair, bag
    ("#D9A98A", "#3A2A1E", "#2F4A66", "#2A2E36", "#16171A", False, None), ("#8D5B3C", "#15120F", "#A8432F", "#3A4250", "#E5E5E0", True, "#2B3036"),
    ("#E8BFA0", "#B98A55", "#C9B48C", "#3E4A5C", "#5A3F2C", True, None), ("#6E4630", "#12100E", "#5C6B52", "#2B2B2E", "#202124", False, "#7A5A3A"),
    ("#D7A17C", "#7C7A78", "#3A3D42", "#4A4C50", "#1B1B1D", False, None), ("#C98F69", "#211712", "#D5D7D8", "#26334A", "#C9C9C4", True, None),
    ("#E3B08E", "#5B3A22", "#D39A2D", "#34363B", "#2A2A2C", False, "#33464F"), ("#B97F58", "#1B1512", "#6B4F78", "#1F2228", "#141416", True, None))


def body(material, smooth, *parts):
    """One skin over many balls; a part is a row of (place, radii), filled up between its members."""
    b = bmesh.new()
    for row in parts:
        balls = [row[0]]
        for (p, r), (q, t) in zip(row, row[1:]):
            n = max(2, int((Vector(q) - Vector(p)).length / .03))
            balls += [(Vector(p).lerp(q, i / n), Vector(r).lerp(t, i / n)) for i in range(1, n + 1)]
        for place, radii in balls:
            new = bmesh.ops.create_icosphere(b, subdivisions=2, radius=1)["verts"]
            bmesh.ops.scale(b, vec=radii, verts=new); bmesh.ops.translate(b, vec=place, verts=new)
    mesh = bpy.data.meshes.new("body"); b.to_mesh(mesh); b.free()
    thing = add(mesh, material, True)
    skin = thing.modifiers.new("skin", "REMESH"); skin.mode, skin.voxel_size, skin.use_smooth_shade = "VOXEL", .014, True
    soft = thing.modifiers.new("soft", "SMOOTH"); soft.iterations = smooth
    return thing


def walker(look, phase, x, y, turn):
    """A person 1.75 m high in the middle of a step, walking towards -y when turn is 0."""
    skin, hair, coat, legs, shoes, long, bag = look
    def round3(r): return (r, r, r)
    limbs, low = [], 9
    for s in (-1, 1):
        a = phase + (math.pi if s > 0 else 0)
        hip = math.radians(24) * math.cos(a); knee = math.radians(6 + 50 * max(0, -math.sin(a)) ** 1.3)
        k = Vector((s * .095, -.45 * math.sin(hip), .95 - .45 * math.cos(hip)))
        f = k + Vector((0, -.43 * math.sin(hip - knee), -.43 * math.cos(hip - knee)))
        low = min(low, f.z)
        arm = -math.radians(20) * math.cos(a); bend = math.radians(16 + 12 * max(0, math.cos(a + math.pi)))
        e = Vector((s * .235, -.29 * math.sin(arm), 1.41 - .29 * math.cos(arm)))
        h = e + Vector((-s * .01, -.26 * math.sin(arm + bend), -.26 * math.cos(arm + bend)))
        limbs.append((s, k, f, e, h))
    up = .075 - low
    def at(v): return (v[0], v[1], v[2] + up)
    root = bpy.data.objects.new("walker", None); bpy.context.collection.objects.link(root)
    things = [
        body(paint(legs, .8), 4, [(at((0, 0, .96)), (.155, .11, .1))],
             *[[(at((s * .085, 0, .93)), round3(.096)), (at(k), round3(.07)), (at(f + Vector((0, 0, .03))), round3(.06))] for s, k, f, _, _ in limbs]),
        body(paint(coat, .75), 5, [(at((0, .005, .88)), (.185, .13, .06)), (at((0, 0, 1.12)), (.165, .118, .07)), (at((0, 0, 1.32)), (.185, .12, .08)),
                                  (at((0, .005, 1.42)), (.15, .08, .045))],
             *[[(at((s * .17, 0, 1.39)), round3(.064)), (at(e), round3(.055)), (at(h), round3(.043))] for s, _, _, e, h in limbs]),
        body(paint(skin, .55), 2, [(at((0, 0, 1.45)), round3(.055)), (at((0, -.01, 1.55)), round3(.05))], [(at((0, -.012, 1.625)), (.074, .09, .112))],
             [(at((0, -.095, 1.60)), (.013, .016, .02))], *[[(at(h + Vector((0, -.01, -.055))), (.033, .04, .055))] for _, _, _, _, h in limbs]),
        body(paint(hair, .6), 2, [(at((0, .01, 1.674)), (.083, .097, .08))], [(at((0, .045, 1.625)), (.076, .064, .088))],
             *([[(at((0, .05, 1.62)), (.08, .06, .09)), (at((0, .07, 1.45)), (.085, .04, .06))]] if long else [])),
        body(paint(shoes, .5), 1, *[[(at(f + Vector((0, .03, -.035))), (.044, .05, .04)), (at(f + Vector((0, -.13, -.045))), (.045, .06, .03))] for _, _, f, _, _ in limbs])]
    if bag:
        things.append(body(paint(bag, .8), 3, [(at((0, .17, 1.12)), (.14, .075, .06)), (at((0, .17, 1.33)), (.13, .07, .07))]))
    for t in things:
        t.parent = root
    root.location, root.rotation_euler.z = (x, y, 0), math.radians(turn)


def stage(scene, width, height, samples):
    """An empty ground that keeps only the shadows, under a soft light."""
    sky("#D5DFE8", "#A3A7AA", 1.15)
    lamp(-3, -4, 9, 6, 6, 900, "#FFF6EA")
    ground = box(0, 0, -.1, 400, 400, .1, paint("#8A8A88", .9)); ground.is_shadow_catcher = True
    scene.render.film_transparent, scene.cycles.samples = True, samples
    scene.render.resolution_x, scene.render.resolution_y = width, height
    scene.render.image_settings.file_format, scene.render.image_settings.color_mode = "PNG", "RGBA"


def sheet(name, pictures, cell, ground):
    """All pictures below one another, their opacity to the right: as a JPEG that is a tenth of a PNG.

    ground: the part of a cell above which no shadow falls."""
    from PIL import Image, ImageChops, ImageFilter
    pictures = [Image.open(p) for p in pictures]
    w, h = pictures[0].size
    fade, under = Image.new("L", (w, h)), Image.new("L", (w, h))  # a shadow ends before its cell does, and is dark under a body
    for x in range(0, w, cell[0]):
        for y in range(0, h, cell[1]):
            fade.paste(255, (x + 8, y + 8, x + cell[0] - 8, y + cell[1] - 8))
            under.paste(150, (x, y + int(cell[1] * ground), x + cell[0], y + cell[1]))
    fade = fade.filter(ImageFilter.GaussianBlur(4))
    whole = Image.new("RGB", (w * 2, h * len(pictures)))
    for i, p in enumerate(pictures):
        colour, alpha = p.convert("RGB"), p.getchannel("A")
        solid = ImageChops.multiply(alpha.point(lambda a: 255 if a > 190 else 0), colour.convert("L").point(lambda v: 255 if v > 9 else 0))
        solid = solid.filter(ImageFilter.MaxFilter(3))
        shadow = Image.composite(under, alpha, solid).filter(ImageFilter.GaussianBlur(2.5))  # less grain
        shadow = ImageChops.multiply(shadow.point(lambda a: max(0, a - 22)), fade)
        whole.paste(colour, (0, i * h), solid); whole.paste(Image.composite(alpha, shadow, solid).convert("RGB"), (w, i * h))
    whole.save(OUT / f"{name}.jpg", quality=75, optimize=True)


def render_people():
    pictures = []
    for i, look in enumerate(PEOPLE[:2] if DRAFT else PEOPLE):
        scene = clear()
        stage(scene, int(CELL_W * PIXELS) * STEPS, int(CELL_H * PIXELS) * len(VIEWS), 24 if DRAFT else 64)
        tilt = math.radians(14)
        for row, turn in enumerate(VIEWS):
            for step in range(STEPS):
                walker(look, 2 * math.pi * step / STEPS, (step - STEPS / 2 + .5) * CELL_W, -row * CELL_H / math.sin(tilt), turn)
        eye = camera(); eye.data.type, eye.data.ortho_scale, eye.data.clip_end = "ORTHO", STEPS * CELL_W, 500
        # The first row's ground lies FOOT below the upper edge of the picture.
        middle = FOOT - len(VIEWS) * CELL_H / 2
        eye.rotation_euler = (math.pi / 2 - tilt, 0, 0)
        eye.location = Vector((0, -math.cos(tilt), math.sin(tilt))) * 60 + Vector((0, math.sin(tilt), math.cos(tilt))) * middle
        scene.render.filepath = str(TEMPORARY / f"people{i}.png")
        bpy.ops.render.render(write_still=True)
        pictures.append(scene.render.filepath)
    sheet("people", pictures, (int(CELL_W * PIXELS), int(CELL_H * PIXELS)), .8)


DISTANCES, CARS, SPAN = (7, 10, 14, 21, 36), (("#8E959B", 0), ("#20242A", 0), ("#E2E3E1", 0), ("#274B73", 0), ("#7D1F22", 0)), 4.4


def render_cars():
    pictures = []
    for i, (code, kind) in enumerate(CARS[:1] if DRAFT else CARS):
        for side in (-1, 1):  # in the left lane towards the camera, in the right one away from it
            scene = clear()
            stage(scene, 256, 256, 24 if DRAFT else 64)
            root = car(0, 0, 0 if side < 0 else math.pi, code, kind, True)
            eye = camera()
            for k, y in enumerate(DISTANCES):
                root.location = (side * 2.2, y, 0)
                to = Vector((side * 2.2, y, .6)) - eye.location
                eye.rotation_euler = to.to_track_quat("-Z", "Y").to_euler()
                eye.data.angle = 2 * math.atan(SPAN / 2 / to.length)
                scene.render.filepath = str(TEMPORARY / f"car{i}{side}{k}.png")
                bpy.ops.render.render(write_still=True)
                pictures.append(scene.render.filepath)
    sheet("cars", pictures, (256, 256), .55)


RENDER = {name: lambda name=name: render_place(name) for name in PLACES}
RENDER.update(panorama=render_panorama, people=render_people, cars=render_cars)
if __name__ == "__main__":
    for name in [a for a in args if a != "--draft"] or RENDER:
        RENDER[name]()
