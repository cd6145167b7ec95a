using Engine;

namespace Client;

/// <summary>Keeps its object when the scene changes.</summary>
public sealed class DontDestroyOnLoadObj : Component
{
    protected override void WhenCreated() => Obj.KeepAcrossScenes();
}
