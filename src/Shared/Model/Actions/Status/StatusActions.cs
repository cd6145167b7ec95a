namespace Common;

public class FrozenActionEntity() : StatusActionEntity(MyActionType.Freeze);
public class HideActionEntity() : StatusActionEntity(MyActionType.Hide);
public class InDeepWaterActionEntity() : StatusActionEntity(MyActionType.InDeepWater);
public class PlaceC4ActionEntity() : StatusActionEntity(MyActionType.PlaceC4);
public class DisposeC4ActionEntity() : StatusActionEntity(MyActionType.DisposeC4);

/// <summary>A status with the id of an action that starts when the status ends.</summary>
public class EndActionOnStatusActionEntity : StatusActionEntity
{
    public int ActionOnEnd;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ActionOnEnd);
    }
}

/// <summary>The status of a character that has been flattened.</summary>
public class FlatActionEntity() : StatusActionEntity(MyActionType.Flat)
{
    public int EndTrigger;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EndTrigger);
    }
}

public class CoveredByBubbleActionEntity() : StatusActionEntity(MyActionType.CoveredByBubble)
{
    public int AdditionAction, BubbleId;

    public override LinkedAction? Holder => new(BubbleId, MyActionType.BubbleCover);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref AdditionAction);
        w.Int32(ref BubbleId);
    }
}

/// <summary>A status that absorbs a limited amount of damage, except damage of the excluded types.</summary>
public class ProtectActionEntity() : StatusActionEntity(MyActionType.Shield)
{
    public int ProtectValue;
    public List<DamageType> ExcludeDamageType;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ProtectValue);
        w.List(ref ExcludeDamageType, Codecs.Int32);
    }
}

/// <summary>A status that prevents the listed statuses from starting.</summary>
public class ShieldActionEntity() : StatusActionEntity(MyActionType.Shield)
{
    public List<MyActionType> FilterStatusList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref FilterStatusList, Codecs.Name);
    }
}

/// <summary>A status that deals damage at intervals, as defined by a hit step of a skill.</summary>
public class TickDamageActionEntity : StatusActionEntity
{
    public int SkillId, HitTriggerIndex;
    public float IntervalTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref SkillId);
        w.Byte(ref HitTriggerIndex);
        w.Float(ref IntervalTime);
    }
}

/// <summary>A status that casts a skill when it starts.</summary>
public class SkillOnStartActionEntity() : StatusActionEntity(MyActionType.Poison)
{
    public int SkillId;
    public bool DestroySkillWhenActionEnd;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
        w.Bool(ref DestroySkillWhenActionEnd);
    }
}

/// <summary>A status that casts a skill when it ends.</summary>
public class SkillOnEndActionEntity() : StatusActionEntity(MyActionType.DieSkill)
{
    public int SkillId, BreakSkillID;
    public bool BreakTimeOffset;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
        w.Int32(ref BreakSkillID);
        w.Bool(ref BreakTimeOffset);
    }
}

/// <summary>The status of a character that gets up after lying as if knocked out.</summary>
public class RebornActionEntity() : StatusActionEntity(MyActionType.Reborn)
{
    public int RebornHP;
    public float FakeStartTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref RebornHP);
        w.Float(ref FakeStartTime);
    }
}

/// <summary>An action that adds statuses for a while.</summary>
public class AdditionStatusActionEntity() : TimedActionEntity(MyActionType.AdditionStatus)
{
    public List<MyActionType> ActionTypes = [];
    public int AdditionActionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref ActionTypes, Codecs.Int16, CollectionOptions.CountAsByte);
        w.Int32(ref AdditionActionId);
    }
}

/// <summary>A status that changes in steps.</summary>
public class StepStatusActionEntity : ActionEntity
{
    public int StepStatusIndex, Step;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref StepStatusIndex);
        w.Byte(ref Step);
    }
}
