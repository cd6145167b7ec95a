using Common;
using Engine;

namespace Client;

/// <summary>A place where weapons come again and again.</summary>
public class WeaponSpawnObject : MyGameObject
{
    SceneObject? myEffect;

    public MyEntityInfo myWeaponSpawnInfo;

    /// <summary>Shown from a weapon's arrival until the wait for the next one begins.</summary>
    public SceneObject? myEffectPrefab;

    public override int myClassId => myWeaponSpawnInfo.ClassId;
    public WeaponSpawnEntity? myWeaponSpawnEntity => myEntity as WeaponSpawnEntity;

    public override void DoStart()
    {
        base.DoStart();
        GameInit();
    }

    // waits for UVAnimation: a texture fills while the next weapon is awaited
    protected virtual void GameInit() { }

    /// <summary>The wait for the next weapon begins.</summary>
    public void StartWait()
    {
        myEffect?.Destroy();
        myEffect = null;
    }

    /// <summary>A weapon has come.</summary>
    public void Spawn() => myEffect ??= myEffectPrefab?.Copy(Obj);
}

/// <summary>A place where weapons of one kind come.</summary>
public sealed class WeaponSpawnInTypeObject : WeaponSpawnObject;

/// <summary>A place where weapons of several catalogues come.</summary>
public sealed class WeaponSpawnCatalogObject : WeaponSpawnObject
{
    public WeaponSpawnCatalogEntity? myWeaponSpawnCatalogEntity => myEntity as WeaponSpawnCatalogEntity;
}
