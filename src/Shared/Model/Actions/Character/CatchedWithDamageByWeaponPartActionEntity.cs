namespace Common;

/// <summary>The action of a character that hangs on a hook and takes damage from it.</summary>
public class CatchedWithDamageByWeaponPartActionEntity : CatchedByWeaponPartActionEntity
{
    public float DamageMinDistance = 2, DamageFactor = 5;
    public int DamageEffectId;
    /// <summary>Not serialised.</summary>
    public float DamageInterval = 0.33f;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref DamageMinDistance);
        w.Float(ref DamageFactor);
        w.UInt16(ref DamageEffectId);
    }
}
