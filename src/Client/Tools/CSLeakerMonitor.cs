using Engine;

namespace Client;

/// <summary>After each scene change, logs the tracked textures of other scenes that are still in memory.</summary>
public sealed class CSLeakerMonitor : Component
{
    /// <summary>Whether a scene has been loaded since the last check.</summary>
    bool myDoneOnce;

    protected override void WhenCreated() => this.Listen(typeof(Scenes), nameof(Scenes.Loaded), HandleSceneLoaded);
    void HandleSceneLoaded(string scene) => myDoneOnce = true;

    protected override void LateFrame()
    {
        if (!myDoneOnce) return;
        myDoneOnce = false;
        foreach (var name in Texture.GetLoadedNames())
            if (name.Contains(CSLeaker.LEAK_HEAD) && !name.Contains(CSLeaker.LEAK_HEAD + Scenes.Current)) Loop.Log.Error("严重内存泄露:" + name);
    }
}
