using Common;

namespace WireTests;

/// <summary>
/// Registers an entity class and a mode for each class id that <see cref="Filler"/> generates. The entity classes are skills, because
/// only skills look their class up while they are serialised.
/// </summary>
static class FillerClasses
{
    static FillerClasses()
    {
        for (var i = 1; i <= 127; i++)
        {
            var kind = i % 2 == 0 ? SkillType.Gun : SkillType.CountDown;
            Add(new SkillInfo { ClassId = Filler.As16Bit(i), SkillType = kind });
            Add(new SkillInfo { ClassId = Filler.As32Bit(i), SkillType = kind });
            GameManager.Instance.GameInfoDict[Filler.As16Bit(i)] = new GameInfo { ClassId = Filler.As16Bit(i), EnableGridTerrain = true };
            GameManager.Instance.GameGridTerrainInfoDict[Filler.As16Bit(i)] = new GameGridTerrainInfo();
        }

        static void Add(SkillInfo skill) => GameEntityManager.Instance.EntityInfoDict[skill.ClassId] = skill;
    }

    /// <summary>Triggers the static constructor, which fills the catalogues once.</summary>
    public static void EnsureFilled() { }
}
