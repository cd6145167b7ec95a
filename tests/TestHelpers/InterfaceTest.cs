/*
 * Sets up what interface tests share: two full-size layers on the canvas, a window manager that
 * uses them and a sound manager. Derived tests then call SendPointer, which also steps the loop so
 * that the input takes effect.
 */
using Client;
using Engine;

namespace TestHelpers;

/// <summary>Base class of tests that need a canvas with a window manager.</summary>
public abstract class InterfaceTest : CanvasTest
{
    protected readonly SceneObject normalLayer, topLayer;
    protected readonly WindowManager manager;

    protected InterfaceTest()
    {
        ComponentCatalogue.Add(typeof(WindowManager).Assembly);
        (normalLayer, topLayer) = (CreateLayer("normal"), CreateLayer("top"));
        manager = new SceneObject("windows").Add<WindowManager>();
        manager.myLayerNormal = normalLayer;
        manager.myLayerTop = topLayer;
        // The object stays inactive until its manager has an audio source, so activation finds the
        // two already linked.
        var sounds = new SceneObject("sounds") { Active = false };
        var source = sounds.Add<AudioSource>();
        sounds.Add<SoundManager>().myAudioSource = source;
        sounds.Active = true;
    }

    SceneObject CreateLayer(string name)
    {
        var layer = AddBox(name, canvas, 0, 0, 1280, 720);
        layer.Get<Image>()!.Enabled = false;
        return layer;
    }

    /// <summary>Sends a pointer event and runs one frame.</summary>
    protected static void SendPointer(InputKind kind, float x = 0, float y = 0)
    {
        SendInput(kind, x, y);
        Loop.Step(0.02);
    }
}
