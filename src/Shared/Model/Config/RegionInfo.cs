using System.Numerics;

namespace Common;

public class GrassInfo : EntityInfo
{
    public GrassInfo() => EntityType = EntityType.Grass;

    public List<PhyInfo> PhyList = [];
}

public class FallRegionInfo : EntityInfo
{
    public FallRegionInfo() => EntityType = EntityType.FallRegion;

    public List<PhyInfo> PhyList = [];
    public bool AffectCharacter = true, AffectWeapon = true, AffectAccessory = true, AffectItem = true, AffectOther = true;
    public float PreSpeedPercent = 1;
}

public class DriftingRegionInfo : EntityInfo
{
    public DriftingRegionInfo() => EntityType = EntityType.DriftingRegion;

    public PhyRectInfo? PhyInfo;
    public float Speed, CharacterSpeed;
    public Vector3 Dir;
    public int CharacterAction, OthersAction;
}

public class C4RegionInfo : EntityInfo
{
    public C4RegionInfo() => EntityType = EntityType.C4Region;

    public List<PhyInfo> PhyList = [];
}

public class ReduceRegionInfo : EntityInfo
{
    public ReduceRegionInfo() => EntityType = EntityType.ReduceRegion;

    /// <summary>
    /// The region loses ScaleReduceSpeed of its scale per second, in visible steps every ReduceTick seconds, down to MinScale.
    /// </summary>
    public float ScaleReduceSpeed, ReduceTick, MinScale;
    public int OutSideSkill;
    public PhyInfo? PhyInfo;
}

public class MatterRegionInfo : EntityInfo
{
    public MatterRegionInfo() => EntityType = EntityType.MatterRegion;

    public PhyInfo? PhyInfo;
    public int SkillId;
    public DamageType ChangeByAttack;
    public int ChangeSkill;
}

public class PortalInfo : EntityInfo
{
    public PortalInfo() => EntityType = EntityType.Portal;

    public PhyInfo? PhyInfo;
    public Vector3 TargetPos;
}

public class ExitInfo : EntityInfo
{
    public ExitInfo() => EntityType = EntityType.Exit;

    public PhyInfo? PhyInfo;
    public bool IsNoviceTraining;
}
