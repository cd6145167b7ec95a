using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Begins the skills of a match, puts their steps into the agenda and moves what goes on for longer.</summary>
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
            cast.ActionEnd = match.Scheduler.Now;
            if (cast is { Weapon: { } weapon, Action: SkillActionEntity }) match.Holding.UseOf(weapon).OnEnded(cast);
            cast.Release();
        };
        match.Actions.Ended += (_, action, _) =>
        {
            // What has left his hand can't go on there.
            if (action is not ArmWeaponActionEntity armed) return;
            var cast = activeCasts.Find(cast => cast.Weapon?.Id == armed.WeaponId && cast.Action is SkillActionEntity);
            if (cast != null) match.Actions.Stop(cast.Caster!, cast.Action!);
        };
    }

    /// <summary>The skill that a weapon carries out now. One may go on after its action, as a dart flies on.</summary>
    public SkillCast? Find(WeaponEntity weapon) => activeCasts.Find(cast => cast.Weapon == weapon);

    public SkillCast? Find(ActionEntity action) => activeCasts.Find(cast => cast.Action == action);

    /// <summary>Lets a toy use a skill, if its cool-down, its energy, its anger and what it does allow it.</summary>
    /// <param name="look">The direction of the press. The toy may turn meanwhile, the skill doesn't.</param>
    /// <param name="target">The place that was aimed at.</param>
    /// <param name="weapon">None for the toy's own skills.</param>
    /// <returns>0, or the code that refuses it.</returns>
    public int Start(CharacterEntity caster, int skillId, Quaternion look, Vector3? target = null, WeaponEntity? weapon = null)
    {
        if (CheckStart(caster, skillId, weapon) is > 0 and var refusal) return refusal;
        var cast = Prepare(caster, skillId, look, target, weapon);
        var action = new SkillActionEntity
        {
            ActionType = cast.Info.ActionType, WeaponId = weapon?.Id ?? 0, SkillId = cast.Skill.Id, Pos = cast.Skill.Pos, Rot = look,
        };
        Begin(cast, caster, action);
        match.Broadcast(MsgType.GAME_SKILL_ACTION, new SkillActionMsg { EntityId = caster.Id, Action = action, Skill = cast.Skill });
        return 0;
    }

    /// <summary>Lets a toy throw what it holds. The skill hits on the way.</summary>
    public int Throw(CharacterEntity caster, int skillId, Quaternion look, WeaponEntity weapon)
    {
        if (SkillInfo.Find(skillId) is not { } info) return ErrCode.SKILL_NOT_EXIST;
        if (!MatchActions.CanStart(caster, MyActionType.Throw)) return ErrCode.ACTION_DISCARD;
        var cast = Prepare(caster, skillId, look, null, weapon);
        var action = new ThrowWeaponActionEntity { Time = info.ActionLength / cast.Skill.Speed, Pos = cast.Skill.Pos, Rot = look };
        Begin(cast, caster, action);
        match.Broadcast(MsgType.GAME_ACTION_WITH_ENTITY, new ActionWithEntityMsg { EntityId = caster.Id, Action = action, Entity = cast.Skill });
        return 0;
    }

    /// <summary>A skill that nobody carries out: a bang, a dart, a toy that flies into others.</summary>
    /// <param name="by">For whom it counts.</param>
    /// <param name="parent">The skill that it comes from: properties, aim and the count of hits go along.</param>
    public SkillCast? Spawn(int skillId, Vector3 place, Quaternion look, GameEntity? by, SkillCast? parent = null, int assistant = 0,
        Vector3? target = null, WeaponEntity? weapon = null)
    {
        if (SkillInfo.Find(skillId) == null)
        {
            Host.Current.Log.Error($"There is no skill {skillId}");
            return null;
        }
        var props = parent?.Props ?? (by as CharacterEntity)?.PropDict ?? [];
        var skill = Make(skillId, place, look, by, props);
        (skill.AssistantId, skill.TargetPos) = (assistant, target ?? parent?.Skill.TargetPos ?? place);
        var cast = new SkillCast(match, skill, by, props, parent) { Weapon = weapon ?? parent?.Weapon };
        match.Add(skill);
        Schedule(cast);
        return cast;
    }

    /// <summary>The same for a single toy: what else is there isn't hit. The skill must hit everybody only once.</summary>
    public void SpawnAgainst(CharacterEntity target, int skillId, Vector3 place, Quaternion look, GameEntity? by)
    {
        if (Spawn(skillId, place, look, by) is not { } cast) return;
        foreach (var other in match.Game.EntityDict.Values)
            if (other != target) cast.Count(other);
    }

    /// <summary>All that flies in a shape and can be turned round goes where a blow leads, and belongs to whoever has struck it.</summary>
    public void Deflect(SkillCast by, Func<Vector3, bool> isIn)
    {
        foreach (var part in ongoingEffects.ToArray())
        {
            if (part.Cast.Faction == by.Faction || part.DeflectablePos is not { } place || !isIn(place)) continue;
            part.Deflect(by);
            End(part);
        }
    }

    /// <summary>The skill of something that flies on after it was turned round. None of its steps is done again.</summary>
    /// <param name="place">From where it would have been cast.</param>
    public SkillCast CreateDeflected(SkillCast turned, Vector3 place, SkillCast by)
    {
        var skill = Make(turned.Info.ClassId, place, by.Skill.Rot, by.Source, by.Props);
        skill.TargetPos = place;
        match.Add(skill);
        return new SkillCast(match, skill, by.Source, by.Props) { Weapon = turned.Weapon };
    }

    /// <summary>Lets something of a skill go on: it is moved in each step until it is over.</summary>
    public void Run(OngoingEffect part)
    {
        part.Cast.Retain();
        ongoingEffects.Add(part);
    }

    /// <summary>Moves what goes on. A part that fails is dropped.</summary>
    public void Step()
    {
        foreach (var part in ongoingEffects.ToArray())
        {
            // One that was moved before may have turned it round.
            if (!ongoingEffects.Contains(part)) continue;
            var goesOn = false;
            match.RunSafely($"skill {part.Cast.Info.ClassId}", () => goesOn = !IsBrokenOff(part) && part.Step());
            if (!goesOn) End(part);
        }
    }

    static bool IsBrokenOff(OngoingEffect part) => part.Cast.IsDestroyed || part.Info.EndOnActionEnd && part.Cast.ActionEnd != null;

    /// <summary>Breaks off all that runs.</summary>
    public void EndAll()
    {
        foreach (var cast in activeCasts.ToArray()) match.Actions.Stop((ActingEntity)cast.Source!, cast.Action!);
        foreach (var part in ongoingEffects.ToArray()) End(part);
    }

    void End(OngoingEffect part)
    {
        if (!ongoingEffects.Remove(part)) return;
        match.RunSafely($"skill {part.Cast.Info.ClassId}", part.End);
        if (part.Info.DestroySkillOnEnd) part.Cast.IsDestroyed = true;
        part.Cast.Release();
    }

    int CheckStart(CharacterEntity caster, int skillId, WeaponEntity? weapon)
    {
        if (SkillInfo.Find(skillId) is not { } info)
        {
            Host.Current.Log.Error($"There is no skill {skillId}");
            return ErrCode.SKILL_NOT_EXIST;
        }
        // A weapon whose skill runs begins no other, however easily its last part gives way.
        var isResting = weapon == null ? IsOnCooldown(caster, info) : match.Holding.UseOf(weapon).IsOnCooldown || Find(weapon) != null;
        if (isResting) return ErrCode.SKILL_CD;
        if (caster.Anger < info.CostAnger) return ErrCode.ANGER_NOT_ENOUGH;
        if (caster.GetEnegy() < info.CostEnegy) return ErrCode.ENEGY_NOT_ENOUGH;
        return MatchActions.CanStart(caster, info.ActionType) ? 0 : ErrCode.ACTION_DISCARD;
    }

    bool IsOnCooldown(CharacterEntity caster, SkillInfo info)
    {
        if (!caster.LastSkillTimeDict.TryGetValue(info.ClassId, out var last)) return false;
        return match.Scheduler.SecondsSince(last) < Formula.CD(caster.PropDict, info.Cd);
    }

    SkillCast Prepare(CharacterEntity caster, int skillId, Quaternion look, Vector3? target, WeaponEntity? weapon)
    {
        var place = match.Movement.PredictedPos(caster);
        var props = CombatStats.GetProps(caster, weapon);
        var skill = Make(skillId, place, look, caster, props);
        skill.TargetPos = target is { } aimed
            ? Within(place, aimed, CombatStats.GetAimRange(skill.SkillInfo, caster, weapon))
            : place + Space.Rotate(look, skill.SkillInfo.TargetPos);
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

    SkillEntity Make(int skillId, Vector3 place, Quaternion look, GameEntity? source, Dictionary<PropType, int> props)
    {
        var skill = (SkillEntity)GameEntityManager.Instance.CreateGameEntity(skillId)!;
        var info = skill.SkillInfo;
        (skill.Pos, skill.Rot) = (place + Space.Rotate(look, info.Pos), look);
        (skill.StartTime, skill.SourceInfo) = (match.Scheduler.Now, StatusSystem.ToSourceInfo(source));
        (skill.Speed, skill.Scale) = (CombatStats.GetSkillSpeed(info, props), CombatStats.GetScale(info, props));
        skill.DurationScale = Formula.GetFloatProp(props, PropType.DurationScale);
        // What is held up is held where its holder looks.
        skill.FixRot = !info.IsSkillDown;
        if (info.SkillType == SkillType.CountDown)
            skill.CountDown = info.TriggerList.OfType<StInfoCountDown>().FirstOrDefault()?.CountDown ?? 0;
        if (info.SkillType == SkillType.Gun)
            (skill.GunDistanceScale, skill.GunFlySpeedScale, skill.GunBulletSizeScale) = CombatStats.GetProjectileScales(info.SkillType, props);
        return skill;
    }

    /// <summary>Puts the steps into the agenda. A skill without speed stands still until something breaks it off.</summary>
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
                SkillStep.For(step.TriggerType)?.Do(cast, index);
            }
            finally { cast.Release(); }
        });
    }

    static Vector3 Within(Vector3 from, Vector3 to, (float Least, float Most) range)
    {
        var way = to - from;
        var length = way.Length();
        var isOutside = length < range.Least || length > range.Most;
        return isOutside ? from + Space.Normal(way) * Math.Clamp(length, range.Least, range.Most) : to;
    }
}
