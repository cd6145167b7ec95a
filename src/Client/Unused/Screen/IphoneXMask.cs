/*
 * Makes the mask reachable through the static Instance, which is set on creation and null again
 * after destruction.
 */
using Engine;

namespace Client;

/// <summary>Covers the part of the screen with the notch.</summary>
public sealed class IphoneXMask : Component
{
    public SceneObject? myMask;

    public static IphoneXMask? Instance { get; private set; }

    /// <summary>
    /// Without a mask object, this reads as false and setting it has no effect.
    /// </summary>
    public bool MaskEnable
    {
        get => myMask is { Active: true };
        set { if (myMask != null) myMask.Active = value; }
    }

    protected override void WhenCreated() => Instance = this;
    protected override void WhenDestroyed() => Instance = null;
}
