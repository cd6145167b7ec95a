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
            foreach (var id in (int[])[Filler.Wide(i), Filler.Wider(i)])
                GameEntityManager.Instance.EntityInfoDict[id] = new SkillInfo { ClassId = id, SkillType = i % 2 == 0 ? SkillType.Gun : SkillType.CountDown };
            GameManager.Instance.GameInfoDict[Filler.Wide(i)] = new GameInfo { ClassId = Filler.Wide(i), EnableGridTerrain = true };
            GameManager.Instance.GameGridTerrainInfoDict[Filler.Wide(i)] = new GameGridTerrainInfo();
        }
    }

    /// <summary>Fills the catalogues on the first call.</summary>
    public static void Need() { }
}
