/*
 * Builds a fixed scene in the constructor, which a caller then animates while the render loop
 * paints an interface over it. Toy fills the list that Animate and Paint both walk through:
 * Animate poses each toy from Time.Seconds, and Paint puts a name and a bar above it. The caller
 * has to advance the time and call Animate before a frame, otherwise the toys stand still. Floor
 * tiles, map objects and liquids are derived from the same map symbols, so changing one cell can
 * affect all three.
 */
using System.Numerics;
using Base;
using Client;
using Engine;

namespace Bench;

/// <summary>
/// A match as the game camera shows it, to measure how fast the engine draws: ten moving toys, a map with about sixty objects, and a user
/// interface of 150 elements.
/// </summary>
sealed class MatchScene : ICanvas
{
    /// <summary>
    /// One character is one cell. The lines must be equally long, because Width is taken from the
    /// first one and GetSymbol indexes the others with it: a shorter line would throw, and the end
    /// of a longer one would be ignored.
    /// </summary>
    static readonly string[] map =
    [
        "     ,,,,,,,,,     ",
        "   ,T,lB,,f,,Tl,   ",
        "  ,,fl......l,,,f  ",
        " ,T,..oo.......,,, ",
        " ,gg...oo..S...,T, ",
        ",gggK.........K,,, ",
        ",ggg........~~=~~,,",
        ",,,,##......~L=~~.,",
        ",,..P.......~~=~~.,",
        ",..C.........~=~..,",
        ",..CC..........ggg,",
        ",,,....iii....gggg,",
        " ,f,....ii..G.ggg, ",
        "  ,.......,,,,,,   ",
        "   T......,BT,     ",
    ];

    /// <summary>
    /// Start is an offset in seconds into the clip. Each toy has its own Pose, which Animate
    /// overwrites in each frame instead of allocating a new one.
    /// </summary>
    readonly List<(Model Model, BoundClip Clip, Pose Pose, float Start)> toys = [];

    public MatchScene()
    {
        var cameraObject = new SceneObject("Camera") { Tag = "MainCamera", LocalPosition = new(0, 11.6f, -12.3f) };
        // From (0, 11.6, -12.3), this direction leads to (0, .2, -.1), so the view is centred on
        // the middle of the map, about 17 units away.
        cameraObject.LocalRotation = Space.LookAlong(new(0, -11.4f, 12.2f));
        var camera = cameraObject.Add<Camera>();
        camera.FieldOfView = 26;
        (camera.Near, camera.Far) = (2, 90);
        new SceneObject("Light").Add<WorldLight>();
        LayCells();
        LayLiquids();
        Prop("Map/medallion", 0, -1, material: "Floor");

        // The arguments are x, z, yaw, clip, start frame and weapon. Different start frames keep
        // toys with the same clip from moving in step.
        Toy("mop", .95f, -.75f, 232, "smash_two", 14, "duck_hammer");
        Toy("ogle", -.75f, -1.2f, 132, "damage", 5);
        Toy("croak", -3.3f, 1.5f, 118, "throw", 9);
        Toy("yolk", 5, .5f, 215, "run_one", 4, "frying_pan");
        Toy("prickles", 5.3f, -2.9f, 230, "idle_gun", 0, "plunger_bow");
        Toy("finn", 2.75f, -2.75f, 248, "idle_gun", 10, "bubble_gun");
        // This toy is raised and shares its x and z with the first bubble below, so that it hangs
        // inside it. Move both together.
        Toy("toastie", -3.2f, -3.1f, 158, "damage", 6, height: .6f);
        Toy("ember", 2.3f, 2.5f, 142, "run_one", 0, "slap_fish");
        Toy("mop", -5.5f, 1.8f, 100, "cheer", 0);
        Toy("croak", 6.2f, 3.2f, 200, "run_one", 8, "slipper");

        Prop("Effect/bubble", -3.2f, -3.1f, 0, 2, 1.25f);
        Prop("Effect/bubble", 1.6f, -3.4f, 0, .42f, .7f);
        Prop("Effect/bubble", .55f, -3.4f, 0, .58f, .95f);
        Prop("Effect/bubble", -.9f, -3.45f, 0, .4f, .85f);
        Prop("Effect/bubble", 2.15f, -3.25f, 0, .22f, .6f);
        Prop("Weapon/grump_bomb", .15f, 2.45f, 170, 1.25f, 1.75f).Outline = true;
        // Six dots trace a throw from near the croak that plays "throw" to the bomb. k runs from
        // .11 to .81, and the dots grow from .42 to .87. At k = 1 the curve would reach (.05,
        // 1.85, 2.45), right beside the bomb at (.15, 1.75, 2.45).
        for (var i = 0; i < 6; i++)
        {
            var k = (i + .8f) / 7.2f;
            Prop("Effect/dot", -2.5f + 2.55f * k, 1.5f + .95f * k, 0, .35f + .65f * k, .75f + 3.2f * k - 2.1f * k * k);
        }
        Prop("Effect/bam", 0, -.45f, 180, 1.2f, 1.3f, tilt: -40);
        // Comes last, so that the camera and the toys exist before Paint can be called.
        RenderLoop.Add(this);
    }

    /// <summary>
    /// Paint works in screen coordinates and projects the positions of the toys itself.
    /// </summary>
    Camera? ICanvas.Camera => null;
    int ICanvas.Order => 0;

    /// <summary>
    /// If false, Paint returns at once, so that the scene can be measured without its interface.
    /// </summary>
    public bool WithInterface { get; set; } = true;

    static readonly Colour darkColour = new(.16f, .12f, .31f);

    /// <summary>
    /// Looked up once, before the constructor body runs, so the resources must be available before
    /// a scene is created.
    /// </summary>
    readonly Sprite
        button = Resources.Find<Sprite>("sprites/btn-yellow")!,
        plate = Resources.Find<Sprite>("sprites/plate")!,
        icon = Resources.Find<Sprite>("icons/house-fill")!;
    readonly Font displayFont = Resources.Find<Font>("display")!, textFont = Resources.Find<Font>("text")!;

    /// <summary>
    /// Draws 40 × 3 elements for the plates and 10 × 3 for the toys, which makes the 150. Adding a
    /// toy or a plate changes the measured load.
    /// </summary>
    void ICanvas.Paint(Painter painter)
    {
        if (!WithInterface) return;
        // Forty plates, each with an icon and a label, in rows at the top and the bottom. Each toy has a name and a health bar above it.
        for (var i = 0; i < 40; i++)
        {
            // Integer division gives the rows: 12 and 56 for the first twenty plates, then
            // Screen.Height - 56 and Screen.Height - 100.
            var height = i < 20 ? 12 + i / 10 * 44 : Screen.Height - 12 - (i - 10) / 10 * 44;
            // The tenth column starts at 16 + 9 × 126 = 1150 and ends at 1268, so a narrower
            // window would cut it off.
            var at = new Rect(16 + i % 10 * 126, height, 118, 36);
            var isButton = i % 3 == 0;
            painter.DrawSprite(isButton ? button : plate, at, Colour.White);
            painter.DrawSprite(icon, new(at.X + 6, at.Y + 6, 24, 24), new(1, .8f, .3f));
            painter.DrawText(textFont, i % 2 == 0 ? "Ready" : "12:48", 19, new(at.X + 36, at.Y + 12), isButton ? darkColour : Colour.White);
        }
        var outline = new TextOutline(5, darkColour);
        foreach (var (model, _, _, _) in toys)
        {
            var at = Camera.Main!.ToScreen(model.Obj.Position + new Vector3(0, 1.7f, 0));
            painter.FillRect(new(at.X - 41, at.Y, 82, 14), darkColour);
            // The bar has a margin of 3 on each side, so 76 would be full, and 60 shows about 79%
            // health.
            painter.FillRect(new(at.X - 38, at.Y + 3, 60, 8), new(.3f, .8f, .4f));
            // Half the text width is subtracted to centre the name. The size given to Width must
            // match the one drawn.
            painter.DrawText(
                displayFont, model.Obj.Name, 18, new(at.X - displayFont.Width(model.Obj.Name, 18) / 2, at.Y + 20), Colour.White, outline);
        }
    }

    /// <summary>Advances the animations of the toys, as their animators would.</summary>
    public void Animate()
    {
        foreach (var (model, clip, pose, start) in toys)
        {
            // The remainder makes the clip loop. With a start of .5 s and a clip of 2 s, the time
            // 1.8 s samples the clip at .3 s. The pose depends on the clock alone, not on how
            // often this is called.
            clip.Sample((float)((Time.Seconds + start) % clip.Clip.Length), pose);
            model.Apply(pose);
        }
    }

    void Toy(string name, float x, float z, float yaw, string clip, int frame, string? weapon = null, float height = 0)
    {
        var obj = new SceneObject(name) { LocalPosition = new(x, height, z), LocalAngles = new(0, yaw, 0) };
        var model = obj.Add<Model>();
        model.Clips = Resources.Find<ModelData>("Character/clips");
        model.Show(Resources.Find<ModelData>("Character/" + name));
        // Show has to come first, because the number of nodes and the rest pose are read from the
        // model that it loads.
        var pose = new Pose(model.Nodes.Length);
        pose.Set(model.File!.RestPose);
        toys.Add((model, model.FindClip(clip)!, pose, frame / 30f));
        if (weapon == null) return;
        // The weapon is a child of the toy's Weapon_R node, so it follows the animated hand.
        var held = new SceneObject(weapon, obj.Find("Weapon_R")).Add<Model>();
        held.Outline = true;
        held.Show(Resources.Find<ModelData>("Weapon/" + weapon));
    }

    static MeshRenderer Prop(
        string name, float x, float z, float yaw = 0, float size = 1, float y = 0, float tilt = 0, string? material = null)
    {
        var obj = new SceneObject(name) { LocalPosition = new(x, y, z), LocalScale = new(size), LocalAngles = new(tilt, yaw, 0) };
        var model = obj.Add<Model>();
        if (material != null) model.Material = Resources.Find<Material>(material);
        // Effects other than the bubble get the glowing material, even if the caller passed
        // another one.
        if (name.StartsWith("Effect/") && name != "Effect/bubble") model.Material = Resources.Find<Material>("Glow");
        model.Show(Resources.Find<ModelData>(name));
        return obj.FindInChildren<MeshRenderer>()!;
    }

    // ---- the map

    /// <summary>The position of the first cell.</summary>
    const float FirstX = -9, FirstZ = -6;

    /// <summary>
    /// With 19 by 15 cells, the cell centres run from -9 to 9 along x and from -6 to 8 along z.
    /// </summary>
    static int Width => map[0].Length;
    static int Depth => map.Length;

    /// <summary>Returns the symbol of a cell. The first line of the map is the far side, and everything outside is sea.</summary>
    static char GetSymbol(int x, int z) => x < 0 || z < 0 || x >= Width || z >= Depth ? ' ' : map[Depth - 1 - z][x];

    static void LayCells()
    {
        for (var z = 0; z < Depth; z++)
            for (var x = 0; x < Width; x++)
            {
                // Rotate identical objects differently.
                var turn = (x * 7 + z * 13) % 4;
                var symbol = GetSymbol(x, z);
                LayFloor(symbol, FirstX + x, FirstZ + z, isEven: (x + z) % 2 == 0);
                LayThing(symbol, FirstX + x, FirstZ + z, turn);
            }
    }

    static void LayFloor(char symbol, float x, float z, bool isEven)
    {
        // These cells show the open sea. '=' is water too, but gets a plank to walk on.
        if (symbol is ' ' or '~' or 'L') return;
        var ground = ",glfTBRb".Contains(symbol) ? "Map/lawn_" : "Map/floor_";
        var tile = ground + (isEven ? "a" : "b");
        Prop(symbol == '=' ? "Map/plank" : tile, x, z, material: "Floor");
    }

    /// <summary>
    /// Turn is 0 to 3, and each kind scales it to suit its shape: grass turns by quarters, while
    /// crates stay between -8 and 10 degrees. Symbols without a case leave the floor empty.
    /// </summary>
    static void LayThing(char symbol, float x, float z, int turn)
    {
        switch (symbol)
        {
            // The lily lies .01 above the sea, which is at -.22.
            case 'L': Prop("Map/lily", x, z, turn * 70, 1, -.21f); break;
            case 'g': Prop("Map/grass", x, z, turn * 90); break;
            case 'l': Prop("Map/grass_low", x, z, turn * 90); break;
            case 'f': Prop("Map/flowers", x, z, turn * 90); break;
            case 'T': Prop("Map/tree", x, z, turn * 40); break;
            case 'B': Prop("Map/bush", x, z, turn * 20 - 30); break;
            case '#': Prop("Map/wall", x, z); break;
            case 'P': Prop("Map/wall_post", x, z); break;
            case 'C': Prop("Map/crate", x, z, turn * 6 - 8); break;
            case 'G': Prop("Map/gift", x, z, -20); break;
            case 'K': Prop("Map/lamp", x, z).Obj.Add<Lamp>(); break;
            case 'S': Prop("Map/shop_stand", x + .5f, z); break;
        }
    }

    static void LayLiquids()
    {
        // Cells are centred on their positions, so the map's corner is half a cell further out, at
        // (-9.5, -6.5). The small height keeps puddles out of the floor's plane.
        var corner = new Vector3(FirstX - .5f, .006f, FirstZ - .5f);
        var cover = new GroundCover(Width, Depth);
        for (var x = 0; x < Width; x++)
            for (var z = 0; z < Depth; z++)
                cover.SetCover(
                    x, z, GetSymbol(x, z) switch { 'o' => GroundCoverKind.Oil, 'i' => GroundCoverKind.Ice, _ => GroundCoverKind.None });
        cover.Step(1);
        var puddles = new SceneObject("Puddles") { LocalPosition = corner }.Add<MeshRenderer>();
        puddles.Mesh = cover.Mesh;
        puddles.SharedMaterials = cover.CreateMaterials(corner.X, corner.Z);

        // Unlike in LayFloor, '=' counts as water here, so that the sea continues under the
        // planks.
        var liquids = LiquidMap.CreateTexture(
            Width, Depth, (x, z) => GetSymbol(x, z) is ' ' or '~' or 'L' or '=' ? LiquidCell.Water : LiquidCell.Land);
        var water = new Material("Game/Sea") { MainTexture = liquids };
        // Uses the same corner as the puddles, so that the liquid texture lines up with the cells.
        water.SetVector("_MapRect", LiquidMap.GetMapRect(liquids, corner.X, corner.Z));
        var sea = new SceneObject("Sea").Add<MeshRenderer>();
        sea.Mesh = Mesh.CreateFloor(90, 90, -.22f);
        sea.SharedMaterials = [water];
    }
}
