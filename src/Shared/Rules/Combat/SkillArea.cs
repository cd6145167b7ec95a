using System.Numerics;
using Props = System.Collections.Generic.Dictionary<Common.PropType, int>;

namespace Common;

/// <summary>A throw ends at a place, another place is chosen by whoever aims.</summary>
public enum SkillAreaShape { None, Disc, Line, Cone, Throw, Place }

/// <summary>
/// What a skill covers on the floor, seen by whoever uses it. It is read from the steps of the skill, so that it ends where the hit ends:
/// whoever touches it is hit.
/// </summary>
/// <param name="Ahead">How far before him it begins.</param>
/// <param name="Length">From there to its end.</param>
/// <param name="Width">Of the line or cone, or of the place.</param>
public readonly record struct SkillArea(SkillAreaShape Shape, float Ahead, float Length, float Width)
{
    public float End => Ahead + Length;

    /// <summary>None for what he does to himself, for what he aims as long as its button is held, and for fists.</summary>
    /// <param name="weapon">None for the toy's own skills.</param>
    public static SkillArea Of(SkillInfo skill, CharacterEntity toy, WeaponEntity? weapon = null)
    {
        if (skill.SkillType == SkillType.Fist || skill.TriggerList.Exists(static step => step is StInfoAimSkill)) return default;
        var info = toy.CharacterInfo;
        // A toy that is thrown hits with its own body.
        if (skill.ClassId == info.ThrowCharacterSkillId) return Throw(info.ThrowCharacterLength, CombatStats.GetBodyRadius(toy));
        var props = CombatStats.GetProps(toy, weapon);
        var mark = Of(skill, props);
        if (mark.Shape == SkillAreaShape.Place) return mark with { Length = CombatStats.GetAimRange(skill, toy, weapon).Most + mark.Width / 2 };
        if (mark.Shape != SkillAreaShape.Throw || weapon == null) return mark;

        // What the throw wears out breaks where it lands, and some things go off then.
        var breaks = weapon.WeaponInfo.ThrowInfo?.Cost >= weapon.Quality;
        if (!breaks || SkillInfo.Find(weapon.GetBrokenSkillId()) is not { } bang) return mark;
        return Throw(mark.End - mark.Width / 2, MathF.Max(mark.Width / 2, Of(bang, props).End));
    }

    /// <summary>What reaches farthest of all that the skill does.</summary>
    static SkillArea Of(SkillInfo skill, Props props)
    {
        var farthest = default(SkillArea);
        foreach (var step in skill.TriggerList)
        {
            var mark = Of(skill, step, props);
            if (mark.Shape == SkillAreaShape.Place) return mark;
            if (mark.End > farthest.End) farthest = mark;
        }
        return farthest;
    }

    static SkillArea Of(SkillInfo skill, SkillTriggerInfo? step, Props props)
    {
        var size = CombatStats.GetScale(skill, props);
        var flight = CombatStats.GetProjectileScales(skill.SkillType, props);
        switch (step)
        {
            case HitInfoPhy { ApplyType: SkillApplyType.Self } or HitInfoTrack { TargetUseSkillTargetPos: true }: return default;
            case HitInfoTargetPos place: return new(SkillAreaShape.Place, 0, 0, 2 * Radius(place.PhyInfo) * size);
            case HitInfoDefault or HitInfoPeriod: return Area(((HitInfoPhy)step).PhyInfo, size);
            case HitInfoTrack track:
                var radius = Radius(track.PhyInfo) * size * flight.Larger;
                var way = Vector3.Distance(track.StartPos, track.TargetPos) * flight.Farther;
                return skill.SkillType == SkillType.Throw ? Throw(track.StartPos.Z + way, radius) : Line(track.StartPos.Z, way, radius);
            case StInfoShootBubble shot:
                size *= flight.Larger;
                var bubble = GameEntityManager.Instance.GetEntityInfo(shot.EntityClassId) as BubbleInfo;
                var flown = shot.Speed * shot.FlyTime * flight.Faster * flight.Farther;
                return Line(shot.Offset.Z * size, flown, Radius(bubble?.PhyInfo) * size);
            case StInfoWeaponPartFly part:
                var hits = skill.TriggerList.OfType<HitInfoPhy>().Max(hit => Radius(hit.PhyInfo));
                return Line(part.StartPos.Z, Vector3.Distance(part.StartPos, part.TargePos) * flight.Farther, hits * size);
            case StInfoSourceMove move: return Hop(CombatStats.GetMoveDistance(move, props), props);
            case StInfoSourceMoveToTarget: return Hop(skill.TargetPos.Length(), props);
            // What follows when the button is let go.
            case StInfoChargeSkill { Skill: [{ Skill: var next }, ..] } when SkillInfo.Find(next) is { } blow: return Of(blow, props);
            case StInfoSubSkill sub when SkillInfo.Find(sub.SkillId) is { } other:
                var mark = Of(other, props);
                // All round him.
                if (sub is { Count: > 1, Range: >= 360 }) return new(SkillAreaShape.Disc, -mark.End, 2 * mark.End, 2 * mark.End);
                return mark with { Ahead = mark.Ahead + sub.Pos.Z };
            default: return default;
        }
    }

    static SkillArea Area(PhyInfo? shape, float size) => shape switch
    {
        PhyCircleInfo { Radius: var radius } circle =>
            new(SkillAreaShape.Disc, (circle.Center.Y - radius) * size, 2 * radius * size, 2 * radius * size),
        PhyRectInfo box => new(SkillAreaShape.Line, (box.Center.Y - box.Hy) * size, 2 * box.Hy * size, 2 * box.Hx * size),
        PhyPolygonInfo { Vecties: { Length: > 0 } corners } =>
            new(SkillAreaShape.Cone, 0, corners.Max(corner => corner.Y) * size, 2 * corners.Max(corner => corner.X) * size),
        _ => default,
    };

    /// <summary>The way of something round.</summary>
    static SkillArea Line(float from, float way, float radius) => new(SkillAreaShape.Line, from - radius, way + 2 * radius, 2 * radius);

    static SkillArea Throw(float way, float radius) => new(SkillAreaShape.Throw, 0, way + radius, 2 * radius);

    /// <summary>Ends where he comes to stand.</summary>
    static SkillArea Hop(float way, Props props) => new(SkillAreaShape.Line, 0, way, 0.6f * CombatStats.GetScale(props));

    static float Radius(PhyInfo? shape) => shape is PhyCircleInfo circle ? circle.Radius : 0.3f;
}
