/*
 * Binds generic info components to concrete data types, so that each kind has its own component
 * class, while the behaviour stays in the bases.
 */
using Common;

namespace Client;

public sealed class MyActionBattleInfo : MyEntityInfo<ActionBattleInfo>;
public sealed class MyOperateInfo : MyEntityInfo<OperateInfo>;
public sealed class MyWeaponWithBulletInfo : MyEntityInfo<WeaponWithBulletInfo>;
public sealed class MyAccessoryBulletInfo : MyEntityInfo<AccessoryBulletInfo>;
public sealed class MyFallRegionInfo : MyRegionInfo<FallRegionInfo>;
public sealed class MyWeaponSpawnCatalogInfo : MyEntityInfo<WeaponSpawnCatalogInfo>;
public sealed class MyWeaponSpawnInTypeInfo : MyEntityInfo<WeaponSpawnInTypeInfo>;

public sealed class MyGarbageInfo : MyEntityInfo<GarbageInfo>
{
    /// <summary>
    /// Returns the inherited myInfo under a second name.
    /// </summary>
    public GarbageInfo Info => myInfo;
}
