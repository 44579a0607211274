"""Cars for make-alarms.py, in metres, their front towards -y."""
import bpy, math
import numpy as np
from heads import grid, mesh, rgb, step

KINDS = {  # length, width, then outlines of the roof and of the edge under the windows, from the front to the back
    "car": (4.5, 1.80, ((0, .62), (.25, .80), (1.25, .96), (2.05, 1.42), (2.7, 1.47), (3.3, 1.42), (3.95, 1.06), (4.35, 1.0), (4.5, .85)), .94),
    "suv": (4.55, 1.88, ((0, .78), (.2, 1.0), (1.15, 1.12), (1.85, 1.64), (2.6, 1.70), (3.9, 1.64), (4.4, 1.2), (4.55, 1.0)), 1.12),
    "van": (4.9, 1.92, ((0, .8), (.2, 1.02), (.8, 1.2), (1.55, 1.86), (2.2, 1.95), (4.7, 1.93), (4.85, 1.6), (4.9, 1.1)), 1.2),
}


def material():
    m = bpy.data.materials.get("car body")
    if m:
        return m
    m = bpy.data.materials.new("car body"); m.use_nodes = True
    nodes, links, s = m.node_tree.nodes, m.node_tree.links, m.node_tree.nodes["Principled BSDF"]
    colour = nodes.new("ShaderNodeVertexColor"); colour.layer_name = "colour"
    glass = nodes.new("ShaderNodeVertexColor"); glass.layer_name = "glass"
    links.new(colour.outputs[0], s.inputs["Base Color"])
    s.inputs["Roughness"].default_value, s.inputs["Metallic"].default_value = .32, .25
    s.inputs["Clearcoat"].default_value, s.inputs["Clearcoat Roughness"].default_value = .8, .04
    pane, clear, shine = nodes.new("ShaderNodeMixShader"), nodes.new("ShaderNodeBsdfTransparent"), nodes.new("ShaderNodeBsdfGlossy")
    clear.inputs[0].default_value, shine.inputs[0].default_value, shine.inputs[1].default_value = (.82, .87, .88, 1), (.8, .85, .9, 1), .03
    fresnel = nodes.new("ShaderNodeFresnel"); fresnel.inputs[0].default_value = 1.6
    links.new(fresnel.outputs[0], pane.inputs[0]); links.new(clear.outputs[0], pane.inputs[1]); links.new(shine.outputs[0], pane.inputs[2])
    inside, dark, back = nodes.new("ShaderNodeMixShader"), nodes.new("ShaderNodeBsdfDiffuse"), nodes.new("ShaderNodeNewGeometry")
    dark.inputs[0].default_value = (.02, .02, .022, 1)
    whole = nodes.new("ShaderNodeMixShader")
    links.new(back.outputs["Backfacing"], inside.inputs[0]); links.new(s.outputs[0], inside.inputs[1]); links.new(dark.outputs[0], inside.inputs[2])
    links.new(glass.outputs[0], whole.inputs[0]); links.new(inside.outputs[0], whole.inputs[1]); links.new(pane.outputs[0], whole.inputs[2])
    links.new(whole.outputs[0], nodes["Material Output"].inputs[0])
    return m


def car(scenes, code, kind="car", plate="", lights=False, driver=None):
    """driver: colours of skin, hair and coat; belted or not."""
    length, width, roof, belt = KINDS[kind]
    rows, columns = 960, 600  # for straight lines
    cap = 130
    y = np.concatenate((np.zeros(cap), np.linspace(0, length, rows - 2 * cap), np.full(cap, length)))
    size = np.concatenate((np.linspace(0, 1, cap), np.ones(rows - 2 * cap), np.linspace(1, 0, cap)))
    soft = np.ones(9) / 9
    fine = np.linspace(-.3, length + .3, 400)
    top = np.interp(fine, *zip(*roof))
    for _ in range(3):
        top = np.convolve(np.pad(top, 4, "edge"), soft, "valid")
    top = np.interp(y, fine, top)
    ends = np.clip(1 - np.minimum(y, length - y) / .75, 0, 1)
    half = width / 2 * (1 - .20 * ends ** 2.4)
    low = .24 + .07 * ends ** 2
    edge = np.minimum(belt + .10 * (y / length - .3), top - .05)
    # half a cross-section, from under the floor to the middle of the roof
    v = np.linspace(0, 1, columns // 2 + 1)
    up = np.maximum(top - edge, 0)
    lean = np.clip(up / .45, 0, 1)
    knots = (0, .14, .19, .33, .47, .50, .72, .80, 1)
    xs = np.stack([0 * half, half * .90, half * .985, half * 1.0, half * .975, half * .955, half * (.955 - .20 * lean - .12 * (1 - lean)), half * (.72 - .04 * lean), 0 * half], 1)
    zs = np.stack([low, low, low + .07, (low + edge) / 2, edge - .03, edge, edge + up * .84, top - .012, top + .012], 1)
    x, z = np.stack([np.interp(v, knots, a) for a in xs]), np.stack([np.interp(v, knots, a) for a in zs])
    for _ in range(14):
        for a in (x, z):
            a[:, 1:-1] = (a[:, :-2] + 2 * a[:, 1:-1] + a[:, 2:]) / 4
    middle = .52
    bulge = .10 * (1 - size ** 4)
    x, z = x * size[:, None], middle + (z - middle) * size[:, None]
    depth = y + np.where(y < length / 2, -bulge, bulge)
    p = np.stack([x, np.repeat(depth[:, None], x.shape[1], 1), z], 2)
    p = np.concatenate((p, p[:, -2:0:-1] * (-1, 1, 1)), 1).reshape(-1, 3)
    v = np.concatenate((v, v[-2:0:-1]))[None].repeat(rows, 0).ravel()
    dy, slope = np.repeat(y, columns), np.repeat(np.gradient(top) / np.maximum(np.gradient(np.linspace(0, length, rows)), 1e-6), columns)
    ax, roofs, edges, fronts = np.abs(p[:, 0]), np.repeat(top, columns), np.repeat(edge, columns), np.repeat(y < .02, columns)
    tail = np.repeat(y > length - .02, columns)

    colour = np.tile(rgb(code), (len(p), 1))
    def blend(code, amount):
        nonlocal colour
        colour = colour + (rgb(code) - colour) * np.clip(amount, 0, 1)[:, None]
    def within(a, low, high, soft=.012): return step(a, low - soft, low + soft) * (1 - step(a, high - soft, high + soft))
    start, stop = roof[2][0], roof[-3][0] if kind == "car" else roof[-2][0]
    shield, flat = roof[3][0], roof[-4][0] if kind == "car" else roof[-3][0]
    glass = within(v, .515, .70, .004) * within(dy, start + .42, stop - .22) * (1 - within(dy, flat - .95, flat - .85, .006)) * (1 if kind != "van" else within(dy, 0, shield + .75))
    high = within(p[:, 2], edges + .045, roofs + .2)
    pane = within(v, .735, 1.1, .004)
    glass = np.maximum(glass, pane * within(dy, start + .09, shield - .06) * high)
    glass = np.maximum(glass, pane * within(dy, flat + .10, stop - .06) * high)
    blend("#0B0D0F", within(v, .49, .74, .004) * within(dy, start + .30, stop - .12) * (1 if kind != "van" else within(dy, 0, shield + .8)) * .9)
    blend("#0B0D0F", pane * within(dy, start + .04, shield - .01) * .9)
    for line in (start + .50, flat - .90, stop - .45):  # doors
        blend("#08090A", within(dy, line - .006, line + .006, .005) * within(v, .17, .49, .01) * .75)
    blend("#08090A", within(dy, start + .02, start + .05, .006) * within(v, .6, 1.1, .01) * .6)
    blend("#101214", step(.175 - v, 0, .02) * np.repeat(size > .97, columns))
    h = roof[0][1]
    nose = fronts | (dy < .3)
    blend("#0A0B0C", nose * within(ax, -1, .40) * within(p[:, 2], h - .08, h + .045))
    blend("#0A0B0C", nose * within(ax, -1, .52 - (p[:, 2] - .27) * .6) * within(p[:, 2], .30, .385))
    blend("#15181A", nose * within(ax, .60, .76) * within(p[:, 2], .32, .42))
    blend("#08090A", within(ax - .54 + dy * .08, -.004, .004, .006) * within(dy, .10, start - .02) * within(v, .5, 1.1) * .35)  # edges of the bonnet
    blend("#B9BEC2", nose * within(ax, -1, .40) * within(p[:, 2], h - .022, h - .010, .004) * .8)
    lamp = step(1 - np.hypot((ax - width * .385) / .20, (p[:, 2] - h - .02 - (ax - .6) * .12) / .075), 0, .15)
    blend("#0D0F11", nose * step(1 - np.hypot((ax - width * .385) / .225, (p[:, 2] - h - .02 - (ax - .6) * .12) / .095), 0, .12))
    blend("#AEB6BB", nose * lamp)
    for at in (.33, .435):
        blend("#FBFAF2", nose * step(1 - np.hypot((ax - width * at) / .062, (p[:, 2] - h - .02 - (ax - .6) * .12) / .052), 0, .2))
    back = tail | (dy > length - .25)
    blend("#8E1512", back * within(ax, width * .30, width * .5) * within(p[:, 2], .80, .95))
    arches = np.zeros(len(p))
    for axle in (.83, length - .95):
        far = np.hypot(dy - axle, p[:, 2] - .33)
        arch = (v < .47) * step(.385 - far, 0, .01) * (ax > width * .36)
        blend("#060707", arch); arches = np.maximum(arches, arch)
    p[:, 0] -= np.sign(p[:, 0]) * arches * .16
    shell = mesh("shell", p - (0, length / 2, 0), grid(rows, columns)[:, ::-1], material(), colour)
    layer = shell.data.color_attributes.new("glass", "FLOAT_COLOR", "POINT")
    layer.data.foreach_set("color", np.repeat(np.clip(glass, 0, 1), 4).astype(np.float32))
    parts = [shell]
    paint, box, rod = scenes.paint, scenes.box, scenes.rod
    for s in (-1, 1):
        for axle in (.83, length - .95):
            for r, w, m in ((.325, .22, paint("#141517", .8)), (.215, .225, paint("#9BA0A5", .3, .9)), (.19, .23, paint("#33373B", .4, .6)), (.06, .24, paint("#9BA0A5", .3, .9))):
                wheel = rod(0, 0, 0, r, w, m, sides=40); wheel.rotation_euler.y = math.pi / 2
                wheel.location = (s * (width / 2 - .125), axle - length / 2, .33); parts.append(wheel)
            for k in range(5):
                spoke = box(0, 0, 0, .235, .05, .38, paint("#9BA0A5", .3, .9)); spoke.location = (s * (width / 2 - .125), axle - length / 2, .33)
                spoke.rotation_euler.x = k * math.pi / 5; parts.append(spoke)
        parts.append(box(s * (width / 2 + .06), start + .45 - length / 2, belt + .02, .20, .10, .14, paint(code, .3, .3), .045))
        if lights:
            parts.append(box(s * width * .38, -length / 2 - .085, h + .0, .12, .02, .04, paint("#FFF6DE", glow=9), .01))
    for front in (-1, 1):
        at = -length / 2 - .125 if front < 0 else length / 2 + .125
        z = h - .215 if front < 0 else .62
        parts.append(box(0, at, z, .52, .015, .115, paint("#F1F2EE", .35), .006))
        text = plate and letters(plate, front, at, z)
        if text:
            parts.append(text)
    parts += [box(0, .2, .45, width * .8, length * .5, .05, paint("#1A1C1E", .9)), box(0, start + .25 - length / 2, belt - .12, width * .78, .35, .10, paint("#1C1E21", .8), .04)]
    seats = start + 1.15 - length / 2
    for s in (-.37, .37):
        parts.append(box(s, seats + .18, .5, .46, .16, belt + .12 - .5, paint("#24272A", .8), .06)); parts.append(box(s, seats + .18, belt + .13, .24, .11, .16, paint("#24272A", .8), .05))
    if driver:
        face, hair, coat, belted = driver
        z = belt - .02
        parts += [scenes.body(paint(coat, .85, glow=.07), 3, [((.37, seats, z - .28), (.20, .12, .14)), ((.37, seats, z), (.19, .10, .07))], [((.55, seats - .02, z - .02), (.05,) * 3), ((.50, seats - .34, z - .10), (.045,) * 3)]),
                  scenes.body(paint(face, .5, glow=.08), 2, [((.37, seats - .02, z + .10), (.05,) * 3), ((.37, seats - .04, z + .24), (.072, .088, .108))], [((.49, seats - .38, z - .09), (.04,) * 3)]),
                  scenes.body(paint(hair, .7), 2, [((.37, seats - .01, z + .29), (.082, .092, .075))])]
        if belted:
            strap = [(.54 - .34 * t, seats - .10 - .06 * math.sin(t * 3), z + .03 - .34 * t) for t in np.linspace(0, 1, 30)]
            parts.append(scenes.body(paint("#C4C8CB", .7, glow=.1), 1, [(p, (.022, .012, .022)) for p in strap]))
    root = bpy.data.objects.new("car", None); bpy.context.collection.objects.link(root)
    for part in parts:
        part.parent = root
    return root


def letters(text, side, at, z):
    curve = bpy.data.curves.new("plate", "FONT"); curve.body, curve.size, curve.align_x, curve.extrude, curve.offset = text, .118, "CENTER", .001, .0016
    font = "/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-Bold.ttf"
    curve.font = bpy.data.fonts.load(font, check_existing=True)
    thing = bpy.data.objects.new("plate", curve)
    thing.location, thing.rotation_euler = (0, at + side * .009, z + .017), (math.pi / 2, 0, 0 if side < 0 else math.pi)
    m = bpy.data.materials.get("plate") or bpy.data.materials.new("plate")
    m.diffuse_color = (0, 0, 0, 1); m.use_nodes = True; m.node_tree.nodes["Principled BSDF"].inputs["Base Color"].default_value = (.01, .01, .012, 1)
    curve.materials.append(m)
    bpy.context.collection.objects.link(thing)
    return thing
