using System.Numerics;
using System.Runtime.CompilerServices;
using Base;
using Common;

namespace Server;

/// <summary>
/// Computes and applies all damage and healing from skills, statuses and terrain. Also keeps track of who hit whom, because a knock-out is
/// credited to the last enemy who hit the toy.
/// </summary>
sealed class DamageSystem(Match match)
{
    /// <summary>
    /// The last harmful hit that each entity took, even if it cost no health. Entries of removed entities are garbage-collected.
    /// </summary>
    readonly ConditionalWeakTable<GameEntity, Blow> blows = [];

    /// <summary>
    /// In health points. A hit that would leave less takes all the health; otherwise toys would survive on a fraction of a point.
    /// </summary>
    const float MinRemainingHp = 0.5f;

    /// <summary>Whether an entity can be hit at all now.</summary>
    public bool CanBeHit(GameEntity target)
    {
        if (target.Health <= 0 || match.Game.End) return false;
        return target is not CharacterEntity toy || toy.CanBeHit && !match.Rules.IsOutOfReach(toy);
    }

    /// <summary>Returns all entities that a skill step may hit, regardless of their positions.</summary>
    public IEnumerable<GameEntity> FindTargets(SkillCast cast, HitInfoPhy step) =>
        match.Game.EntityDict.Values
            .Where(target => CanBeHit(target) && MayHit(cast, step, target) && !HasReachedHitLimit(cast, step, target));

    /// <summary>Whether a skill has hit a target as often as this step allows.</summary>
    static bool HasReachedHitLimit(SkillCast cast, HitInfoPhy step, GameEntity target) =>
        step.MaxHitPerPersion >= 0 && cast.GetHitCount(target) >= step.MaxHitPerPersion;

    bool MayHit(SkillCast cast, HitInfoPhy step, GameEntity target)
    {
        if (target == cast.Source) return step.CanApplyMe || step.ApplyType == SkillApplyType.Self;
        if (target.Id == cast.Skill.AssistantId) return step.CanApplyAssistant;
        return target switch
        {
            CharacterEntity toy => step.HitCharacter && step.ApplyType switch
            {
                SkillApplyType.CanAttack => toy.Faction != cast.Faction,
                SkillApplyType.CanCure => toy.Faction == cast.Faction,
                SkillApplyType.Any => true,
                _ => false,
            },
            WeaponEntity weapon => step.HitWeapon && MayHit(cast, step, weapon),
            _ => IsAttack(step) && match.Rules.CanDamage(cast.Faction, target),
        };
    }

    /// <summary>
    /// Weapons on the floor can be hit by all sides. A held weapon is hit along with its holder, unless it is a box that covers the holder,
    /// because the box already takes the holder's hits.
    /// </summary>
    bool MayHit(SkillCast cast, HitInfoPhy step, WeaponEntity weapon)
    {
        if (weapon.ActionHandler!.Find<WeaponArmedActionEntity>() is not { } armed)
            return step.HitWeaponInGround && step.ApplyType != SkillApplyType.CanCure && weapon.IsRunning(MyActionType.Idle);
        if (!step.HitWeaponArmed || !IsAttack(step) || weapon.IsRunning(MyActionType.WeaponCover)) return false;
        return match.Game.GetEntity(armed.CharacterId) is CharacterEntity holder && holder.Faction != cast.Faction;
    }

    static bool IsAttack(HitInfoPhy step) => step.ApplyType is SkillApplyType.CanAttack or SkillApplyType.Any;

    public static float GetHitRadius(GameEntity target) => target switch
    {
        CharacterEntity toy => CombatStats.GetBodyRadius(toy),
        WeaponEntity { Info: WeaponBreakableInfo { PhyRtBodyInfo: PhyCircleInfo circle } } => circle.Radius,
        FixtureEntity { FixtureInfo.PhyRtBodyInfo: PhyRectInfo box } => MathF.Max(box.Hx, box.Hy),
        FixtureEntity { FixtureInfo.PhyRtBodyInfo: PhyCircleInfo circle } => circle.Radius,
        BallEntity { BallInfo.PhyRtBodyInfo: { } circle } => circle.Radius,
        PatrolSkillEntity { PatrolSkillInfo.RtBodyPhyInfo: PhyCircleInfo circle } => circle.Radius,
        _ => 0.3f,
    };

    /// <summary>Applies a skill step to everything in its shape, the nearest first.</summary>
    /// <param name="origin">Origin of the shape, which faces in the direction of the skill.</param>
    public void ApplyAreaHit(SkillCast cast, int index, Vector3 origin)
    {
        var step = (HitInfoPhy)cast.Info.TriggerList[index]!;
        var centre = origin + Space.Rotate(cast.Skill.Rot, step.HitCenterOffset);
        var touched = from target in FindTargets(cast, step)
                      where CollisionMath.Overlaps(step.PhyInfo, origin, cast.Skill.Rot, cast.Skill.Scale, target.Pos, GetHitRadius(target))
                      where step.CanCrossWall || HasLineOfSight(origin, target)
                      orderby Vector3.Distance(target.Pos, origin)
                      select target;
        var toyCount = 0;
        foreach (var target in touched.ToList())
        {
            if (target is CharacterEntity)
            {
                // Only toys count towards the limit. A negative limit means that there is none.
                if (toyCount == step.MaxHitCount) continue;
                toyCount++;
            }
            var outward = Space.NormalizeOrZero((target.Pos - centre) with { Y = 0 });
            var isStraight = step.HitDirType == HitDirType.Paral || outward == Vector3.Zero;
            ApplyHit(cast, index, target, isStraight ? cast.Dir : outward);
        }
    }

    /// <summary>
    /// Whether no wall stands between a position and a target. A position on top of a wall counts as the nearest walkable one.
    /// </summary>
    public bool HasLineOfSight(Vector3 pos, GameEntity target)
    {
        var (ground, closed) = (match.Movement.Ground, match.Game.NavMask);
        var from = ground.FindNearestWalkable(pos, closed);
        var offset = target.Pos - from;
        return ground.Raycast(from, Space.NormalizeOrZero(offset), offset.Length() - GetHitRadius(target), closed, target.Id) == null;
    }

    /// <summary>Applies a skill step to one target.</summary>
    /// <param name="dir">Direction of the hit, normalised.</param>
    public void ApplyHit(SkillCast cast, int index, GameEntity target, Vector3 dir)
    {
        var info = cast.Info;
        var step = (HitInfo)info.TriggerList[index]!;
        var isDamage = step.HitType == HitType.Damage;
        cast.CountHit(target);
        if (match.Rules.IsPeace) return;

        if (isDamage) target = match.Protection.RedirectHit(target);
        var attack = (int)MathF.Round(info.AttackValue * step.Percent);
        var points = Formula.ATTACK(attack, cast.Props, target.BattleProps, info.SkillType);
        var statuses = step.StatusList;
        if (isDamage && step.CanBlockByShield && match.Protection.FindShield(target, dir) is { } shield)
        {
            match.Broadcast(MsgType.GAME_HIT, CreateMessage(shield));
            // An unbroken shield blocks the statuses as well.
            if (match.Protection.DamageShield(shield, (CharacterEntity)target, points) is not { } remainingPoints) return;
            points = remainingPoints;
            statuses = shield.ShieldInfo.StunStatus > 0 ? [shield.ShieldInfo.StunStatus] : [];
        }

        var value = isDamage ? ComputeDamage(target, points, step.DamageType)
            : Formula.CURE((int)(attack * Formula.GetFloatProp(cast.Props, PropType.CureScale)), target.BattleProps);
        HitResolver.ApplySkillHit(target, cast.Source, step.HitType, value);
        if (isDamage) blows.AddOrUpdate(target, new(cast.Source, step, dir, match.Scheduler.Now));
        if (match.Seats.FindPlayer(cast.Source) is { } player) player.LastHitWeaponClassId = cast.Weapon?.Info.ClassId;

        var actions = target is CharacterEntity toy ? StartStatuses(statuses, toy, cast, dir) : [];
        if (value == 0 && actions.Count == 0) return;
        var hit = CreateMessage(target);
        (hit.DamageValue, hit.ActionList) = (value, actions);
        match.Broadcast(MsgType.GAME_HIT, hit);
        if (!isDamage) return;

        if (value > 0 && target is CharacterEntity hitToy)
        {
            // The hit that puts a toy into a bubble doesn't damage the bubble.
            if (!actions.Exists(action => action is CoveredByBubbleActionEntity)) match.Protection.DamageBubble(hitToy, value);
            if (cast is { Weapon: { } weapon, Action: SkillActionEntity }) match.Holding.GetUse(weapon).OnHit(cast, hitToy);
        }
        Drain(cast.Source as CharacterEntity, target, value);

        HitMsg CreateMessage(GameEntity entity) => new()
        {
            SkillId = cast.Skill.Id, SkillClassId = info.ClassId, SourceId = cast.Source?.Id ?? 0, TargetId = entity.Id, HitIndex = index,
            Pos = target.Pos, Dir = dir,
        };
    }

    /// <summary>Starts the statuses that a hit causes. Clients get them in the hit message.</summary>
    List<ActionEntity?> StartStatuses(List<int> statuses, CharacterEntity toy, SkillCast cast, Vector3 dir)
    {
        var started = new List<ActionEntity?>();
        foreach (var status in statuses)
        {
            if (match.Statuses.Begin(status, toy, cast.Source, cast.Props, dir) is not { } action) continue;
            if (action is CoveredByBubbleActionEntity covered) covered.BubbleId = cast.Skill.AssistantId;
            started.Add(action);
        }
        return started;
    }

    /// <summary>Applies damage that doesn't come from a skill, such as fire or fog.</summary>
    /// <param name="points">Health points; negative values heal.</param>
    public void ApplyDamage(GameEntity target, GameEntity? source, int points, DamageType damageType = DamageType.None, int effect = 0)
    {
        var isDamage = points > 0;
        if (target.Health <= 0) return;
        if (isDamage && (!CanBeHit(target) || match.Rules.IsPeace)) return;
        var type = isDamage ? HitType.Damage : HitType.Cure;
        var value = isDamage ? ComputeDamage(target, points, damageType) : Formula.CURE(-points, target.BattleProps);
        if (value == 0) return;
        // A source gains anger. Toys would fill their gauge by jumping into a fire if they were the source of their own hits.
        if (source == target) source = null;
        if (isDamage && target is CharacterEntity toy) match.Protection.DamageBubble(toy, value);
        HitResolver.ApplyOtherHit(target, source, type, value);
        if (isDamage) blows.AddOrUpdate(target, new(source, null, Vector3.Zero, match.Scheduler.Now));
        match.Broadcast(MsgType.GAME_SIMPLE_HIT, new SimpleHitMsg
        {
            HitType = type, TargetId = target.Id, SourceId = source?.Id ?? 0, EffectId = effect, DamageValue = value,
        });
    }

    /// <summary>Returns the last enemy who hurt, pushed or pulled a toy within the given time, or null.</summary>
    public GameEntity? FindLastAttacker(CharacterEntity toy, float seconds)
    {
        if (match.Game.PlayerKillRecorder.GetGameData(toy) is not { } data)
        {
            // Monsters have no hit records, so use the source of the last harmful hit, however long ago that was.
            var source = FindLastBlow(toy)?.Source;
            return source == toy ? null : source;
        }
        var last = data.HitRecordList.FindLast(hit => hit.Id != toy.Id && match.Scheduler.SecondsSince(hit.HitTime) <= seconds);
        return last == null ? null : match.Game.GetEntity(last.Id);
    }

    /// <summary>Returns the last harmful hit that an entity took within the given time, or null.</summary>
    public Blow? FindLastBlow(GameEntity target, float seconds = float.PositiveInfinity) =>
        blows.TryGetValue(target, out var blow) && match.Scheduler.SecondsSince(blow.Time) <= seconds ? blow : null;

    /// <summary>
    /// Returns the health that a hit costs after protective statuses. Full health is <see cref="CharacterEntity.FullHp"/>.
    /// </summary>
    int ComputeDamage(GameEntity target, float points, DamageType damageType = DamageType.None)
    {
        if (target is ActingEntity acting) points = match.Statuses.AbsorbDamage(acting, points, damageType);
        float maxHp = Formula.GetProp(target.BattleProps, PropType.MaxHp);
        var value = Formula.DAMAGE((int)MathF.Round(points), target.BattleProps);
        var remaining = (target.Health - value) * maxHp / CharacterEntity.FullHp;
        return value > 0 && remaining < MinRemainingHp ? Math.Max(value, target.Health) : value;
    }

    /// <summary>Heals an attacker by a fraction of the damage dealt, if it has a status that drains health.</summary>
    void Drain(CharacterEntity? attacker, GameEntity target, int value)
    {
        var fraction = attacker?.ActionHandler!.Actions.Sum(action => match.Statuses.GetInfo(action!)?.Drain ?? 0) ?? 0;
        if (fraction <= 0) return;
        var points = Formula.Int2Float(value) * Formula.GetProp(target.BattleProps, PropType.MaxHp);
        ApplyDamage(attacker!, attacker, -(int)MathF.Round(points * fraction));
    }
}

/// <summary>A harmful hit that an entity took, from a skill or from something else, such as fire.</summary>
/// <param name="Step">Null if it didn't come from a skill.</param>
sealed record Blow(GameEntity? Source, HitInfo? Step, Vector3 Dir, long Time);
