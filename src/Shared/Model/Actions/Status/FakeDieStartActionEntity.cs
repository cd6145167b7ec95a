using System.Numerics;

namespace Common;

/// <summary>The status of a character that falls over as if knocked out.</summary>
public class FakeDieStartActionEntity() : StatusActionEntity(MyActionType.FakeDieStart)
{
    public int TriggerID;
    public bool UseDefTrigger;
    public Vector3 HitDir;
    public bool IsExplosiveDie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TriggerID);
        w.Bool(ref UseDefTrigger);
        w.Vec3(ref HitDir);
        w.Bool(ref IsExplosiveDie);
    }
}
