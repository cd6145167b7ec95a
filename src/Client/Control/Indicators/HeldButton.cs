using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>A button that is held, by its key or on the screen, and where it would strike.</summary>
sealed class HeldButton(DragSkillButton button, CancelSkillRegion? region, SkillInfo skill, Weapon? weapon, double due)
{
    /// <summary>Where he ran when he chose.</summary>
    Vector3 chosenDir;

    public DragSkillButton Button => button;
    public CancelSkillRegion? Region => region;
    public SkillInfo Skill => skill;

    public bool StopsAtWalls { get; } = CombatStats.StopsAtWalls(skill);

    /// <summary>What it is done with; none for what the toy does itself.</summary>
    public Weapon? Weapon => weapon;

    /// <summary>From when on its mark shows.</summary>
    public double VisibleFrom { get; set; } = due;
    public SkillArea HitArea { get; private set; }

    /// <summary>What the mark has shown last; none as long as nobody has seen it.</summary>
    public Aim? Aim { get; set; }

    /// <summary>Its mark stays on whom it has shown, until the player runs another way to choose anew.</summary>
    /// <param name="dir">Where he runs; zero when he stands.</param>
    public AutoAim CreateAutoAim(CollisionMap? walls, Vector3 dir)
    {
        const float SameWay = 20;
        var turns = dir != Vector3.Zero && (chosenDir == Vector3.Zero || MathF.Abs(Space.Turn(Space.Yaw(chosenDir), Space.Yaw(dir))) > SameWay);
        if (turns || dir == Vector3.Zero) chosenDir = dir;
        return new(walls, turns ? null : Aim?.Enemy, isPointing: turns);
    }

    /// <summary>Toys grow while they hold something.</summary>
    public void UpdateHitArea(CharacterEntity toy) => HitArea = SkillArea.Of(skill, toy, weapon?.myWeaponEntity);
}

/// <param name="Way">From the toy to where it strikes.</param>
/// <param name="Place">Where that lies in the world.</param>
/// <param name="Enemy">Who is meant, if anybody is.</param>
readonly record struct Aim(SkillInfo Skill, Vector3 Way, Vector3 Place, CharacterEntity? Enemy);
