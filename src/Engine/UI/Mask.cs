namespace Engine;

/// <summary>Shows what lies below its object only within the object's rectangle, or within the shape of a sprite.</summary>
public sealed class Mask : Component, INeedsArea
{
    public Sprite? Shape;
}
