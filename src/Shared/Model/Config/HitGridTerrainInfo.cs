using System.Numerics;

namespace Common;

public class HitGridTerrainInfo : SkillTriggerInfo
{
    public HitGridTerrainInfo() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitGridTerrain, false);

    public GridTerrainType Type;
    public Vector3 HitCenter;
    public float Radius, Interval;
    public bool Create, AutoEnd = true;
}

public class HitGridTerrainInfoPeriod : HitGridTerrainInfo
{
    public HitGridTerrainInfoPeriod() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitGridTerrainPeriod, false);

    public float HitInterval;
}

public class HitGridTerrainInfoTargetPos : HitGridTerrainInfo
{
    public HitGridTerrainInfoTargetPos() => (TriggerType,
        UseDefEndLogic) = (SkillTriggerType.HitGridTerrainTargetPos, false);

    public float FlySpeed;
    public Vector3 FlyStartPos;
}
