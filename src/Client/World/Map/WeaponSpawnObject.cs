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

    /// <summary>Fills while the next weapon is awaited.</summary>
    public UVAnimation? myUVAnimation;

    public override int myClassId => myWeaponSpawnInfo.ClassId;
    public WeaponSpawnEntity? myWeaponSpawnEntity => myEntity as WeaponSpawnEntity;

    public override void DoStart()
    {
        base.DoStart();
        GameInit();
    }

    /// <summary>Shows how much of the wait is over when the place comes into the match.</summary>
    protected virtual void GameInit()
    {
        var (interval, next) = myEntity switch
        {
            WeaponSpawnEntity spawn => (spawn.WeaponSpawnInfo.Interval, spawn.SpawnTime),
            WeaponSpawnCatalogEntity spawn => (spawn.WeaponSpawnInfo.Interval, spawn.SpawnTime),
            _ => default,
        };
        if (myUVAnimation == null || interval <= 0) return;
        myUVAnimation.mySpeed = new(1 / interval);
        var left = Math.Max(next - TimeManager.Instance.GetTime(), 0) / 1000;
        myUVAnimation.myOffset = new((interval - left) / interval);
    }

    /// <summary>The wait for the next weapon begins.</summary>
    public void StartWait()
    {
        myEffect?.Destroy();
        myEffect = null;
        myUVAnimation?.Reset();
    }

    /// <summary>A weapon has come.</summary>
    public void Spawn() => myEffect ??= myEffectPrefab?.Copy(Obj);
}
