using Engine;

namespace Client;

/// <summary>Tells of every press and release, wherever it is: for what closes with any touch.</summary>
public sealed class LobbyGlobalInput : Component
{
    public static LobbyGlobalInput? Instance { get; private set; }

    public event Action? OnMouseDown, OnMouseUp;

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void EachFrame()
    {
        // Further fingers don't count.
        if (Input.Touches.Count != 1) return;
        foreach (var touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began) OnMouseDown?.Invoke();
            else if (touch.Phase == TouchPhase.Ended) OnMouseUp?.Invoke();
    }
}
