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

    public bool StopsAtWalls { get; } = CombatStats.StopsAtWalls(skill);

    /// <summary>The weapon that the skill uses; null for the toy's own skills.</summary>
    public Weapon? Weapon => weapon;

    /// <summary>Time from which the indicator is visible.</summary>
    public double VisibleFrom { get; set; } = visibleFrom;
    public SkillArea HitArea { get; private set; }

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
    public void UpdateHitArea(CharacterEntity toy) => HitArea = SkillArea.Of(skill, toy, weapon?.myWeaponEntity);
}

/// <param name="Offset">Vector from the toy to the point where the skill hits.</param>
/// <param name="Position">The same point in world coordinates.</param>
/// <param name="Enemy">The targeted enemy, if any.</param>
readonly record struct Aim(SkillInfo Skill, Vector3 Offset, Vector3 Position, CharacterEntity? Enemy);
