using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The part follows a character.</summary>
public class WeaponPartFlyTraceAction : WeaponPartFlyAction
{
    MyCharacter? myTraceCharacter;

    protected override void StartImpl()
    {
        myTraceCharacter = Find<MyCharacter>(((WeaponPartFlyTraceActionEntity)myEntity).TraceId);
        base.StartImpl();
    }

    protected override void UpdateImpl()
    {
        if (myTraceCharacter.IsAlive()) TurnTo(myTraceCharacter.Obj.Position);
        base.UpdateImpl();
    }

    void TurnTo(Vector3 target)
    {
        var toTarget = (target - myFlyEntity.StartPos) with { Y = 0 };
        if (toTarget.LengthSquared() > Const.Epsilon) myFlyEntity.Rot = Space.LookAlong(toTarget);
    }
}
