/*
 * Prepares what the interface tests share: two full-size layers on the inherited canvas, a window
 * manager that uses them, and a sound manager. The constructor runs before that of a derived test,
 * so fields and layers are ready there.
 */
using Client;
using Engine;
using EngineTests;

namespace ClientTests.Framework;

/// <summary>A screen with a window manager.</summary>
public abstract class InterfaceTest : CanvasTest
{
    protected readonly SceneObject normalLayer, topLayer;
    protected readonly WindowManager manager;

    protected InterfaceTest()
    {
        // Templates name client components as elements, so their assembly is registered before any
        // test loads one.
        ComponentCatalogue.Add(typeof(WindowManager).Assembly);
        (normalLayer, topLayer) = (Layer("normal"), Layer("top"));
        manager = new SceneObject("windows").Add<WindowManager>();
        manager.myLayerNormal = normalLayer;
        manager.myLayerTop = topLayer;
        // The object is activated only after the sound manager has its source.
        var sounds = new SceneObject("sounds") { Active = false };
        var source = sounds.Add<AudioSource>();
        sounds.Add<SoundManager>().myAudioSource = source;
        sounds.Active = true;
    }

    SceneObject Layer(string name)
    {
        var layer = Box(name, canvas, 0, 0, 1280, 720);
        layer.Get<Image>()!.Enabled = false;
        return layer;
    }

    /// <summary>Moves or presses the pointer and lets a frame pass.</summary>
    protected static void Point(InputKind kind, float x = 0, float y = 0)
    {
        Do(kind, x, y);
        Loop.Step(0.02);
    }
}
