using Common;

namespace Client;

/// <summary>A spawn point for weapons of one type.</summary>
public sealed class WeaponSpawnInTypeObject : WeaponSpawnObject;

/// <summary>A spawn point for weapons of several catalogues.</summary>
public sealed class WeaponSpawnCatalogObject : WeaponSpawnObject
{
    public WeaponSpawnCatalogEntity? myWeaponSpawnCatalogEntity => myEntity as WeaponSpawnCatalogEntity;
}
