using System.Numerics;
using System.Runtime.CompilerServices;
using Base;
using Common;

namespace Server;

/// <summary>
/// The only place where damage and cures of skills, statuses and the floor are reckoned. It keeps who hit whom, for whoever is knocked out
/// counts for the last enemy who hit him.
/// </summary>
sealed class Hits(Match match)
{
    /// <summary>Whatever is gone is forgotten by itself.</summary>
    readonly ConditionalWeakTable<GameEntity, Blow> blows = [];

    /// <summary>What leaves less than this goes along with the hit, or toys would stand on a thousandth. In health points.</summary>
    const float Rest = 0.5f;

    /// <summary>Whether somebody can be hit at all.</summary>
    public bool IsInReach(GameEntity target) => target.Health > 0 && !match.Game.End && (target is not CharacterEntity toy || toy.CanBeHit && !match.Rules.IsAway(toy));

    /// <summary>All whom a step of a skill may hit.</summary>
    public IEnumerable<GameEntity> Targets(Cast cast, HitInfoPhy step) =>
        match.Game.EntityDict.Values.Where(target => IsInReach(target) && MayHit(cast, step, target) && cast.HitsOf(target) is var count
            && (step.MaxHitPerPersion < 0 || count < step.MaxHitPerPersion));

    bool MayHit(Cast cast, HitInfoPhy step, GameEntity target)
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
            // What is in a hand is hit with its holder, but a box over him takes his blows. What lies about belongs to nobody.
            WeaponEntity weapon when weapon.ActionHandler!.Actions.Find(action => action is WeaponArmedActionEntity) is WeaponArmedActionEntity armed =>
                step is { HitWeapon: true, HitWeaponArmed: true, ApplyType: SkillApplyType.CanAttack or SkillApplyType.Any } && !weapon.ActionHandler!.IsCurrentActionType(MyActionType.WeaponCover)
                && match.Game.GetEntity(armed.CharacterId) is CharacterEntity holder && holder.Faction != cast.Faction,
            WeaponEntity weapon => step is { HitWeapon: true, HitWeaponInGround: true, ApplyType: not SkillApplyType.CanCure } && weapon.ActionHandler!.IsCurrentIdle,
            _ => step.ApplyType is SkillApplyType.CanAttack or SkillApplyType.Any && match.Rules.MayHurt(cast.Faction, target),
        };
    }

    /// <summary>How wide somebody is when he is hit.</summary>
    public static float Width(GameEntity target) => target switch
    {
        CharacterEntity toy => Reach.WidthOf(toy),
        WeaponEntity { Info: WeaponBreakableInfo { PhyRtBodyInfo: PhyCircleInfo circle } } => circle.Radius,
        FixtureEntity { FixtureInfo.PhyRtBodyInfo: PhyRectInfo box } => MathF.Max(box.Hx, box.Hy),
        FixtureEntity { FixtureInfo.PhyRtBodyInfo: PhyCircleInfo circle } => circle.Radius,
        BallEntity { BallInfo.PhyRtBodyInfo: { } circle } => circle.Radius,
        PatrolSkillEntity { PatrolSkillInfo.RtBodyPhyInfo: PhyCircleInfo circle } => circle.Radius,
        _ => 0.3f,
    };

    /// <summary>A step of a skill hits all in its shape, the nearest first.</summary>
    /// <param name="place">Where the shape lies, seen along the direction of the skill.</param>
    public void StrikeAround(Cast cast, int index, Vector3 place)
    {
        var (step, toys) = ((HitInfoPhy)cast.Info.TriggerList[index]!, 0);
        var centre = place + Space.Rotate(cast.Skill.Rot, step.HitCenterOffset);
        var touched = from target in Targets(cast, step)
                      where Shapes.Touches(step.PhyInfo, place, cast.Skill.Rot, cast.Skill.Scale, target.Pos, Width(target)) && (step.CanCrossWall || IsInSight(place, target))
                      orderby Vector3.Distance(target.Pos, place)
                      select target;
        foreach (var target in touched.ToList())
        {
            // Only toys are counted.
            if (target is CharacterEntity && step.MaxHitCount >= 0 && toys++ >= step.MaxHitCount) continue;
            var away = Space.Normal((target.Pos - centre) with { Y = 0 });
            Strike(cast, index, target, step.HitDirType == HitDirType.Paral || away == Vector3.Zero ? cast.Dir : away);
        }
    }

    /// <summary>Whether no wall stands between. What strikes on top of one does so beside it.</summary>
    bool IsInSight(Vector3 place, GameEntity target)
    {
        var (ground, closed) = (match.Movement.Ground, match.Game.NavMask);
        var from = ground.Nearest(place, closed);
        var way = target.Pos - from;
        return ground.Ray(from, Space.Normal(way), way.Length() - Width(target), closed, target.Id) == null;
    }

    /// <summary>A step of a skill hits somebody.</summary>
    /// <param name="dir">Where the blow leads, of length 1.</param>
    public void Strike(Cast cast, int index, GameEntity target, Vector3 dir)
    {
        var (info, step) = (cast.Info, (HitInfo)cast.Info.TriggerList[index]!);
        cast.Count(target);
        if (match.Rules.IsPeace) return;
        if (step.HitType == HitType.Damage) target = match.Guards.Before(target);
        var attack = (int)MathF.Round(info.AttackValue * step.Percent);
        var points = Formula.ATTACK(attack, cast.Props, target.BattleProps, info.SkillType);
        var statuses = step.StatusList;
        if (step is { HitType: HitType.Damage, CanBlockByShield: true } && match.Guards.LidOf(target, dir) is { } lid)
        {
            match.Tell(MsgType.GAME_HIT, new HitMsg
            {
                SkillId = cast.Skill.Id, SkillClassId = info.ClassId, SourceId = cast.Source?.Id ?? 0, TargetId = lid.Id, HitIndex = index, Pos = target.Pos, Dir = dir,
            });
            // Nothing pushes who is behind it, until it breaks.
            if ((points = match.Guards.Take(lid, (CharacterEntity)target, points)) == 0 && lid.ShieldQuality > 0) return;
            statuses = lid.ShieldInfo.StunStatus > 0 ? [lid.ShieldInfo.StunStatus] : [];
        }
        var value = step.HitType == HitType.Damage ? Damage(target, points, step.DamageType)
            : Formula.CURE((int)(attack * Formula.GetFloatProp(cast.Props, PropType.CureScale)), target.BattleProps);
        Blows.Strike(target, cast.Source, step.HitType, value);
        if (step.HitType == HitType.Damage) blows.AddOrUpdate(target, new(cast.Source, step, dir));
        if (cast.Source is CharacterEntity source && match.Seats.Of(source) is { } player) player.HitsWith = cast.Weapon?.Info.ClassId;

        var actions = new List<ActionEntity?>();
        if (target is CharacterEntity toy)
            foreach (var status in statuses)
            {
                if (match.Statuses.Begin(status, toy, cast.Source, cast.Props, dir) is not { } action) continue;
                if (action is CoveredByBubbleActionEntity inside) inside.BubbleId = cast.Skill.AssistantId;
                actions.Add(action);
            }
        if (value == 0 && actions.Count == 0) return;
        match.Tell(MsgType.GAME_HIT, new HitMsg
        {
            SkillId = cast.Skill.Id, SkillClassId = info.ClassId, SourceId = cast.Source?.Id ?? 0, TargetId = target.Id, HitIndex = index,
            Pos = target.Pos, Dir = dir, DamageValue = value, ActionList = actions,
        });
        if (step.HitType == HitType.Damage && value > 0 && target is CharacterEntity struck)
        {
            // A bubble isn't worn by the blow that brings it.
            if (!actions.Exists(action => action is CoveredByBubbleActionEntity)) match.Guards.WearBubble(struck, value);
            if (cast is { Weapon: { } weapon, Action: SkillActionEntity }) match.Hands.UseOf(weapon).Struck(cast, struck);
        }
        if (step.HitType == HitType.Damage) Drain(cast.Source as CharacterEntity, target, value);
    }

    /// <summary>Something that is no skill hurts somebody, or heals him below 0: fire, fog, a bump.</summary>
    /// <param name="points">Health points.</param>
    public void Hurt(GameEntity target, GameEntity? source, int points, DamageType kind = DamageType.None, int effect = 0)
    {
        if (points > 0 && (!IsInReach(target) || match.Rules.IsPeace) || target.Health <= 0) return;
        var type = points > 0 ? HitType.Damage : HitType.Cure;
        var value = points > 0 ? Damage(target, points, kind) : Formula.CURE(-points, target.BattleProps);
        if (value == 0) return;
        if (points > 0 && target is CharacterEntity toy) match.Guards.WearBubble(toy, value);
        Blows.StrikeSimply(target, source, type, value);
        if (points > 0) blows.AddOrUpdate(target, new(source, null, Vector3.Zero));
        match.Tell(MsgType.GAME_SIMPLE_HIT, new SimpleHitMsg { HitType = type, TargetId = target.Id, SourceId = source?.Id ?? target.Id, EffectId = effect, DamageValue = value });
    }

    /// <summary>The last enemy who has hurt, pushed or pulled somebody within some seconds.</summary>
    public GameEntity? LastToHit(CharacterEntity toy, float seconds)
    {
        // Monsters have no record of their own.
        if (match.Game.PlayerKillRecorder.GetGameData(toy) is not { } data) return LastBlow(toy)?.Source is { } source && source != toy ? source : null;
        return data.HitRecordList.FindLast(hit => hit.Id != toy.Id && TimeManager.Instance.CalcTimeElapsed(hit.HitTime) <= seconds) is { } last ? match.Game.GetEntity(last.Id) : null;
    }

    /// <summary>What has hurt somebody last.</summary>
    public Blow? LastBlow(GameEntity target) => blows.TryGetValue(target, out var blow) ? blow : null;

    /// <summary>The share of somebody's health that a blow takes, after what protects him.</summary>
    int Damage(GameEntity target, float points, DamageType kind = DamageType.None)
    {
        if (target is ActingEntity acting) points = match.Statuses.Protect(acting, points, kind);
        float most = Formula.GetProp(target.BattleProps, PropType.MaxHp);
        var value = Formula.DAMAGE((int)MathF.Round(points), target.BattleProps);
        return value > 0 && (target.Health - value) * most / CharacterEntity.FullHp < Rest ? Math.Max(value, target.Health) : value;
    }

    /// <summary>Some statuses give a part of the own damage back as health.</summary>
    void Drain(CharacterEntity? attacker, GameEntity target, int value)
    {
        var share = attacker?.ActionHandler!.Actions.Sum(action => match.Statuses.InfoOf(action!)?.Drain ?? 0) ?? 0;
        if (share <= 0) return;
        var points = Formula.Int2Float(value) * Formula.GetProp(target.BattleProps, PropType.MaxHp);
        Hurt(attacker!, attacker, -(int)MathF.Round(points * share));
    }
}

/// <summary>How somebody was hurt.</summary>
/// <param name="Step">None when it was no skill.</param>
sealed record Blow(GameEntity? Source, HitInfo? Step, Vector3 Dir);
