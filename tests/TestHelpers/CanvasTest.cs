using System.Numerics;
using Engine;

namespace TestHelpers;

/// <summary>Base class of tests that need a canvas without a window, and simulated input from pointer and keyboard.</summary>
public abstract class CanvasTest : EngineTest
{
    protected readonly SceneObject canvas;

    protected CanvasTest()
    {
        Screen.Resize(1280, 720);
        canvas = new SceneObject("canvas");
        canvas.Add<Canvas>();
    }

    protected static SceneObject AddBox(string name, SceneObject parent, float x, float y, float width, float height)
    {
        var box = new SceneObject(name, parent);
        box.Add<Image>();
        box.Area!.SizeDelta = new(width, height);
        box.Area.AnchoredPosition = new(x, y);
        return box;
    }

    /// <summary>Sends an input event. Positions are relative to the middle of the screen.</summary>
    protected static void SendInput(InputKind kind, float x = 0, float y = 0, Key key = Key.None, string text = "") =>
        Input.Push(new(kind, 0, new Vector2(640 + x, 360 + y), 0, key, text));

    protected static void Click(float x = 0, float y = 0)
    {
        SendInput(InputKind.PointerDown, x, y);
        SendInput(InputKind.PointerUp, x, y);
        Loop.Run(0.1);
    }

    protected static void Type(string text)
    {
        SendInput(InputKind.Text, text: text);
        Loop.Run(0.1);
    }

    /// <summary>Presses and releases the keys one after the other.</summary>
    protected static void Press(params Key[] keys)
    {
        foreach (var key in keys)
        {
            SendInput(InputKind.KeyDown, key: key);
            SendInput(InputKind.KeyUp, key: key);
            Loop.Run(0.1);
        }
    }
}
