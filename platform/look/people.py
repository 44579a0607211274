"""People and riders for make-alarms.py, in metres: on their feet, facing -y."""
import bpy, math
import numpy as np
from heads import make_hair, make_head, rgb, worn


# ---- clothes and bodies ----------------------------------------------------------------------------------------------
def cloth(code, under=None, kind="jacket"):
    """Fabric with folds. A jacket is open over what is worn under it, and has a seam down the front."""
    key = f"cloth{code}{under}{kind}"
    if key in bpy.data.materials:
        return bpy.data.materials[key]
    m = bpy.data.materials.new(key); m.use_nodes = True
    nodes, links, s = m.node_tree.nodes, m.node_tree.links, m.node_tree.nodes["Principled BSDF"]
    s.inputs["Roughness"].default_value, s.inputs["Specular"].default_value, s.inputs["Sheen"].default_value = .88, .2, .3
    def node(kind, *inputs, operation=None):
        n = nodes.new(kind)
        if operation:
            n.operation = operation
        for i, v in enumerate(inputs):
            if isinstance(v, bpy.types.NodeSocket):
                links.new(v, n.inputs[i])
            elif v is not None:
                n.inputs[i].default_value = v
        return n.outputs[0]
    def calc(operation, a, b=0.0):
        return node("ShaderNodeMath", a, b, operation=operation)
    where = nodes.new("ShaderNodeTexCoord").outputs["Object"]
    split = nodes.new("ShaderNodeSeparateXYZ"); links.new(where, split.inputs[0])
    x, y, z = split.outputs
    colour = (*rgb(code), 1)
    folds = nodes.new("ShaderNodeTexNoise"); folds.inputs["Scale"].default_value, folds.inputs["Detail"].default_value, folds.inputs["Distortion"].default_value = 7, 2, 1.6
    links.new(where, folds.inputs["Vector"])
    weave = nodes.new("ShaderNodeTexNoise"); weave.inputs["Scale"].default_value = 420
    links.new(where, weave.inputs["Vector"])
    tone = calc("ADD", calc("MULTIPLY", folds.outputs[0], .35), .82)
    def mix(factor, a, b):
        n = nodes.new("ShaderNodeMixRGB")
        for i, v in enumerate((factor, a, b)):
            links.new(v, n.inputs[i]) if isinstance(v, bpy.types.NodeSocket) else setattr(n.inputs[i], "default_value", v)
        return n.outputs[0]
    result = mix(1.0, colour, colour)
    if under:
        front = calc("LESS_THAN", y, .0)
        aside = calc("ABSOLUTE", x)
        edge = calc("SUBTRACT", calc("MULTIPLY", calc("SUBTRACT", z, 1.17 if kind == "jacket" else 1.33), .30 if kind == "jacket" else .5), aside)
        opening = calc("MULTIPLY", front, calc("GREATER_THAN", edge, 0))
        seam = calc("MULTIPLY", front, calc("LESS_THAN", aside, .0035))
        rim = calc("MULTIPLY", front, calc("LESS_THAN", calc("ABSOLUTE", edge), .005))
        if kind == "jacket":
            result = mix(calc("MULTIPLY", calc("MAXIMUM", seam, rim), .55), result, (.01, .01, .012, 1))
        result = mix(opening, result, (*rgb(under), 1))
    tint = nodes.new("ShaderNodeVectorMath"); tint.operation = "SCALE"; links.new(result, tint.inputs[0]); links.new(tone, tint.inputs["Scale"])
    links.new(tint.outputs[0], s.inputs["Base Color"])
    bump = nodes.new("ShaderNodeBump"); bump.inputs["Strength"].default_value, bump.inputs["Distance"].default_value = .55, .035
    links.new(calc("ADD", folds.outputs[0], calc("MULTIPLY", weave.outputs[0], .02)), bump.inputs["Height"]); links.new(bump.outputs[0], s.inputs["Normal"])
    return m


def flesh(code):
    m = bpy.data.materials.get("flesh" + code)
    if not m:
        m = bpy.data.materials.new("flesh" + code); m.use_nodes = True
        s = m.node_tree.nodes["Principled BSDF"]
        s.inputs["Base Color"].default_value, s.inputs["Roughness"].default_value = (*rgb(code), 1), .5
    return m


def walking(phase, calm=1.0):
    """Where the joints of somebody are in the middle of a step."""
    pose = dict(pelvis=(0, 0, .95), neck=(0, .01, 1.43), head=(0, -.03, 1.605), nod=0, knees=[], feet=[], elbows=[], hands=[])
    for s in (-1, 1):
        a = phase + (math.pi if s > 0 else 0)
        hip = math.radians(22) * math.cos(a) * calm; knee = math.radians(5 + 46 * max(0, -math.sin(a)) ** 1.3 * calm)
        k = np.array((s * .095, -.45 * math.sin(hip), .95 - .45 * math.cos(hip)))
        pose["knees"].append(k); pose["feet"].append(k + (0, -.43 * math.sin(hip - knee), -.43 * math.cos(hip - knee)))
        arm = -math.radians(17) * math.cos(a) * calm; bend = math.radians(14 + 12 * max(0, math.cos(a + math.pi)) * calm)
        e = np.array((s * .245, .01 - .29 * math.sin(arm), 1.38 - .29 * math.cos(arm)))
        pose["elbows"].append(e); pose["hands"].append(e + (-s * .015, -.25 * math.sin(arm + bend), -.25 * math.cos(arm + bend)))
    drop = min(f[2] for f in pose["feet"]) - .075
    shift = lambda v: np.array(v, float) - (0, 0, drop)
    return {k: [shift(v) for v in p] if isinstance(p, list) else p if k == "nod" else shift(p) for k, p in pose.items()}


def dense(row):
    """More members between those of a row, so that it is even."""
    filled = [row[0]]
    for (p, r), (q, t) in zip(row, row[1:]):
        p, r, q, t = (np.array(v, float) for v in (p, r, q, t))
        n = max(1, int(np.linalg.norm(q - p) / min(.022, .9 * max(min(r), min(t)))))
        filled += [(tuple(p + (q - p) * i / n), tuple(r + (t - r) * i / n)) for i in range(1, n + 1)]
    return filled


def person(scenes, look, pose, seed=1, detail=1):
    """look: a Face with coat, legs, shoes, under, kind, bag, hat, glasses, mask, short."""
    def ball(r): return (r, r, r)
    def body(material, smooth, *parts, size=.010):
        thing = scenes.body(material, smooth, *[dense(row) for row in parts]); thing.modifiers["skin"].voxel_size = size / detail
        return thing
    f = look.female
    pelvis, neck = np.array(pose["pelvis"]), np.array(pose["neck"])
    spine = lambda t: pelvis + (neck - pelvis) * t
    shoulder = [spine(.86) + (s * (.152 if f else .176), 0, 0) for s in (-1, 1)]
    wide = .92 if f else 1
    coat, legs = cloth(look.coat, look.under, look.kind), cloth(look.legs)
    bare = flesh(look.skin)
    sides = list(zip((-1, 1), pose["knees"], pose["feet"], pose["elbows"], pose["hands"], shoulder))
    arms = [[(h_, ball(.050 if f else .057)), (e, ball(.046 if f else .052)), (e + (h - e) * (.05 if look.short else 1), ball(.036 if f else .041))] for _, _, _, e, h, h_ in sides]
    things = [body(coat, 6, [(spine(-.17), (.192, .136, .04)), (spine(.08), (.182, .128, .07)), (spine(.36), (.148 * wide, .108, .07)),
                             (spine(.74), (.172 * wide, .115, .08)), (spine(.92), (.10 * wide, .075, .05))],
                             *[[(spine(.97) + (s * .045, .01, 0), ball(.045)), (h_, ball(.05 if f else .057))] for s, _, _, _, _, h_ in sides], *arms, size=.008)]
    ring = [(spine(.99) + ((.062 if f else .070) * math.cos(a), .008 + .068 * math.sin(a), .012 + .014 * math.sin(a)), (.015, .015, .019)) for a in np.linspace(0, 2 * math.pi, 40)]
    things.append(body(cloth(look.under if look.kind == "jacket" and look.under else look.coat), 1, ring, size=.005))
    hip = [(pelvis + (0, 0, .0), (.145, .105, .09))]
    def leg(s, k, foot, to): return [(pelvis + (s * .082, 0, -.04), ball(.086)), (k, ball(.064)), (k + (foot - k) * to + (0, 0, .03), ball(.05))]
    if look.kind == "dress":
        knee = (pose["knees"][0] + pose["knees"][1]) / 2
        things.append(body(cloth(look.legs), 6, [(pelvis + (0, 0, -.06), (.165, .118, .06)), (knee + (0, 0, .02), (.20, .19, .04))]))
        things.append(body(bare, 3, *[[(k + (0, 0, .05), ball(.055)), (foot + (0, 0, .03), ball(.036))] for _, k, foot, *_ in sides]))
    else:
        things.append(body(legs, 4, hip, *[leg(s, k, foot, 1) for s, k, foot, *_ in sides]))
    if look.short:
        things.append(body(bare, 3, *[[(e, ball(.040)), (h, ball(.028))] for _, _, _, e, h, _ in sides]))
    for s, k, foot, e, h, _ in sides:
        way = (h - e) / np.linalg.norm(h - e)
        things.append(body(bare, 2, [(h + way * .03, (.026, .032, .04)), (h + way * .095, (.018, .028, .035))], [(h + way * .03 + (0, -.022, 0), ball(.012)), (h + way * .085 + (-s * .006, -.036, 0), ball(.010))], size=.007))
    things.append(body(scenes.paint(look.shoes, .5), 2, *[[(foot + (0, .03, -.035), (.044, .05, .04)), (foot + (0, -.13, -.045), (.045, .06, .03))] for _, _, foot, *_ in sides]))
    if look.bag == "pack":
        things.append(body(cloth("#2B3036"), 3, [(spine(.36) + (0, .17, 0), (.14, .075, .06)), (spine(.8) + (0, .17, 0), (.13, .07, .07))]))
        for s in (-1, 1):
            strap = [(.4, -.115, .10), (.7, -.125, .095), (.92, -.085, .09), (1.0, -.01, .085), (.95, .09, .085)]
            things.append(body(cloth("#1F2328"), 2, [(spine(t) + (s * x, y, 0), (.018, .012, .015)) for t, y, x in strap], size=.006))
    if look.bag == "hand":
        h = pose["hands"][1]
        things.append(body(scenes.paint("#5A3A28", .45), 2, [(h + (.02, -.12, -.30), (.05, .05, .10)), (h + (.02, .12, -.30), (.05, .05, .10))]))
        things.append(body(scenes.paint("#4A2E20", .45), 1, [(h + (.02, -.10, -.20), ball(.008)), (h + (.01, 0, -.08), ball(.008)), (h + (.02, .10, -.20), ball(.008))], size=.006))
    crown = bpy.data.objects.new("head", None); bpy.context.collection.objects.link(crown)
    for part in make_head(look, seed) + make_hair(look, seed) + worn(look):
        part.parent = crown
    crown.location, crown.scale, crown.rotation_euler = pose["head"], (.0098 if f else .0102,) * 3, (pose["nod"], 0, 0)
    root = bpy.data.objects.new("person", None); bpy.context.collection.objects.link(root)
    for thing in things + [crown]:
        thing.parent = root
    root.scale = (look.tall,) * 3
    return root


# ---- riders ----------------------------------------------------------------------------------------------------------
def bend(a, b, upper, lower, towards):
    """Where the knee or elbow is between a and b."""
    a, b = np.array(a, float), np.array(b, float)
    way = b - a; far = min(np.linalg.norm(way), upper + lower - .001); way /= np.linalg.norm(way)
    along = (far * far + upper * upper - lower * lower) / 2 / far
    out = np.array(towards, float) - way * np.dot(way, towards); out /= np.linalg.norm(out)
    return a + way * along + out * math.sqrt(max(upper * upper - along * along, 0))


def riding(turned):
    pedal = lambda s: (s * .10, .10 + .165 * s * math.cos(turned), .34 + .165 * s * math.sin(turned))
    pelvis, neck = np.array((0, .28, 1.06)), np.array((0, -.05, 1.44))
    feet = [np.array(pedal(s)) + (0, .04, .05) for s in (-1, 1)]
    hands = [np.array((s * .24, -.40, 1.07)) for s in (-1, 1)]
    return dict(pelvis=pelvis, neck=neck, head=neck + (0, -.055, .17), nod=math.radians(4), feet=feet, hands=hands,
                knees=[bend(pelvis + (s * .09, 0, -.02), f, .46, .44, (s * .25, -1, .4)) for s, f in zip((-1, 1), feet)],
                elbows=[bend(neck + (s * .17, .04, -.06), h, .29, .27, (s * .6, .3, -1)) for s, h in zip((-1, 1), hands)])


def bicycle(scenes, code, three=False):
    """Its front towards -y, under somebody who is riding."""
    paint, parts = scenes.paint, []
    frame, black, steel = paint(code, .3, .2), paint("#141517", .7), paint("#A9AEB3", .3, .9)
    def tube(a, b, r, material):
        a, b = np.array(a, float), np.array(b, float)
        thing = scenes.rod(0, 0, 0, r, float(np.linalg.norm(b - a)), material, sides=16)
        from mathutils import Vector
        thing.rotation_euler = Vector(b - a).to_track_quat("Z", "Y").to_euler(); thing.location = (a + b) / 2
        parts.append(thing)
    def wheel(x, y, r=.34):
        bpy.ops.mesh.primitive_torus_add(location=(x, y, r), rotation=(0, math.pi / 2, 0), major_radius=r - .02, minor_radius=.021, major_segments=64)
        parts.append(bpy.context.object); parts[-1].data.materials.append(black)
        for k in range(12):
            a = k * math.pi / 6 + .1
            tube((x, y, r), (x, y + (r - .03) * math.cos(a), r + (r - .03) * math.sin(a)), .0022, steel)
        tube((x - .05, y, r), (x + .05, y, r), .022, steel)
    crank, seat, bar, front, back = (0, .10, .34), (0, .27, .93), (0, -.34, .98), (0, -.55, .34), (0, .55, .34)
    wheel(0, -.55)
    for a, b, r in ((crank, seat, .017), ((0, .24, .82), (0, -.33, .86), .018), (crank, (0, -.36, .74), .02), (bar, (0, -.38, .68), .018),
                    (bar, (.24, -.40, 1.03), .012), (bar, (-.24, -.40, 1.03), .012)):
        tube(a, b, r, frame)
    for s in (-.05, .05):
        tube((s, -.38, .70), (s, -.55, .34), .011, frame); tube((s, .10, .34), (s, .55, .34), .010, frame); tube((s, .245, .84), (s, .55, .34), .009, frame)
    parts.append(scenes.box(0, .28, .93, .16, .26, .06, black, .03))
    parts.append(scenes.box(0, -.43, .86, .07, .04, .07, paint("#FFF3D6", glow=6), .02))
    if three:
        for s in (-1, 1):
            wheel(s * .44, .92, .30)
        tube((-.44, .92, .30), (.44, .92, .30), .02, steel); tube(crank, (0, .92, .34), .025, frame)
        parts += [scenes.box(0, .98, .50, .80, .92, .78, paint(code, .45), .04), scenes.box(0, .98, 1.28, .84, .96, .05, paint("#E2E4E2", .5), .02)]
    else:
        wheel(0, .55)
    root = bpy.data.objects.new("bicycle", None); bpy.context.collection.objects.link(root)
    for part in parts:
        part.parent = root
    return root
