using Engine;

namespace Client;

/// <summary>Light that is only shown while the robot wakes up.</summary>
public sealed class RobotOpenLightObject : Component
{
    protected override void WhenCreated() => Obj.Active = false;

    public void Open() => Obj.Active = true;
}
