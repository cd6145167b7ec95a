using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>A button that is held, by key or on the screen, and the aim of its skill.</summary>
sealed class HeldButton(DragSkillButton button, CancelSkillRegion? region, SkillInfo skill, Weapon? weapon, double visibleFrom)
{
    /// <summary>Running direction when the player last chose a target.</summary>
    Vector3 chosenDir;

    public DragSkillButton Button => button;
    public CancelSkillRegion? Region => region;
    public SkillInfo Skill => skill;

    /// <summary>Settings of the skill's indicator; null if it has none.</summary>
    public SkillIndicateInfo? Settings { get; } = IndicateInfoManager.Instance.GetIndicateInfo(skill.IndicateId);

    public bool StopsAtWalls { get; } = CombatStats.StopsAtWalls(skill);

    /// <summary>The weapon that the skill uses; null for the toy's own skills.</summary>
    public Weapon? Weapon => weapon;

    /// <summary>Time from which the indicator is visible.</summary>
    public double VisibleFrom { get; set; } = visibleFrom;

    /// <summary>The area that the indicator shows: where the skill hits, unless the settings say otherwise.</summary>
    public SkillArea HitArea { get; private set; }

    /// <summary>Radius of the ring around the toy that shows how far it can aim; 0 for none.</summary>
    public float RangeRadius { get; private set; }

    /// <summary>The aim that the indicator has last shown; null if it hasn't been visible yet.</summary>
    public Aim? Aim { get; set; }

    /// <summary>Creates an auto-aim that keeps the current target until the player runs in another direction to choose a new one.</summary>
    /// <param name="dir">The running direction; zero when standing.</param>
    public AutoAim CreateAutoAim(CollisionMap? walls, Vector3 dir)
    {
        const float MaxSameDirectionDegrees = 20;
        var hasTurned = dir != Vector3.Zero
            && (chosenDir == Vector3.Zero || MathF.Abs(Space.DeltaAngle(Space.Yaw(chosenDir), Space.Yaw(dir))) > MaxSameDirectionDegrees);
        if (hasTurned || dir == Vector3.Zero) chosenDir = dir;
        return new(walls, hasTurned ? null : Aim?.Enemy, isPointing: hasTurned);
    }

    /// <summary>Recomputes the hit area, because the toy's size and range can change while the button is held.</summary>
    public void UpdateHitArea(CharacterEntity toy)
    {
        var props = CombatStats.GetProps(toy, weapon?.myWeaponEntity);
        var size = CombatStats.GetScale(skill, props);
        HitArea = GetAreaFromSettings(size) ?? SkillArea.Of(skill, toy, weapon?.myWeaponEntity);
        RangeRadius = HitArea.Shape == SkillAreaShape.Place
            ? HitArea.End - HitArea.Width / 2
            : (Settings?.RangeRadius ?? 0) * size * (weapon == null ? 1 : Formula.GetFloatProp(props, PropType.JumpDistanceScale));
    }

    /// <summary>Returns the area that the settings describe; null if the indicator shows where the skill hits.</summary>
    SkillArea? GetAreaFromSettings(float size)
    {
        if (Settings is not { DragType: IndicateDragType.Rotate } info) return null;
        var (radius, ahead) = (info.Radius * size, info.Offset.Z * size);
        return info.Type switch
        {
            IndicateType.Circle => new(SkillAreaShape.Disc, ahead - radius, 2 * radius, 2 * radius),
            IndicateType.ArrowAttack or IndicateType.ArrowThrow => new(SkillAreaShape.Line, ahead, info.Size.Y * size, info.Size.X * size),
            IndicateType.CircleWithTrack or IndicateType.CircleWithMove => new(SkillAreaShape.Throw, 0, ahead + radius, 2 * radius),
            _ => null,
        };
    }
}

/// <param name="Offset">Vector from the toy to the point where the skill hits.</param>
/// <param name="Position">The same point in world coordinates.</param>
/// <param name="Enemy">The targeted enemy, if any.</param>
readonly record struct Aim(SkillInfo Skill, Vector3 Offset, Vector3 Position, CharacterEntity? Enemy);
