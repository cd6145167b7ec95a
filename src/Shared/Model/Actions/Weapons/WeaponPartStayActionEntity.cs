using System.Numerics;

namespace Common;

/// <summary>The action of a weapon whose part stays with a character and heals it.</summary>
public class WeaponPartStayActionEntity() : WeaponActionEntity(MyActionType.WeaponPartStay)
{
    public override MyActionType? RequiredType => MyActionType.WeaponArmed;

    public int CureCharacterId, CureEffectId;
    /// <summary>Not serialised.</summary>
    public Vector3 StartPos;
    /// <summary>Not serialised.</summary>
    public float BackSpeed;
    /// <summary>Not serialised.</summary>
    public int BackEffectId, BackSourceTriggerId, LinkedActionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CureCharacterId);
        w.Int32(ref CureEffectId);
    }
}
