using Engine;

namespace Client;

/// <summary>A light that is only there while the robot wakes.</summary>
public sealed class RobotOpenLightObject : Component
{
    protected override void WhenCreated() => Obj.Active = false;

    public void Open() => Obj.Active = true;
}
