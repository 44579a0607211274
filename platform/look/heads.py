"""Heads with faces and hair for make-alarms.py. Lengths are centimetres; a face looks towards -y, its middle is the origin."""
import bpy, math
import numpy as np


# ---- solids: the distance of points to their surface -----------------------------------------------------------------
def egg(p, middle, radii):
    q, r = p - np.array(middle, float), np.array(radii, float)
    a, b = np.linalg.norm(q / r, axis=1), np.linalg.norm(q / r**2, axis=1)
    return a * (a - 1) / np.maximum(b, 1e-9)


def pair(p, middle, radii):
    """The same on both sides."""
    return egg(np.abs(p) * (1, 0, 0) + p * (0, 1, 1), middle, radii)


def rod(p, a, b, ra, rb):
    a, b = np.array(a, float), np.array(b, float)
    t = np.clip((p - a) @ (b - a) / ((b - a) @ (b - a)), 0, 1)
    return np.linalg.norm(p - a - t[:, None] * (b - a), axis=1) - (ra + (rb - ra) * t)


def join(a, b, soft):
    h = np.maximum(soft - np.abs(a - b), 0) / soft
    return np.minimum(a, b) - h * h * soft / 4


def cut(a, b, soft):
    return -join(-a, b, soft)


def step(x, low, high):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


# ---- a head ----------------------------------------------------------------------------------------------------------
EYE = (3.15, -6.75, 0)


class Face:
    """What makes one face differ from another; 1 is an average."""
    def __init__(self, skin="#D9A98A", hair="#3A2A1E", eyes="#4A3426", female=False, wide=1, jaw=1, nose=1, lips=1, brow=1, age=30, open=1, smile=0, style="short",
                 coat="#2F4A66", under="#D5D7D8", kind="jacket", legs="#2A2E36", shoes="#1B1C1F", short=False, bag=None, hat=None, hat_colour="#33373D", glasses=None, mask=False, beard=0, tall=1):
        self.__dict__.update(locals())


def lids(p, face):
    """How far a point before the right or left eye lies above the upper and the lower lid's edge."""
    x, z = (np.abs(p[:, 0]) - EYE[0]) / 1.5, p[:, 2] - EYE[2]
    z = z - .12 * x
    arch = np.maximum(1 - x * x, -.5)
    return z - (.56 * face.open) * (arch + .12 * arch * x * -1), z + .40 * face.open * arch, x


def skull(p, face):
    """Without nose, eyes and mouth: what hats, masks and hair lie on."""
    w, j = face.wide, face.jaw
    d = egg(p, (0, 1.2, 3.2), (7.5 * w, 9.3, 8.3))
    d = join(d, egg(p, (0, -2.4, -1.6), (6.3 * w, 6.5, 8.2)), 2.5)
    d = join(d, egg(p, (0, -2.6, -6.6), (5.3 * j, 5.2, 3.9)), 2.5)
    return d


def neck(p, face):
    r = 4.5 if face.female else 5.4
    return rod(p, (0, 2.0, -6), (0, 4.2, -20), r, r + .5)


def head(p, face):
    f, w, j, n = face.female, face.wide, face.jaw, face.nose
    d = skull(p, face)
    d = join(d, pair(p, (4.3 * w, -5.0, -2.3), (1.9, 2.2, 1.7)), 2.0)  # cheekbones
    d = join(d, pair(p, (2.4, -5.9, -4.8), (2.2, 2.3, 2.2)), 1.8)
    d = join(d, egg(p, (0, -7.0, -9.4), (1.9 if f else 2.4 * j, 1.5, 1.4)), 1.8)  # chin
    d = join(d, pair(p, (2.7, -7.35, 1.75), (2.2, .8 if f else 1.1, .75)), 1.5)  # brows
    d = cut(d, pair(p, (3.3, -9.6, -.1), (2.1, 1.75, 1.25)), 1.5)  # eye sockets
    d = join(d, neck(p, face), 2.0)
    bridge = rod(p, (0, -7.6, .9), (0, -10.0 - n * .5, -3.3), .75, .95 * n)
    tip = egg(p, (0, -10.2 - n * .5, -3.5), (1.05 * n, .95, .85))
    wings = pair(p, (1.2 * n, -9.1, -3.8), (.72, 1.05, .72))
    d = join(d, join(join(bridge, tip, .7), wings, .6), 1.1)
    d = cut(d, pair(p, (.62 * n, -9.9, -4.55), (.34, .55, .5)), .3)
    d = join(d, egg(p, (0, -6.7, -6.2), (3.1, 2.2, 2.5)), 1.6)  # around the mouth
    d = join(d, lip(p, face), .35)
    x = p[:, 0]
    corner = -6.22 + face.smile * .05 * x * x + .10 * np.cos(x * 2.1)
    mouth = np.maximum(np.hypot((p[:, 2] - corner) * 1.0, (p[:, 1] + 9.4) * .10) - .045, np.abs(x) - 2.35)
    d = cut(d, mouth, .16)
    above, below, across = lids(p, face)
    near = np.abs(across) < 1.6
    front = p[:, 1] < EYE[1] + .2
    ball = np.linalg.norm(np.c_[np.abs(p[:, 0]), p[:, 1], p[:, 2]] - np.array(EYE), axis=1)
    d = join(d, ball - 1.36, .7)
    crease = np.exp(-((above - .38) / .07) ** 2) * step(1.5 - np.abs(across), 0, .6) * front
    d = d + .05 * crease
    hole = np.maximum(np.maximum(above, -below), np.abs(across) * 1.5 - 1.5)
    d = np.where(near & front, cut(d, hole, .10), d)
    ear = pair(p, (7.35 * w, 1.6, -.5), (.62, 1.6, 2.7))
    ear = cut(ear, pair(p, (8.15 * w, .9, -.2), (.6, .9, 1.6)), .4)
    return join(d, ear, .6)


def lip(p, face):
    s, x = face.lips, np.abs(p[:, 0])
    lift = np.c_[np.zeros(len(p)), np.zeros(len(p)), face.smile * .05 * x * x]
    q = p - lift
    upper = pair(q, (.75, -8.75, -5.85), (1.5, .52 * s, .38 * s))
    return join(upper, egg(q, (0, -8.65, -6.72), (1.85, .62 * s, .47 * s)), .12)


def outline(p, hairline=0):
    """Above 0 where hair grows."""
    turn = np.degrees(np.arctan2(np.abs(p[:, 0]), -p[:, 1]))
    low = np.interp(turn, (0, 25, 45, 58, 68, 76, 84, 112, 125, 150, 180), (6.3, 6.5, 5.6, 4.2, 1.4, -.6, 3.0, 2.2, -2.5, -6.4, -7.0))
    return p[:, 2] - low - hairline * step(80 - turn, 0, 60)


def rgb(code):
    return np.array([(int(code[i:i + 2], 16) / 255) ** 2.2 for i in (1, 3, 5)])


def mesh(name, points, faces, material, colours=None):
    """faces: rows of equally many corners."""
    m = bpy.data.meshes.new(name)
    n, k = faces.shape
    m.vertices.add(len(points)); m.vertices.foreach_set("co", np.ascontiguousarray(points, np.float32).ravel())
    m.loops.add(n * k); m.loops.foreach_set("vertex_index", faces.astype(np.int32).ravel())
    m.polygons.add(n); m.polygons.foreach_set("loop_start", np.arange(0, n * k, k, dtype=np.int32))
    m.polygons.foreach_set("loop_total", np.full(n, k, np.int32)); m.polygons.foreach_set("use_smooth", np.ones(n, bool))
    if colours is not None:
        layer = m.color_attributes.new("colour", "FLOAT_COLOR", "POINT")
        layer.data.foreach_set("color", np.c_[colours, np.ones(len(colours))].astype(np.float32).ravel())
    m.update(calc_edges=True)
    m.materials.append(material)
    thing = bpy.data.objects.new(name, m)
    bpy.context.collection.objects.link(thing)
    return thing


def grid(rows, columns, closed=True):
    i, j = np.meshgrid(np.arange(rows - 1), np.arange(columns if closed else columns - 1), indexing="ij")
    k = (j + 1) % columns
    return np.stack([i * columns + j, i * columns + k, (i + 1) * columns + k, (i + 1) * columns + j], -1).reshape(-1, 4)


def march(solid, directions, t, steps):
    """How far the surface is, looked for from far away."""
    for _ in range(steps):
        t = np.maximum(t - solid(directions * t[:, None]) * .8, .5)
    return t


def rays(rows, columns, low=-89, high=89.5):
    t = np.linspace(0, 1, columns // 2 + 1)
    turn = math.pi * (.42 * t + .58 * t**3)
    s = np.linspace(-1, 1, rows)
    rise = np.radians((low + high) / 2 + (high - low) / 2 * (.55 * s + .45 * s**3))
    rise, turn = np.meshgrid(rise, turn, indexing="ij")
    return np.c_[(np.cos(rise) * np.sin(turn)).ravel(), (-np.cos(rise) * np.cos(turn)).ravel(), np.sin(rise).ravel()]


def skin(name="skin", rough=.46, scatter=.12):
    m = bpy.data.materials.new(name); m.use_nodes = True
    nodes, links, s = m.node_tree.nodes, m.node_tree.links, m.node_tree.nodes["Principled BSDF"]
    colour = nodes.new("ShaderNodeVertexColor"); colour.layer_name = "colour"
    links.new(colour.outputs[0], s.inputs["Base Color"])
    s.inputs["Roughness"].default_value, s.inputs["Specular"].default_value = rough, .4
    if scatter:
        s.inputs["Subsurface"].default_value = scatter
        s.inputs["Subsurface Radius"].default_value = (.012, .004, .002)
        links.new(colour.outputs[0], s.inputs["Subsurface Color"])
        where, noise, bump = nodes.new("ShaderNodeTexCoord"), nodes.new("ShaderNodeTexNoise"), nodes.new("ShaderNodeBump")
        noise.inputs["Scale"].default_value, noise.inputs["Detail"].default_value = 5, 6
        bump.inputs["Strength"].default_value, bump.inputs["Distance"].default_value = .18, .05
        links.new(where.outputs["Object"], noise.inputs["Vector"]); links.new(noise.outputs["Fac"], bump.inputs["Height"]); links.new(bump.outputs[0], s.inputs["Normal"])
    return m


def complexion(p, face, r):
    base, hair = rgb(face.skin), rgb(face.hair)
    c = np.tile(base, (len(p), 1))
    front = step(-p[:, 1], 1, 5)
    def blend(colour, amount):
        nonlocal c
        c = c + (colour - c) * np.clip(amount, 0, 1)[:, None]
    blush = np.exp(-pair(p, (4.2, -7.5, -3.2), (1, 1, 1)) ** 2 / 3) + np.exp(-egg(p, (0, -10.6, -3.4), (1, 1, 1)) ** 2 / 1.2) + np.exp(-pair(p, (7.9, 1, -.5), (1, 1, 2)) ** 2 / 3)
    blend(base * (1.08, .62, .55), .38 * blush)
    blend(base * (.72, .62, .62), .35 * np.exp(-pair(p, (3.1, -8, -1.25), (1.4, 1, .35)) ** 2 / .25) * front * (.5 + face.age / 60))
    blend(base * (.9, .42, .40) if face.female else base * (.86, .55, .50), (.85 if face.female else .6) * step(-lip(p, face), -.16, .0) * front)
    above, below, across = lids(p, face)
    inside = step(1.16 - np.abs(across), 0, .1) * front
    blend(rgb("#1A100C"), inside * step(.15 - np.abs(above - .02), 0, .1) * (1 if face.female else .75))
    blend(rgb("#3A2018"), inside * step(.10 - np.abs(below), 0, .08) * .4)
    # brows: short strokes along an arch
    x = np.abs(p[:, 0]); arch = 2.0 + .50 * np.sin(np.clip((x - 1.1) / 4.3, 0, 1) * math.pi * .85) - .12 * (x > 4.4) * (x - 4.4)
    thick = (.30 if face.female else .46) * face.brow * step(x, .8, 1.8) * step(5.6 - x, 0, 2.6)
    strokes = .94 + .06 * np.sin(x * 5 + p[:, 2] * 6)
    blend(hair * .8, step(thick - np.abs(p[:, 2] - arch), -.05, .22) * front * strokes * .92)
    if face.beard:
        cheek = np.interp(x, (0, 2.2, 4.5, 6.2, 7.5), (-5.1, -4.9, -4.6, -2.6, -.5))
        blend(hair * .9, face.beard * step(cheek - p[:, 2], 0, .7) * step(p[:, 2], -12.5, -10.5) * step(2.2 - p[:, 1], 0, 2) * step(lip(p, face), .05, .35))
    if face.style != "bald":
        blend(hair * .8, step(outline(p), -.25, .5))
    return c


def make_head(face, seed=1, rows=330, columns=400):
    r = np.random.default_rng(seed)
    towards = rays(rows, columns)
    def with_end(solid): return lambda p: np.maximum(solid(p), -(p[:, 2] + 19))
    t = march(with_end(lambda q: join(skull(q, face), neck(q, face), 2) - 3.5), towards, np.full(len(towards), 30.), 25)
    p = towards * march(with_end(lambda q: head(q, face)), towards, t, 30)[:, None]
    p = p.reshape(rows, -1, 3)
    p = np.concatenate((p, p[:, -2:0:-1] * (-1, 1, 1)), 1).reshape(-1, 3)  # the other half
    parts = [mesh("head", p, grid(rows, columns), skin(), complexion(p, face, r))]
    for side in (-1, 1):
        parts.append(eye(side, face))
    return parts


def eye(side, face, look=(0, 0)):
    n, k = 60, 80
    a, b = np.meshgrid(np.linspace(0, math.pi, n), np.linspace(0, 2 * math.pi, k, endpoint=False), indexing="ij")
    p = np.c_[(np.sin(a) * np.cos(b)).ravel(), -np.cos(a).ravel(), (np.sin(a) * np.sin(b)).ravel()]
    angle, turn = np.degrees(a.ravel()), b.ravel()
    white, iris = rgb("#E9E2DC"), rgb(face.eyes)
    c = np.tile(white, (len(p), 1))
    c = c + (rgb("#D9A9A0") - c) * (.4 * step(angle, 40, 75))[:, None]
    spokes = (1 + .28 * np.sin(turn * 17) + .2 * np.sin(turn * 31))[:, None] * (1.5 - angle[:, None] / 45)
    ring = step(29.5 - angle, 0, 3)[:, None]
    c = c + (iris * spokes - c) * ring
    c = c * (1 - .7 * np.exp(-((angle - 28) / 2.5) ** 2))[:, None]
    c = c * (1 - step(13.5 - angle, 0, 2) * .98)[:, None]
    p = p * (1 + .05 * step(30 - angle, 0, 18))[:, None] * 1.22
    thing = mesh("eye", p + np.array((side * EYE[0], EYE[1], EYE[2])), grid(n, k), skin("eye", .06, 0), c)
    return thing


# ---- hair ------------------------------------------------------------------------------------------------------------
SHOULDERS = (0, 4, -29), (19, 8, 7.5)
STYLES = {  # strands, length on top and at the sides, how far it stands off, how it is combed: (aside, back, down), curl
    "short": (6500, 4.2, 1.5, 1.0, (.55, .75, .1), .1),
    "back": (6500, 6.5, 2.6, 1.1, (0, 1.2, 0), .05),
    "curls": (7500, 4.5, 2.6, 2.2, (.3, .4, 0), 1.0),
    "bob": (8500, 24, 22, .9, (.8, .25, .75), .08),  # these end at one height
    "long": (9500, 36, 34, .8, (.8, .25, .75), .10),
    "waves": (9500, 36, 34, 1.1, (.8, .25, .75), .40),
}


def away(solid, p):
    e = .05
    g = np.stack([solid(p + np.eye(3)[i] * e) - solid(p - np.eye(3)[i] * e) for i in range(3)], 1)
    return g / np.maximum(np.linalg.norm(g, axis=1), 1e-9)[:, None]


def make_hair(face, seed=1, part=-2.2):
    if face.style not in STYLES:
        return []
    count, top, sides, lift, comb, curl = STYLES[face.style]
    r = np.random.default_rng(seed + 77)
    d = r.normal(size=(count * 3, 3)); d /= np.linalg.norm(d, axis=1)[:, None]
    base = lambda q: skull(q, face)
    p = d * march(base, d, np.full(len(d), 16.), 25)[:, None]
    p = p[outline(p) > r.uniform(-.1, .5, len(p))]
    if face.hat:
        p = p[p @ BRIM < 5.2]
        lift, top = lift * .55, top if top > 10 else 2
    p = p[:count]
    count = len(p)
    high = step(p[:, 2], 3, 8)
    length = (sides + (top - sides) * high) * r.uniform(.8, 1.1, count)
    off = lift * (.25 + .75 * r.uniform(0, 1, count)) * (.45 + .55 * high)
    def body(q):
        solid = join(join(base(q), neck(q, face), 1), egg(q, *SHOULDERS), 2)
        return np.minimum(solid, egg(q, (0, -7.8, -7.5), (5.2 * face.wide, 7.6, 13.5))) if top > 10 else solid  # the face stays free
    steps = 20 if top > 10 else 9
    end = {"bob": -8.5, "long": -20, "waves": -19}.get(face.style, -99) + r.uniform(-1, 1, count)
    rows = [p]
    flow = away(base, p) * (.6 if top < 10 else .1)
    for i in range(1, steps):
        t = i / (steps - 1)
        side = np.where(p[:, 0] > part, 1, -1)
        want = np.c_[side * comb[0] * step(p[:, 2], 2, 8) - p[:, 0] * .035 * step(-p[:, 2], -1, 4), np.full(count, comb[1]) * step(p[:, 2], -2, 6), -comb[2] - .5 * step(-p[:, 2], -7, 0)]
        flow = flow * .45 + want * .55
        n = away(body, p)
        inward = np.minimum((flow * n).sum(1), 0)
        move = flow - n * inward[:, None]
        move /= np.maximum(np.linalg.norm(move, axis=1), .2)[:, None]
        p = p + move * (length / (steps - 1) * step(p[:, 2] - end, 0, 3))[:, None]
        for _ in range(2):
            p = p + away(body, p) * np.maximum(off * min(1, t * 3) - body(p), 0)[:, None]
        rows.append(p)
    strands = np.stack(rows)  # (steps, count, 3)
    guides = r.choice(count, max(60, count // 14), replace=False)
    nearest = guides[np.argmin(((strands[0][:, None] - strands[0][guides][None]) ** 2).sum(2), 1)]
    pull = np.linspace(0, 1, steps)[:, None, None] * .62
    strands = strands + (strands[:, nearest] - strands) * pull
    x, y, z = np.moveaxis(strands, 2, 0)
    free = ~((np.abs(x) < 5) & (y < 2) & (z < 1)).any(0)  # none hangs before the face
    phase = r.uniform(0, 6.3, count)[nearest][None] + np.linspace(0, max(2.5, top * .5), steps)[:, None] * (3.2 if top < 10 else 1.1)
    wave = np.stack([np.cos(phase), np.sin(phase), np.cos(phase * 1.3)], 2) * curl * np.linspace(0, 1, steps)[:, None, None] ** .6
    return [tubes((strands + wave)[:, free], .055 if top > 10 else .05, rgb(face.hair), r)]


def tubes(strands, thick, colour, r, taper=.75):
    steps, count, _ = strands.shape
    along = np.gradient(strands, axis=0); along /= np.maximum(np.linalg.norm(along, axis=2), 1e-6)[:, :, None]
    a = np.cross(along, np.array((.31, .2, .93))); a /= np.maximum(np.linalg.norm(a, axis=2), 1e-6)[:, :, None]
    b = np.cross(along, a)
    width = (thick * (1 - taper * np.linspace(0, 1, steps) ** 2))[:, None, None]
    p = np.stack([strands + (a * math.cos(t) + b * math.sin(t)) * width for t in (0, 2.094, 4.189)], 2)  # (steps, count, 3, 3)
    i, j, k = np.meshgrid(np.arange(steps - 1), np.arange(count), np.arange(3), indexing="ij")
    at = lambda i, k: ((i * count + j) * 3 + k % 3).ravel()
    faces = np.stack([at(i, k), at(i, k + 1), at(i + 1, k + 1), at(i + 1, k)], 1)
    shade = (colour * r.uniform(.55, 1.35, (count, 1)))[None, :, None, :] * (.75 + .5 * np.linspace(0, 1, steps))[:, None, None, None]
    return mesh("hair", p.reshape(-1, 3), faces, skin("hair", .38, 0), np.broadcast_to(shade, p.shape).reshape(-1, 3))


# ---- what is worn on a head -------------------------------------------------------------------------------------------
TILT = math.radians(13)  # a hat sits lower at the back
BRIM = np.array((0, math.sin(TILT), math.cos(TILT)))


def make_hat(face):
    rows, columns = 60, 160
    d = rays(rows, columns, 22, 89.9).reshape(rows, -1, 3)
    d = np.concatenate((d, d[:, -2:0:-1] * (-1, 1, 1)), 1).reshape(-1, 3)
    c, s = math.cos(TILT), math.sin(TILT)
    d = np.c_[d[:, 0], d[:, 1] * c + d[:, 2] * s, -d[:, 1] * s + d[:, 2] * c]
    thick = {"helmet": 2.3, "beanie": 1.0, "cap": .75}.get(face.hat, .9)
    solid = lambda q: skull(q, face) - thick
    p = (d * march(solid, d, np.full(len(d), 18.), 25)[:, None]).reshape(rows, columns, 3)
    colour = rgb(face.hat_colour)
    shade = np.ones((rows, columns, 1))
    edge = p[:1]
    front = step(-edge[..., 1:2], 2.5, 7.5)
    out = edge * (1, 1, 0); out = out / np.linalg.norm(out, axis=2, keepdims=True)
    wide = {"cap": 6.5 * front, "hat": 4.2 + 0 * front, "beanie": -.3 + 0 * front, "helmet": -.4 + 0 * front}[face.hat]
    brim = [edge + out * wide * t - np.array((0, 0, 1)) * (.9 * t * t + .2 * t) for t in (1, .66, .33)]
    if face.hat == "cap":
        seams = np.abs(np.sin(np.arctan2(p[..., :1], p[..., 1:2]) * 3))
        shade = .35 + .65 * step(seams, .01, .07)
    if face.hat == "helmet":
        stripes = np.cos(np.arctan2(p[..., :1], 6) * 9) > .45
        shade = np.where(stripes & (np.linspace(0, 1, rows)[:, None, None] > .22), .12, 1)
    p = np.concatenate([*brim, p]); shade = np.concatenate([np.ones((3, columns, 1)) * .55, shade])
    shell = mesh("hat", p.reshape(-1, 3), grid(rows + 3, columns), skin("hat", .35 if face.hat == "helmet" else .85, 0), (colour * shade).reshape(-1, 3))
    solidify = shell.modifiers.new("thick", "SOLIDIFY"); solidify.thickness = .25
    return [shell]


def make_glasses(face):
    r, a = np.random.default_rng(1), np.linspace(0, 2 * math.pi, 60)
    round_ = lambda v: np.sign(v) * np.abs(v) ** .8
    rims, arms = [], []
    for s in (-1, 1):
        x, z = 2.55 * round_(np.cos(a)), 1.95 * round_(np.sin(a))
        rims.append(np.c_[s * 3.25 + x, -9.35 + .10 * np.maximum(np.abs(s * 3.25 + x) - 1, 0) ** 1.6, z - .35])
        arms.append(np.array([(s * (5.8 + 1.95 * t), -8.2 + 10 * t, .45) for t in np.linspace(0, 1, 60)]))
    nose = np.array([(1.5 * t - .75, -9.55 - .25 * (1 - (2 * t - 1) ** 2), .25) for t in np.linspace(0, 1, 60)])
    parts = [tubes(np.stack(rims + arms + [nose], 1), .16, rgb("#14161A"), r, 0)]
    if face.glasses == "sun":
        for rim in rims:
            middle = rim.mean(0, keepdims=True)
            p = np.concatenate([middle + (rim[:-1] - middle) * t for t in (.01, 1)])
            parts.append(mesh("lens", p, grid(2, 59), skin("lens", .08, 0), np.tile(rgb("#15181C"), (len(p), 1))))
    return parts


def make_mask(face):
    turn, rise = np.meshgrid(np.radians(np.linspace(-66, 66, 80)), np.radians(np.linspace(-52, -10, 60)))
    drop = 1 - .25 * (turn / 1.15) ** 2
    rise = rise * np.where(rise < -.55, drop, 1)
    d = np.c_[(np.cos(rise) * np.sin(turn)).ravel(), (-np.cos(rise) * np.cos(turn)).ravel(), np.sin(rise).ravel()]
    solid = lambda q: join(skull(q, face), egg(q, (0, -8.5, -5), (3.0, 3.1, 4.8)), 3) - .75
    p = d * march(solid, d, np.full(len(d), 20.), 25)[:, None]
    pleats = .82 + .18 * np.cos(rise.ravel() * 42)
    parts = [mesh("mask", p, grid(60, 80, False), skin("mask", .9, 0), rgb("#A9CBDC") * pleats[:, None])]
    cords = [np.linspace(p.reshape(60, 80, 3)[row, column], (s * 7.7 * face.wide, 1.2, -.5 + row * .03), 20) for column, s in ((0, -1), (79, 1)) for row in (4, 55)]
    return parts + [tubes(np.stack(cords, 1), .09, rgb("#E6ECEE"), np.random.default_rng(1), 0)]


def worn(face):
    return (make_hat(face) if face.hat else []) + (make_glasses(face) if face.glasses else []) + (make_mask(face) if face.mask else [])
