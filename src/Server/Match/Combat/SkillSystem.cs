using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Starts the skills of a match, schedules their steps and updates their ongoing effects.</summary>
sealed class SkillSystem
{
    readonly Match match;
    readonly List<SkillCast> activeCasts = [];
    readonly List<OngoingEffect> ongoingEffects = [];

    public SkillSystem(Match match)
    {
        this.match = match;
        match.Actions.Ended += (_, action, _) =>
        {
            if (activeCasts.Find(cast => cast.Action == action) is not { } cast) return;
            activeCasts.Remove(cast);
            cast.ActionEndTime = match.Scheduler.Now;
            if (cast is { Weapon: { } weapon, Action: SkillActionEntity }) match.Holding.GetUse(weapon).OnEnded(cast);
            cast.Release();
        };
        match.Actions.Ended += (_, action, _) =>
        {
            // A weapon's skill can't continue when the weapon has left the hand.
            if (action is not ArmWeaponActionEntity armed) return;
            var cast = activeCasts.Find(cast => cast.Weapon?.Id == armed.WeaponId && cast.Action is SkillActionEntity);
            if (cast != null) match.Actions.Stop(cast.Caster!, cast.Action!);
        };
    }

    /// <summary>Returns the skill that a weapon is performing. Effects such as a flying dart may continue after it.</summary>
    public SkillCast? Find(WeaponEntity weapon) => activeCasts.Find(cast => cast.Weapon == weapon);

    public SkillCast? Find(ActionEntity action) => activeCasts.Find(cast => cast.Action == action);

    /// <summary>Makes a toy use a skill, if its cooldown, energy, anger and running actions allow it.</summary>
    /// <param name="rot">Rotation at the time of the press. The toy may turn afterwards, but the skill doesn't.</param>
    /// <param name="target">The position aimed at, if any.</param>
    /// <param name="weapon">Null for the toy's own skills.</param>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Start(CharacterEntity caster, int skillId, Quaternion rot, Vector3? target = null, WeaponEntity? weapon = null)
    {
        if (CheckStart(caster, skillId, weapon) is > 0 and var errorCode) return errorCode;
        var cast = Prepare(caster, skillId, rot, target, weapon);
        var action = new SkillActionEntity
        {
            ActionType = cast.Info.ActionType, WeaponId = weapon?.Id ?? 0, SkillId = cast.Skill.Id, Pos = cast.Skill.Pos, Rot = rot,
        };
        Begin(cast, caster, action);
        match.Broadcast(MsgType.GAME_SKILL_ACTION, new SkillActionMsg { EntityId = caster.Id, Action = action, Skill = cast.Skill });
        return 0;
    }

    /// <summary>Makes a toy throw its weapon, which hits targets in its path.</summary>
    public int Throw(CharacterEntity caster, int skillId, Quaternion rot, WeaponEntity weapon)
    {
        if (SkillInfo.Find(skillId) is not { } info) return ErrCode.SKILL_NOT_EXIST;
        if (!MatchActions.CanStart(caster, MyActionType.Throw)) return ErrCode.ACTION_DISCARD;
        var cast = Prepare(caster, skillId, rot, null, weapon);
        var action = new ThrowWeaponActionEntity { Time = info.ActionLength / cast.Skill.Speed, Pos = cast.Skill.Pos, Rot = rot };
        Begin(cast, caster, action);
        match.Broadcast(
            MsgType.GAME_ACTION_WITH_ENTITY, new ActionWithEntityMsg { EntityId = caster.Id, Action = action, Entity = cast.Skill });
        return 0;
    }

    /// <summary>Starts a skill that nobody performs, such as an explosion, a dart or the impact of a thrown toy.</summary>
    /// <param name="source">The entity that gets the credit for its hits.</param>
    /// <param name="parent">The skill that caused it. Its properties, target, weapon and number of hits are passed on.</param>
    public SkillCast? Spawn(int skillId, Vector3 pos, Quaternion rot, GameEntity? source, SkillCast? parent = null, int assistant = 0,
        Vector3? target = null, WeaponEntity? weapon = null)
    {
        if (SkillInfo.Find(skillId) == null)
        {
            Host.Current.Log.Error($"There is no skill {skillId}");
            return null;
        }
        var props = parent?.Props ?? (source as CharacterEntity)?.PropDict ?? [];
        var skill = CreateSkill(skillId, pos, rot, source, props);
        (skill.AssistantId, skill.TargetPos) = (assistant, target ?? parent?.Skill.TargetPos ?? pos);
        var cast = new SkillCast(match, skill, source, props, parent) { Weapon = weapon ?? parent?.Weapon };
        match.Add(skill);
        Schedule(cast);
        return cast;
    }

    /// <summary>
    /// Spawns a skill that can hit only one toy, by marking everything else as already hit. Works only if the skill hits each target once.
    /// </summary>
    public void SpawnAgainst(CharacterEntity target, int skillId, Vector3 pos, Quaternion rot, GameEntity? source)
    {
        if (Spawn(skillId, pos, rot, source) is not { } cast) return;
        foreach (var other in match.Game.EntityDict.Values)
            if (other != target) cast.CountHit(other);
    }

    /// <summary>
    /// Deflects all enemy projectiles in a shape. They fly on in the direction of the deflecting skill and count for its source.
    /// </summary>
    public void Deflect(SkillCast deflector, Func<Vector3, bool> isInside)
    {
        foreach (var effect in ongoingEffects.ToArray())
        {
            if (effect.Cast.Faction == deflector.Faction || effect.DeflectablePos is not { } pos || !isInside(pos)) continue;
            effect.Deflect(deflector);
            End(effect);
        }
    }

    /// <summary>Creates the skill of a deflected effect that continues. The steps of the skill don't run again.</summary>
    /// <param name="origin">Position from which it would have been cast.</param>
    public SkillCast CreateDeflected(SkillCast deflected, Vector3 origin, SkillCast deflector)
    {
        var skill = CreateSkill(deflected.Info.ClassId, origin, deflector.Skill.Rot, deflector.Source, deflector.Props);
        skill.TargetPos = origin;
        match.Add(skill);
        return new SkillCast(match, skill, deflector.Source, deflector.Props) { Weapon = deflected.Weapon };
    }

    /// <summary>Adds an effect that is updated in every step until it ends.</summary>
    public void Run(OngoingEffect effect)
    {
        effect.Cast.Retain();
        ongoingEffects.Add(effect);
    }

    /// <summary>Updates the ongoing effects. An effect that fails is removed.</summary>
    public void Step()
    {
        foreach (var effect in ongoingEffects.ToArray())
        {
            // Skip effects that another one has deflected in this step.
            if (!ongoingEffects.Contains(effect)) continue;
            var isRunning = false;
            match.RunSafely($"skill {effect.Cast.Info.ClassId}", () => isRunning = !IsCancelled(effect) && effect.Step());
            if (!isRunning) End(effect);
        }
    }

    static bool IsCancelled(OngoingEffect effect) =>
        effect.Cast.IsDestroyed || effect.Info.EndOnActionEnd && effect.Cast.ActionEndTime != null;

    /// <summary>Interrupts all running skills.</summary>
    public void EndAll()
    {
        foreach (var cast in activeCasts.ToArray()) match.Actions.Stop((ActingEntity)cast.Source!, cast.Action!);
        foreach (var effect in ongoingEffects.ToArray()) End(effect);
    }

    void End(OngoingEffect effect)
    {
        if (!ongoingEffects.Remove(effect)) return;
        match.RunSafely($"skill {effect.Cast.Info.ClassId}", effect.End);
        if (effect.Info.DestroySkillOnEnd) effect.Cast.IsDestroyed = true;
        effect.Cast.Release();
    }

    int CheckStart(CharacterEntity caster, int skillId, WeaponEntity? weapon)
    {
        if (SkillInfo.Find(skillId) is not { } info)
        {
            Host.Current.Log.Error($"There is no skill {skillId}");
            return ErrCode.SKILL_NOT_EXIST;
        }
        // A weapon can't start a skill while another one runs, even if the running skill could already be interrupted.
        var isOnCooldown = weapon == null ? IsOnCooldown(caster, info) : match.Holding.GetUse(weapon).IsOnCooldown || Find(weapon) != null;
        if (isOnCooldown) return ErrCode.SKILL_CD;
        if (caster.Anger < info.CostAnger) return ErrCode.ANGER_NOT_ENOUGH;
        if (caster.GetEnegy() < info.CostEnegy) return ErrCode.ENEGY_NOT_ENOUGH;
        return MatchActions.CanStart(caster, info.ActionType) ? 0 : ErrCode.ACTION_DISCARD;
    }

    bool IsOnCooldown(CharacterEntity caster, SkillInfo info)
    {
        if (!caster.LastSkillTimeDict.TryGetValue(info.ClassId, out var lastUseTime)) return false;
        return match.Scheduler.SecondsSince(lastUseTime) < Formula.CD(caster.PropDict, info.Cd);
    }

    SkillCast Prepare(CharacterEntity caster, int skillId, Quaternion rot, Vector3? target, WeaponEntity? weapon)
    {
        var pos = match.Movement.GetPredictedPos(caster);
        var props = CombatStats.GetProps(caster, weapon);
        var skill = CreateSkill(skillId, pos, rot, caster, props);
        skill.TargetPos = target is { } aimed
            ? ClampToRange(pos, aimed, CombatStats.GetAimRange(skill.SkillInfo, caster, weapon))
            : pos + Space.Rotate(rot, skill.SkillInfo.TargetPos);
        match.AddWithoutBroadcast(skill);
        return new SkillCast(match, skill, caster, props) { Weapon = weapon };
    }

    void Begin(SkillCast cast, CharacterEntity caster, ActionEntity action)
    {
        cast.Action = action;
        activeCasts.Add(cast);
        cast.Retain();
        caster.Rot = cast.Skill.Rot;
        match.Actions.TryBegin((caster, action));
        Schedule(cast);
    }

    SkillEntity CreateSkill(int skillId, Vector3 pos, Quaternion rot, GameEntity? source, Dictionary<PropType, int> props)
    {
        var skill = (SkillEntity)GameEntityManager.Instance.CreateGameEntity(skillId)!;
        var info = skill.SkillInfo;
        (skill.Pos, skill.Rot) = (pos + Space.Rotate(rot, info.Pos), rot);
        (skill.StartTime, skill.SourceInfo) = (match.Scheduler.Now, StatusSystem.ToSourceInfo(source));
        (skill.Speed, skill.Scale) = (CombatStats.GetSkillSpeed(info, props), CombatStats.GetScale(info, props));
        skill.DurationScale = Formula.GetFloatProp(props, PropType.DurationScale);
        // While a weapon is held up, it turns with its holder.
        skill.FixRot = !info.IsSkillDown;
        if (info.SkillType == SkillType.CountDown)
            skill.CountDown = info.TriggerList.OfType<StInfoCountDown>().FirstOrDefault()?.CountDown ?? 0;
        if (info.SkillType == SkillType.Gun)
            (skill.GunDistanceScale, skill.GunFlySpeedScale, skill.GunBulletSizeScale) =
                CombatStats.GetProjectileScales(info.SkillType, props);
        return skill;
    }

    /// <summary>Schedules the steps of a skill. A skill with speed 0 does nothing until it is interrupted.</summary>
    void Schedule(SkillCast cast)
    {
        cast.Retain();
        if (cast.Skill.Speed > 0)
            foreach (var (index, step) in cast.Info.TriggerList.Index())
                if (step != null) Schedule(cast, index, step);
        cast.Release();
    }

    void Schedule(SkillCast cast, int index, SkillTriggerInfo step)
    {
        cast.Retain();
        match.Scheduler.After(step.StartTime / cast.Skill.Speed, $"skill {cast.Info.ClassId}, step {index}", () =>
        {
            try
            {
                if (!cast.ShouldRun(step)) return;
                cast.PayCost();
                SkillStep.For(step.TriggerType)?.Execute(cast, index);
            }
            finally { cast.Release(); }
        });
    }

    static Vector3 ClampToRange(Vector3 from, Vector3 to, (float Min, float Max) range)
    {
        var offset = to - from;
        var distance = offset.Length();
        var isOutside = distance < range.Min || distance > range.Max;
        return isOutside ? from + Space.NormalizeOrZero(offset) * Math.Clamp(distance, range.Min, range.Max) : to;
    }
}
