using System.Numerics;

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

/// <summary>A status that stacks. Each tier adds the same properties again.</summary>
public class TierStatusActionEntity : StatusActionEntity
{
    public int Tier = 1, MaxTier;

    public override Dictionary<PropType, int> Props
    {
        get
        {
            var props = base.Props;
            foreach (var type in PropKeys) props[type] *= Tier;
            return props;
        }
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Tier);
        w.Byte(ref MaxTier);
    }
}

/// <summary>A countdown that casts a skill when it ends.</summary>
public class CountDownActionEntity() : StatusActionEntity(MyActionType.Status)
{
    public int SkillId, BreakSkillID;
    public bool BreakTimeOffset;
    public int CountDown;
    public float CrazyCountRate = 0.3f;
    public List<int> CountDownList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
        w.Int32(ref BreakSkillID);
        w.Bool(ref BreakTimeOffset);
        w.Byte(ref CountDown);
        w.Float(ref CrazyCountRate);
        w.List(ref CountDownList, Codecs.Byte, CollectionOptions.CountAsByte);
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

/// <summary>
/// An action that adds properties from a level table. It interpolates between the rows of two levels, and moves from one towards the other
/// over time.
/// </summary>
public class AdditionPropActionEntity() : CharacterActionEntity(MyActionType.AdditionProp)
{
    public string LevelType;
    public int MinLevel, MaxLevel;
    public float StartPercent, TargetPercent, Interval, Speed, RestoreSpeed;
    public Dictionary<PropType, int> PropDict = [];

    /// <summary>Applies the current values. Call it repeatedly to make them change over time.</summary>
    public override void Hold(ActingEntity entity)
    {
        var speed = StartPercent > TargetPercent ? -MathF.Abs(Speed) : MathF.Abs(Speed);
        var percent = Math.Clamp(StartPercent + TimeManager.Instance.CalcTimeElapsed(StartTime) * speed, 0, 1);
        if (NumericalManager.Instance.GetPropPercent(LevelType, MinLevel, MaxLevel, percent) is not { } props) return;
        Formula.ScaleProp(props, PropType.MaxHp, Formula.GetFloatProp(PropDict, PropType.BuffMaxHPScale));
        Formula.ScaleProp(props, PropType.AttackScale, Formula.GetFloatProp(PropDict, PropType.BuffDamageScale));
        if (speed > 0 && PropDict.TryGetValue(PropType.HPAdditionScale, out var size)) props[PropType.HPAdditionScale] = size;
        ((CharacterEntity)entity).SetActionProp(Cookie, props);
    }

    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).RemoveActionProp(Cookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref LevelType);
        w.Int32(ref MinLevel);
        w.Int32(ref MaxLevel);
        w.Float(ref StartPercent);
        w.Float(ref TargetPercent);
        w.Float(ref Interval);
        w.Float(ref Speed);
        w.Float(ref RestoreSpeed);
        w.Dict(ref PropDict, Codecs.Int32, Codecs.Int32);
    }
}

/// <summary>An action that adds the properties of one level for a while.</summary>
public class AdditionPropLevelActionEntity : CharacterTimedActionEntity
{
    public string LevelType;
    public int Level;
    public Dictionary<PropType, int> PropDict = [];

    public override void Hold(ActingEntity entity)
    {
        if (NumericalManager.Instance.GetLevelProp(Level, "_" + LevelType) is not { } props) return;
        Formula.ScaleProp(props, PropType.MaxHp, Formula.GetFloatProp(PropDict, PropType.BuffMaxHPScale));
        if (Level > 0 && PropDict.TryGetValue(PropType.HPAdditionScale, out var size)) props[PropType.HPAdditionScale] = size;
        ((CharacterEntity)entity).SetActionProp(Cookie, props);
    }

    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).RemoveActionProp(Cookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref LevelType);
        w.Int32(ref Level);
        w.Dict(ref PropDict, Codecs.Int32, Codecs.Int32);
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
