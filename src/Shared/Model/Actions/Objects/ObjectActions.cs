namespace Common;

/// <summary>The action of a bubble that encloses a character. CoverCharacterActionCookie identifies the character's action.</summary>
public class BubbleCoverActionEntity() : ActionEntity(MyActionType.BubbleCover)
{
    public int CharacterId, BubbleId, CoverCharacterActionCookie;

    public override LinkedAction? Held => new(CharacterId, MyActionType.CoveredByBubble, CoverCharacterActionCookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref BubbleId);
        w.Int32(ref CoverCharacterActionCookie);
    }
}

/// <summary>The action of a bubble that stays in place.</summary>
public class BubbleNormalActionEntity() : ActionEntity(MyActionType.BubbleNormal)
{
    public int SkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
    }
}

public class MatterRegionSkillActionEntity() : ActionEntity(MyActionType.MatterRegionSkill)
{
    public int SkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
    }
}
