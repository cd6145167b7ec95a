using Engine;

namespace Client;

/// <summary>Events for presses and releases anywhere on the screen, for example to close a bubble on any touch.</summary>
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
        // Ignore touches with several fingers.
        if (Input.Touches.Count != 1) return;
        foreach (var touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began) OnMouseDown?.Invoke();
            else if (touch.Phase == TouchPhase.Ended) OnMouseUp?.Invoke();
    }
}
