namespace Common;

/// <summary>The action of a character that hangs on a hook. When it ends, the catcher's action ends too.</summary>
public class CatchedByWeaponPartActionEntity() : ActionEntity(MyActionType.Catched)
{
    public SourceInfo? SourceInfo;
    public int CatchWeaponId, CatchCookie;
    public float DropDelay;
    public int EndActionId;
    public float Cd;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Source(ref SourceInfo);
        w.Int32(ref CatchWeaponId);
        w.Int32(ref CatchCookie);
        w.Float(ref DropDelay);
        w.Int32(ref EndActionId);
        w.Float(ref Cd);
    }
}
