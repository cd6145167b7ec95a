using System.Numerics;
using Props = System.Collections.Generic.Dictionary<Common.PropType, int>;

namespace Common;

/// <summary>
/// The shape of the area that a skill hits. <c>Throw</c> is the area where a throw lands, <c>Place</c> the area around a place that the
/// player selects by aiming.
/// </summary>
public enum SkillAreaShape { None, Disc, Line, Cone, Throw, Place }

/// <summary>
/// The area on the floor that a skill hits, relative to its user. It is computed from the skill's steps, so it matches the actual hits:
/// every target that touches it is hit.
/// </summary>
/// <param name="Ahead">How far in front of the user the area begins; negative if it begins behind the user.</param>
/// <param name="Length">The length of the area from there.</param>
/// <param name="Width">The width of the area.</param>
public readonly record struct SkillArea(SkillAreaShape Shape, float Ahead, float Length, float Width)
{
    public float End => Ahead + Length;

    /// <summary>
    /// Returns the area of a skill. It is empty for fists, for skills that only affect their user, and for skills that are aimed while the
    /// button is held.
    /// </summary>
    /// <param name="weapon">Null for the toy's own skills.</param>
    public static SkillArea Of(SkillInfo skill, CharacterEntity toy, WeaponEntity? weapon = null)
    {
        if (skill.SkillType == SkillType.Fist || skill.TriggerList.Exists(static step => step is StInfoAimSkill)) return default;
        var info = toy.CharacterInfo;
        // A thrown toy hits with its own body.
        if (skill.ClassId == info.ThrowCharacterSkillId) return Throw(info.ThrowCharacterLength, CombatStats.GetBodyRadius(toy));
        var props = CombatStats.GetProps(toy, weapon);
        var area = Of(skill, props);
        if (area.Shape == SkillAreaShape.Place)
            return area with { Length = CombatStats.GetAimRange(skill, toy, weapon).Most + area.Width / 2 };
        if (area.Shape != SkillAreaShape.Throw || weapon == null) return area;

        // A weapon that is worn out by this throw breaks where it lands, and some weapons explode when they break.
        var breaks = weapon.WeaponInfo.ThrowInfo?.Cost >= weapon.Quality;
        if (!breaks || SkillInfo.Find(weapon.GetBrokenSkillId()) is not { } explosion) return area;
        return Throw(area.End - area.Width / 2, MathF.Max(area.Width / 2, Of(explosion, props).End));
    }

    /// <summary>Returns the area of the step that reaches farthest. A step that hits a selected place takes precedence.</summary>
    static SkillArea Of(SkillInfo skill, Props props)
    {
        var farthest = default(SkillArea);
        foreach (var step in skill.TriggerList)
        {
            var area = Of(skill, step, props);
            if (area.Shape == SkillAreaShape.Place) return area;
            if (area.End > farthest.End) farthest = area;
        }
        return farthest;
    }

    static SkillArea Of(SkillInfo skill, SkillTriggerInfo? step, Props props)
    {
        var size = CombatStats.GetScale(skill, props);
        var projectile = CombatStats.GetProjectileScales(skill.SkillType, props);
        switch (step)
        {
            case HitInfoPhy { ApplyType: SkillApplyType.Self } or HitInfoTrack { TargetUseSkillTargetPos: true }: return default;
            case HitInfoTargetPos place: return new(SkillAreaShape.Place, 0, 0, 2 * Radius(place.PhyInfo) * size);
            case HitInfoDefault or HitInfoPeriod: return Area(((HitInfoPhy)step).PhyInfo, size);
            case HitInfoTrack track:
                var radius = Radius(track.PhyInfo) * size * projectile.Larger;
                var trackLength = Vector3.Distance(track.StartPos, track.TargetPos) * projectile.Farther;
                return skill.SkillType == SkillType.Throw
                    ? Throw(track.StartPos.Z + trackLength, radius)
                    : Line(track.StartPos.Z, trackLength, radius);
            case StInfoShootBubble shot:
                size *= projectile.Larger;
                var bubble = GameEntityManager.Instance.GetEntityInfo(shot.EntityClassId) as BubbleInfo;
                var flightLength = shot.Speed * shot.FlyTime * projectile.Faster * projectile.Farther;
                return Line(shot.Offset.Z * size, flightLength, Radius(bubble?.PhyInfo) * size);
            case StInfoWeaponPartFly part when skill.TriggerList.OfType<HitInfoPhy>().ToList() is { Count: > 0 } hits:
                var hitRadius = hits.Max(hit => Radius(hit.PhyInfo));
                return Line(part.StartPos.Z, Vector3.Distance(part.StartPos, part.TargePos) * projectile.Farther, hitRadius * size);
            case StInfoSourceMove move: return Hop(CombatStats.GetMoveDistance(move, props), props);
            case StInfoSourceMoveToTarget: return Hop(skill.TargetPos.Length(), props);
            // Use the area of the skill that follows when the button is released.
            case StInfoChargeSkill { Skill: [{ Skill: var nextId }, ..] } when SkillInfo.Find(nextId) is { } next: return Of(next, props);
            case StInfoSubSkill sub when SkillInfo.Find(sub.SkillId) is { } subSkill:
                var subArea = Of(subSkill, props);
                // The copies surround the user, so together they cover a disc.
                if (sub is { Count: > 1, Range: >= 360 }) return new(SkillAreaShape.Disc, -subArea.End, 2 * subArea.End, 2 * subArea.End);
                return subArea with { Ahead = subArea.Ahead + sub.Pos.Z };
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

    /// <summary>Returns the area that a round projectile covers along its path.</summary>
    static SkillArea Line(float from, float length, float radius) =>
        new(SkillAreaShape.Line, from - radius, length + 2 * radius, 2 * radius);

    static SkillArea Throw(float length, float radius) => new(SkillAreaShape.Throw, 0, length + radius, 2 * radius);

    /// <summary>Returns the area that a skill covers by moving its user. It ends where the user stops.</summary>
    static SkillArea Hop(float length, Props props) => new(SkillAreaShape.Line, 0, length, 0.6f * CombatStats.GetScale(props));

    static float Radius(PhyInfo? shape) => shape is PhyCircleInfo circle ? circle.Radius : 0.3f;
}
