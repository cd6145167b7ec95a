using Common;

namespace Client;

// Characters and skills
public sealed class MyCharacterInfo : MyEntityInfo<CharacterInfo>;
public sealed class MyOperateSkillInfo : MyEntityInfo<OperateSkillInfo>;
public sealed class MyPatrolSkillInfo : MyEntityInfo<PatrolSkillInfo>;
public sealed class MySkillInfo : MyEntityInfo<SkillInfo>;

public sealed class MySweepRobotInfo : MyEntityInfo<SweepRobotInfo>;

// Weapons

public sealed class MyWeaponInfo : MyEntityInfo<WeaponInfo>;
public sealed class MyWeaponAimInfo : MyEntityInfo<WeaponAimInfo>;
public sealed class MyWeaponBreakableInfo : MyEntityInfo<WeaponBreakableInfo>;
public sealed class MyWeaponChargeInfo : MyEntityInfo<WeaponChargeInfo>;
public sealed class MyWeaponComboInfo : MyEntityInfo<WeaponComboInfo>;
public sealed class MyWeaponCoverInfo : MyEntityInfo<WeaponCoverInfo>;
public sealed class MyWeaponGunInfo : MyEntityInfo<WeaponGunInfo>;
public sealed class MyWeaponLinkInfo : MyEntityInfo<WeaponLinkInfo>;
public sealed class MyWeaponShieldInfo : MyEntityInfo<WeaponShieldInfo>;
public sealed class MyWeaponSyringeInfo : MyEntityInfo<WeaponSyringeInfo>;
// Items and accessories
public sealed class MyAccessoryInfo : MyEntityInfo<AccessoryInfo>;
public sealed class MyAccessoryActionListInfo : MyEntityInfo<AccessoryActionListInfo>;
public sealed class MyAccessoryC4Info : MyEntityInfo<AccessoryC4Info>;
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
public sealed class MyC4RegionInfo : MyEntityInfo<C4RegionInfo>;
public sealed class MyDriftingRegionInfo : MyEntityInfo<DriftingRegionInfo>;
public sealed class MyExitInfo : MyEntityInfo<ExitInfo>;
public sealed class MyFixtureInfo : MyEntityInfo<FixtureInfo>;
public sealed class MyFixtureBlockInfo : MyEntityInfo<FixtureBlockInfo>;
public sealed class MyFixtureSkillInfo : MyEntityInfo<FixtureSkillInfo>;
public sealed class MyGrassInfo : MyEntityInfo<GrassInfo>;
public sealed class MyManualStoreInfo : MyEntityInfo<ManualStoreInfo>;
public sealed class MyMatterRegionInfo : MyEntityInfo<MatterRegionInfo>;
public sealed class MyMonsterSpawnInfo : MyEntityInfo<MonsterSpawnInfo>;
public sealed class MyPlaneInfo : MyEntityInfo<PlaneInfo>;
public sealed class MyPortalInfo : MyEntityInfo<PortalInfo>;
public sealed class MyReduceRegionInfo : MyEntityInfo<ReduceRegionInfo>;
public sealed class MyWeaponSpawnInfo : MyEntityInfo<WeaponSpawnInfo>;
