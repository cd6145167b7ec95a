using Common;

namespace Client;

/// <summary>A place where weapons of one kind come.</summary>
public sealed class WeaponSpawnInTypeObject : WeaponSpawnObject;

/// <summary>A place where weapons of several catalogues come.</summary>
public sealed class WeaponSpawnCatalogObject : WeaponSpawnObject
{
    public WeaponSpawnCatalogEntity? myWeaponSpawnCatalogEntity => myEntity as WeaponSpawnCatalogEntity;
}
