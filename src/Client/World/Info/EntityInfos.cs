/*
 * Ties template components to configuration types: the type argument makes myInfo look up ClassId
 * and cast the result, which throws if the class is unknown or of another type. The base class
 * decides how shapes are reported. MyEntityInfo lists the main shape as phy, MyBodyInfo adds
 * rtbody_phy, MySolidInfo lists the main shape as rtbody_phy instead, and MyRegionInfo also
 * collects the shapes on the object. Classes with further shapes mostly extend NamedShapes, from
 * which GetPhyInfoDict drops unset shapes before building a dictionary, so two set shapes must not
 * share a name.
 */
using Common;
using Engine;

namespace Client;

// Characters and skills

public sealed class MyCharacterInfo : MyBodyInfo<CharacterInfo>
{
    public MyPhyInfo? myPickItemPhyInfo, myPickCharacterInfo, myWarningInfo;

    /// <summary>
    /// The base supplies phy and rtbody_phy. A template that sets only myPhyInfo and myWarningInfo
    /// therefore yields two entries, phy and warning_phy.
    /// </summary>
    protected override IEnumerable<(string Name, MyPhyInfo? Shape)> NamedShapes =>
    [
        .. base.NamedShapes, ("pickitem_phy", myPickItemPhyInfo), ("pickcharacter_phy", myPickCharacterInfo), ("warning_phy", myWarningInfo),
    ];
}

public sealed class MyOperateSkillInfo : MyEntityInfo<OperateSkillInfo>;

public sealed class MyPatrolSkillInfo : MyEntityInfo<PatrolSkillInfo>
{
    /// <summary>
    /// These stay out of NamedShapes because unset shapes are dropped there; GetPhyInfoDict adds
    /// them after that filter. With only myPhyInfo set, the result has three entries: phy with its
    /// shape, rush and rt_body with null. The key rt_body differs from the rtbody_phy of
    /// MyBodyInfo.
    /// </summary>
    public MyPhyInfo? myRushPhyInfo, myRtBodyPhyInfo;

    /// <summary>Returns the collision shapes by name. The last two are always listed, and null if the template doesn't set them.</summary>
    public override Dictionary<string, MyPhyInfo?> GetPhyInfoDict() =>
        new(base.GetPhyInfoDict()!) { ["rush"] = myRushPhyInfo, ["rt_body"] = myRtBodyPhyInfo };
}

public sealed class MySkillInfo : MyEntityInfo<SkillInfo>
{
    /// <summary>The steps of the skill.</summary>
    public List<MySkillTriggerInfo> myTriggerList = [];
}

public sealed class MySweepRobotInfo : MyEntityInfo<SweepRobotInfo>;

// Weapons

public sealed class MyWeaponInfo : MyEntityInfo<WeaponInfo>;
public sealed class MyWeaponAimInfo : MyEntityInfo<WeaponAimInfo>;
public sealed class MyWeaponBreakableInfo : MyBodyInfo<WeaponBreakableInfo>;
public sealed class MyWeaponChargeInfo : MyEntityInfo<WeaponChargeInfo>;
public sealed class MyWeaponComboInfo : MyEntityInfo<WeaponComboInfo>;
public sealed class MyWeaponCoverInfo : MyBodyInfo<WeaponCoverInfo>;
public sealed class MyWeaponGunInfo : MyEntityInfo<WeaponGunInfo>;
public sealed class MyWeaponLinkInfo : MyEntityInfo<WeaponLinkInfo>;
public sealed class MyWeaponShieldInfo : MyBodyInfo<WeaponShieldInfo>;
public sealed class MyWeaponSyringeInfo : MyEntityInfo<WeaponSyringeInfo>;

// Items and accessories

public sealed class MyAccessoryInfo : MyEntityInfo<AccessoryInfo>;
public sealed class MyAccessoryActionListInfo : MyEntityInfo<AccessoryActionListInfo>;

public sealed class MyAccessoryC4Info : MyEntityInfo<AccessoryC4Info>
{
    /// <summary>The area from which the bomb can be defused.</summary>
    public MyPhyInfo? myDisposeArea;

    protected override IEnumerable<(string Name, MyPhyInfo? Shape)> NamedShapes => [.. base.NamedShapes, ("dispose_phy", myDisposeArea)];
}

public sealed class MyAccessoryC4ToolInfo : MyEntityInfo<AccessoryC4ToolInfo>;
public sealed class MyAccessoryMineInfo : MyEntityInfo<AccessoryMineInfo>;
public sealed class MyItemActionInfo : MyEntityInfo<ItemActionInfo>;
public sealed class MyItemBagActionInfo : MyEntityInfo<ItemBagActionInfo>;
public sealed class MyItemBulletInfo : MyEntityInfo<ItemBulletInfo>;
public sealed class MyItemPassiveBuffInfo : MyEntityInfo<ItemPassiveBuffInfo>;
public sealed class MyItemSkillInfo : MyEntityInfo<ItemSkillInfo>;
public sealed class MyItemSourceSkillInfo : MyEntityInfo<ItemSourceSkillInfo>;

public sealed class MyItemSubstitueInfo : MyEntityInfo<ItemSubstitueInfo>;

// The map

public sealed class MyAutoStoreInfo : MyEntityInfo<AutoStoreInfo>;
public sealed class MyAutoStoreInTypeInfo : MyEntityInfo<AutoStoreInTypeInfo>;
public sealed class MyBallInfo : MyEntityInfo<BallInfo>;
public sealed class MyBubbleInfo : MyEntityInfo<BubbleInfo>;
public sealed class MyC4RegionInfo : MyRegionInfo<C4RegionInfo>;
/// <summary>
/// Not based on MyRegionInfo, so GetPhyInfoList returns null and only the main shape is reported,
/// as phy.
/// </summary>
public sealed class MyDriftingRegionInfo : MyEntityInfo<DriftingRegionInfo>;
public sealed class MyExitInfo : MyEntityInfo<ExitInfo>;
/// <summary>
/// Attacks hit the main shape, so myPhyInfo appears under rtbody_phy and there is no phy entry.
/// </summary>
public sealed class MyFixtureInfo : MySolidInfo<FixtureInfo>;
public sealed class MyFixtureBlockInfo : MySolidInfo<FixtureBlockInfo>;
public sealed class MyFixtureSkillInfo : MySolidInfo<FixtureSkillInfo>;
public sealed class MyGrassInfo : MyRegionInfo<GrassInfo>;
public sealed class MyManualStoreInfo : MyEntityInfo<ManualStoreInfo>;
public sealed class MyMatterRegionInfo : MyEntityInfo<MatterRegionInfo>;

public sealed class MyMonsterSpawnInfo : MyEntityInfo<MonsterSpawnInfo>
{
    public MyAIInfo? myAIInfo;

    /// <summary>
    /// Also null when the template leaves myAIInfo unset, so callers can't tell that from a class
    /// that creates no characters.
    /// </summary>
    public override MyAIInfo? GetAiInfo() => myAIInfo;
}

public sealed class MyPlaneInfo : MyEntityInfo<PlaneInfo>
{
    /// <summary>
    /// Null even if myPhyInfo is set, whereas other classes without set shapes return an empty
    /// dictionary.
    /// </summary>
    public override Dictionary<string, MyPhyInfo?>? GetPhyInfoDict() => null;
}

public sealed class MyPortalInfo : MyEntityInfo<PortalInfo>
{
    /// <summary>The object to which the portal leads.</summary>
    public SceneObject? myTarget;

    /// <summary>
    /// Looks the class up again on each read, and throws like myInfo if ClassId isn't a portal.
    /// </summary>
    public PortalInfo Info => myInfo;
}

public sealed class MyReduceRegionInfo : MyEntityInfo<ReduceRegionInfo>;
public sealed class MyWeaponSpawnInfo : MyEntityInfo<WeaponSpawnInfo>;
