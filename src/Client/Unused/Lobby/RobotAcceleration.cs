using System.Numerics;
using Engine;

namespace Client;

/// <summary>Settings for a robot that reacts to the movement of the device. They have no effect.</summary>
public sealed class RobotAcceleration : Component
{
    public Vector3 myMinAccelerate;
    public float myStunTime;
    public int myStunCount;
    public string myStunAnim = "", myShakeAnim = "";
    public int myAnimLayer;
}
