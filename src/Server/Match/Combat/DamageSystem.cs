using System.Numerics;
using System.Runtime.CompilerServices;
using Base;
using Common;

namespace Server;

/// <summary>
/// The only place where damage and cures of skills, statuses and the floor are reckoned. It keeps who hit whom, for whoever is knocked out
/// counts for the last enemy who hit him.
/// </summary>
sealed class DamageSystem(Match match)
{
    /// <summary>Whatever is gone is forgotten by itself.</summary>
    readonly ConditionalWeakTable<GameEntity, Blow> blows = [];

    /// <summary>What leaves less than this goes along with the hit, or toys would stand on a thousandth. In health points.</summary>
    const float MinRemainingHp = 0.5f;

    /// <summary>Whether somebody can be hit at all.</summary>
    public bool CanBeHit(GameEntity target)
    {
        if (target.Health <= 0 || match.Game.End) return false;
        return target is not CharacterEntity toy || toy.CanBeHit && !match.Rules.IsAway(toy);
    }

    /// <summary>All whom a step of a skill may hit.</summary>
    public IEnumerable<GameEntity> FindTargets(SkillCast cast, HitInfoPhy step) =>
        match.Game.EntityDict.Values.Where(target => CanBeHit(target) && MayHit(cast, step, target) && !HasReachedHitLimit(cast, step, target));

    /// <summary>Whether a skill has hit somebody as often as this step may.</summary>
    static bool HasReachedHitLimit(SkillCast cast, HitInfoPhy step, GameEntity target) =>
        step.MaxHitPerPersion >= 0 && cast.HitsOf(target) >= step.MaxHitPerPersion;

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
            _ => Attacks(step) && match.Rules.MayHurt(cast.Faction, target),
        };
    }

    /// <summary>What is in a hand is hit with its holder, but a box over him takes his blows. What lies about belongs to nobody.</summary>
    bool MayHit(SkillCast cast, HitInfoPhy step, WeaponEntity weapon)
    {
        if (weapon.ActionHandler!.Find<WeaponArmedActionEntity>() is not { } armed)
            return step.HitWeaponInGround && step.ApplyType != SkillApplyType.CanCure && weapon.IsRunning(MyActionType.Idle);
        if (!step.HitWeaponArmed || !Attacks(step) || weapon.IsRunning(MyActionType.WeaponCover)) return false;
        return match.Game.GetEntity(armed.CharacterId) is CharacterEntity holder && holder.Faction != cast.Faction;
    }

    static bool Attacks(HitInfoPhy step) => step.ApplyType is SkillApplyType.CanAttack or SkillApplyType.Any;

    /// <summary>How wide somebody is when he is hit.</summary>
    public static float HitRadius(GameEntity target) => target switch
    {
        CharacterEntity toy => CombatStats.GetBodyRadius(toy),
        WeaponEntity { Info: WeaponBreakableInfo { PhyRtBodyInfo: PhyCircleInfo circle } } => circle.Radius,
        FixtureEntity { FixtureInfo.PhyRtBodyInfo: PhyRectInfo box } => MathF.Max(box.Hx, box.Hy),
        FixtureEntity { FixtureInfo.PhyRtBodyInfo: PhyCircleInfo circle } => circle.Radius,
        BallEntity { BallInfo.PhyRtBodyInfo: { } circle } => circle.Radius,
        PatrolSkillEntity { PatrolSkillInfo.RtBodyPhyInfo: PhyCircleInfo circle } => circle.Radius,
        _ => 0.3f,
    };

    /// <summary>A step of a skill hits all in its shape, the nearest first.</summary>
    /// <param name="place">Where the shape lies, seen along the direction of the skill.</param>
    public void ApplyAreaHit(SkillCast cast, int index, Vector3 place)
    {
        var step = (HitInfoPhy)cast.Info.TriggerList[index]!;
        var centre = place + Space.Rotate(cast.Skill.Rot, step.HitCenterOffset);
        var touched = from target in FindTargets(cast, step)
                      where CollisionMath.Overlaps(step.PhyInfo, place, cast.Skill.Rot, cast.Skill.Scale, target.Pos, HitRadius(target))
                      where step.CanCrossWall || HasLineOfSight(place, target)
                      orderby Vector3.Distance(target.Pos, place)
                      select target;
        var toys = 0;
        foreach (var target in touched.ToList())
        {
            if (target is CharacterEntity)
            {
                // Only toys are counted. Below 0 there may be any number.
                if (toys == step.MaxHitCount) continue;
                toys++;
            }
            var away = Space.Normal((target.Pos - centre) with { Y = 0 });
            var isStraight = step.HitDirType == HitDirType.Paral || away == Vector3.Zero;
            ApplyHit(cast, index, target, isStraight ? cast.Dir : away);
        }
    }

    /// <summary>Whether no wall stands between. What strikes on top of one does so beside it.</summary>
    public bool HasLineOfSight(Vector3 place, GameEntity target)
    {
        var (ground, closed) = (match.Movement.Ground, match.Game.NavMask);
        var from = ground.FindNearestWalkable(place, closed);
        var way = target.Pos - from;
        return ground.Raycast(from, Space.Normal(way), way.Length() - HitRadius(target), closed, target.Id) == null;
    }

    /// <summary>A step of a skill hits somebody.</summary>
    /// <param name="dir">Where the blow leads, of length 1.</param>
    public void ApplyHit(SkillCast cast, int index, GameEntity target, Vector3 dir)
    {
        var info = cast.Info;
        var step = (HitInfo)info.TriggerList[index]!;
        var hurts = step.HitType == HitType.Damage;
        cast.Count(target);
        if (match.Rules.IsPeace) return;

        if (hurts) target = match.Protection.RedirectHit(target);
        var attack = (int)MathF.Round(info.AttackValue * step.Percent);
        var points = Formula.ATTACK(attack, cast.Props, target.BattleProps, info.SkillType);
        var statuses = step.StatusList;
        if (hurts && step.CanBlockByShield && match.Protection.FindShield(target, dir) is { } lid)
        {
            match.Broadcast(MsgType.GAME_HIT, Message(lid));
            points = match.Protection.DamageShield(lid, (CharacterEntity)target, points);
            // Nothing pushes who is behind it, until it breaks.
            if (points == 0 && lid.ShieldQuality > 0) return;
            statuses = lid.ShieldInfo.StunStatus > 0 ? [lid.ShieldInfo.StunStatus] : [];
        }

        var value = hurts ? Damage(target, points, step.DamageType)
            : Formula.CURE((int)(attack * Formula.GetFloatProp(cast.Props, PropType.CureScale)), target.BattleProps);
        HitResolver.ApplySkillHit(target, cast.Source, step.HitType, value);
        if (hurts) blows.AddOrUpdate(target, new(cast.Source, step, dir));
        if (match.Seats.FindPlayer(cast.Source) is { } player) player.LastHitWeaponClassId = cast.Weapon?.Info.ClassId;

        var actions = target is CharacterEntity toy ? Begin(statuses, toy, cast, dir) : [];
        if (value == 0 && actions.Count == 0) return;
        var hit = Message(target);
        (hit.DamageValue, hit.ActionList) = (value, actions);
        match.Broadcast(MsgType.GAME_HIT, hit);
        if (!hurts) return;

        if (value > 0 && target is CharacterEntity struck)
        {
            // A bubble isn't worn by the blow that brings it.
            if (!actions.Exists(action => action is CoveredByBubbleActionEntity)) match.Protection.WearBubble(struck, value);
            if (cast is { Weapon: { } weapon, Action: SkillActionEntity }) match.Holding.UseOf(weapon).OnHit(cast, struck);
        }
        Drain(cast.Source as CharacterEntity, target, value);

        HitMsg Message(GameEntity whom) => new()
        {
            SkillId = cast.Skill.Id, SkillClassId = info.ClassId, SourceId = cast.Source?.Id ?? 0, TargetId = whom.Id, HitIndex = index,
            Pos = target.Pos, Dir = dir,
        };
    }

    /// <summary>Begins what a blow brings over a toy, which is told with the blow.</summary>
    List<ActionEntity?> Begin(List<int> statuses, CharacterEntity toy, SkillCast cast, Vector3 dir)
    {
        var begun = new List<ActionEntity?>();
        foreach (var status in statuses)
        {
            if (match.Statuses.Begin(status, toy, cast.Source, cast.Props, dir) is not { } action) continue;
            if (action is CoveredByBubbleActionEntity inside) inside.BubbleId = cast.Skill.AssistantId;
            begun.Add(action);
        }
        return begun;
    }

    /// <summary>Something that is no skill hurts somebody, or heals him below 0: fire, fog, a bump.</summary>
    /// <param name="points">Health points.</param>
    public void ApplyDamage(GameEntity target, GameEntity? source, int points, DamageType kind = DamageType.None, int effect = 0)
    {
        var hurts = points > 0;
        if (target.Health <= 0) return;
        if (hurts && (!CanBeHit(target) || match.Rules.IsPeace)) return;
        var type = hurts ? HitType.Damage : HitType.Cure;
        var value = hurts ? Damage(target, points, kind) : Formula.CURE(-points, target.BattleProps);
        if (value == 0) return;
        if (hurts && target is CharacterEntity toy) match.Protection.WearBubble(toy, value);
        HitResolver.ApplyOtherHit(target, source, type, value);
        if (hurts) blows.AddOrUpdate(target, new(source, null, Vector3.Zero));
        match.Broadcast(MsgType.GAME_SIMPLE_HIT, new SimpleHitMsg
        {
            HitType = type, TargetId = target.Id, SourceId = source?.Id ?? target.Id, EffectId = effect, DamageValue = value,
        });
    }

    /// <summary>The last enemy who has hurt, pushed or pulled somebody within some seconds.</summary>
    public GameEntity? LastAttacker(CharacterEntity toy, float seconds)
    {
        if (match.Game.PlayerKillRecorder.GetGameData(toy) is not { } data)
        {
            // Monsters have no record of their own.
            var source = LastBlow(toy)?.Source;
            return source == toy ? null : source;
        }
        var last = data.HitRecordList.FindLast(hit => hit.Id != toy.Id && match.Scheduler.SecondsSince(hit.HitTime) <= seconds);
        return last == null ? null : match.Game.GetEntity(last.Id);
    }

    /// <summary>What has hurt somebody last.</summary>
    public Blow? LastBlow(GameEntity target) => blows.TryGetValue(target, out var blow) ? blow : null;

    /// <summary>The share of somebody's health that a blow takes, after what protects him.</summary>
    int Damage(GameEntity target, float points, DamageType kind = DamageType.None)
    {
        if (target is ActingEntity acting) points = match.Statuses.AbsorbDamage(acting, points, kind);
        float most = Formula.GetProp(target.BattleProps, PropType.MaxHp);
        var value = Formula.DAMAGE((int)MathF.Round(points), target.BattleProps);
        var left = (target.Health - value) * most / CharacterEntity.FullHp;
        return value > 0 && left < MinRemainingHp ? Math.Max(value, target.Health) : value;
    }

    /// <summary>Some statuses give a part of the own damage back as health.</summary>
    void Drain(CharacterEntity? attacker, GameEntity target, int value)
    {
        var share = attacker?.ActionHandler!.Actions.Sum(action => match.Statuses.InfoOf(action!)?.Drain ?? 0) ?? 0;
        if (share <= 0) return;
        var points = Formula.Int2Float(value) * Formula.GetProp(target.BattleProps, PropType.MaxHp);
        ApplyDamage(attacker!, attacker, -(int)MathF.Round(points * share));
    }
}

/// <summary>How somebody was hurt.</summary>
/// <param name="Step">None when it was no skill.</param>
sealed record Blow(GameEntity? Source, HitInfo? Step, Vector3 Dir);
