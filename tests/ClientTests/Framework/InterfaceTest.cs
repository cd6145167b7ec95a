using System.Numerics;
using Client;
using Engine;
using EngineTests;

namespace ClientTests.Framework;

/// <summary>A screen with a window manager, without a window of its own, and a pointer that the test moves.</summary>
public abstract class InterfaceTest : EngineTest
{
    protected readonly SceneObject canvas, normalLayer, topLayer;
    protected readonly WindowManager manager;

    protected InterfaceTest()
    {
        ComponentCatalogue.Add(typeof(WindowManager).Assembly);
        Screen.Resize(1280, 720);
        canvas = new SceneObject("canvas");
        canvas.Add<Canvas>();
        (normalLayer, topLayer) = (Layer("normal"), Layer("top"));
        manager = new SceneObject("windows").Add<WindowManager>();
        manager.myLayerNormal = normalLayer;
        manager.myLayerTop = topLayer;
    }

    SceneObject Layer(string name)
    {
        var layer = Box(name, canvas, 0, 0, 1280, 720);
        layer.Get<Image>()!.Enabled = false;
        return layer;
    }

    protected static SceneObject Box(string name, SceneObject under, float x, float y, float width, float height)
    {
        var box = new SceneObject(name, under);
        box.Add<Image>();
        (box.Area!.SizeDelta, box.Area.AnchoredPosition) = (new(width, height), new(x, y));
        return box;
    }

    /// <summary>Points are seen from the middle of the screen.</summary>
    protected static void Point(InputKind kind, float x = 0, float y = 0)
    {
        Input.Push(new(kind, 0, new Vector2(640 + x, 360 + y)));
        Loop.Step(0.02);
    }

    protected static void Click(float x = 0, float y = 0)
    {
        Point(InputKind.PointerDown, x, y);
        Point(InputKind.PointerUp, x, y);
        Loop.Run(0.1);
    }
}
