using Common;

namespace WireTests;

/// <summary>
/// Has an entity class and a mode for each class id that <see cref="Filler"/> makes up. They are settings of skills, since
/// only skills read them on the way.
/// </summary>
static class Catalogue
{
    static Catalogue()
    {
        for (var i = 1; i <= 127; i++)
        {
            var kind = i % 2 == 0 ? SkillType.Gun : SkillType.CountDown;
            Add(new SkillInfo { ClassId = Filler.Wide(i), SkillType = kind });
            Add(new SkillInfo { ClassId = Filler.Wider(i), SkillType = kind });
            GameManager.Instance.GameInfoDict[Filler.Wide(i)] = new GameInfo { ClassId = Filler.Wide(i), EnableGridTerrain = true };
            GameManager.Instance.GameGridTerrainInfoDict[Filler.Wide(i)] = new GameGridTerrainInfo();
        }

        static void Add(SkillInfo skill) => GameEntityManager.Instance.EntityInfoDict[skill.ClassId] = skill;
    }

    /// <summary>Fills the catalogues on the first call.</summary>
    public static void Need() { }
}
