using System.Numerics;

namespace Common;

/// <summary>The action of a character that uses a skill. The sender sets its type.</summary>
public class SkillActionEntity : CharacterActionEntity
{
    public int WeaponId, SkillId;
    public Vector3 Pos;
    public Quaternion Rot;
    public List<Vector3> PosList = [];

    /// <summary>Whether the skill belongs to a weapon rather than to the character.</summary>
    public bool IsByWeapon => WeaponId > 0;

    public override void Begin(ActingEntity entity)
    {
        if (GetSkill(entity)?.SkillInfo is not { } info || entity is not CharacterEntity character) return;
        character.DecreaseAnger(info.CostAnger);
        if (info.CostEnegy > 0) character.SetEnegy(character.GetEnegy() - info.CostEnegy);
        // The cooldown of a toy's own skill counts from its start, so the skill can be used at regular intervals.
        if (!IsByWeapon && info.Cd > 0) character.LastSkillTimeDict[info.ClassId] = StartTime;
    }

    /// <summary>
    /// Starts the weapon's cooldown. Interrupting a skill saves no time, because the rest of its duration is added to the cooldown. A skill
    /// that is interrupted during its wind-up causes no cooldown.
    /// </summary>
    public override void End(ActingEntity entity)
    {
        if (GetSkill(entity)?.SkillInfo is not { } info || entity.Game!.Find<WeaponEntity>(WeaponId) is not { } weapon) return;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(StartTime);
        var duration = GetDuration(entity);
        var isInterrupted = duration < 0 || elapsed < duration;
        if (isInterrupted && elapsed <= info.IntonateLength) return;
        weapon.StartCooldown(info.Cd, entity as CharacterEntity, extraSeconds: MathF.Max(0, duration - elapsed));
    }

    public override float GetDuration(ActingEntity entity) => GetSkill(entity) switch
    {
        null => 0,
        { SkillInfo.ActionLength: < 0 } or { Speed: <= 0 } => -1,
        var skill => skill.SkillInfo.ActionLength / skill.Speed,
    };

    public override (float After, MyActionType Type)? GetTypeChange(ActingEntity entity)
    {
        if (ActionType is MyActionType.SkillEnd or MyActionType.MovableSkillEnd) return null;
        if (GetSkill(entity) is not { SkillInfo.MainActionLength: > 0 and var duration }) return null;
        var isMovable = ActionType is MyActionType.MovableSkill or MyActionType.ForceMovableSkill;
        return (duration, isMovable ? MyActionType.MovableSkillEnd : MyActionType.SkillEnd);
    }

    public override bool StopsAnger(ActingEntity entity) => GetSkill(entity)?.SkillInfo.StopAnger == true;

    SkillEntity? GetSkill(ActingEntity entity) => entity.Game?.Find<SkillEntity>(SkillId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
        w.Int32(ref SkillId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.List(ref PosList, Codecs.Vec3);
    }
}
