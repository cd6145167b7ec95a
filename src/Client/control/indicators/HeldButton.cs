using System.Numerics;
using Common;

namespace Client;

/// <summary>A button that is held, by its key or on the screen, and where it would strike.</summary>
sealed class HeldButton(DragSkillButton button, CancelSkillRegion? region, SkillInfo skill, Weapon? weapon, double due)
{
    public DragSkillButton Button => button;
    public CancelSkillRegion? Region => region;
    public SkillInfo Skill => skill;

    public bool StopsAtWalls { get; } = Reach.StopsAtWalls(skill);

    /// <summary>What it is done with; none for what the toy does itself.</summary>
    public Weapon? Weapon => weapon;

    /// <summary>From when on its mark shows.</summary>
    public double Due { get; set; } = due;
    public Mark Mark { get; private set; }

    /// <summary>What the mark has shown last; none as long as nobody has seen it.</summary>
    public Aim? Aim { get; set; }

    /// <summary>Toys grow while they hold something.</summary>
    public void Measure(CharacterEntity toy) => Mark = Mark.Of(skill, toy, weapon?.myWeaponEntity);
}

/// <param name="Way">From the toy to where it strikes.</param>
/// <param name="Place">Where that lies in the world.</param>
/// <param name="Enemy">Who is meant, if anybody is.</param>
readonly record struct Aim(SkillInfo Skill, Vector3 Way, Vector3 Place, CharacterEntity? Enemy);
