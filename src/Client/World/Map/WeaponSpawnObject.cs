using Common;
using Engine;

namespace Client;

/// <summary>A place where weapons spawn repeatedly.</summary>
public class WeaponSpawnObject : MyGameObject
{
    SceneObject? myEffect;

    public MyEntityInfo myWeaponSpawnInfo;

    /// <summary>The effect that is shown from the arrival of a weapon until the wait for the next one begins.</summary>
    public SceneObject? myEffectPrefab;

    /// <summary>Fills up during the wait for the next weapon.</summary>
    public UVAnimation? myUVAnimation;

    public override int myClassId => myWeaponSpawnInfo.ClassId;
    public WeaponSpawnEntity? myWeaponSpawnEntity => myEntity as WeaponSpawnEntity;

    public override void DoStart()
    {
        base.DoStart();
        GameInit();
    }

    /// <summary>Shows how much of the wait is already over when the object is created.</summary>
    protected virtual void GameInit()
    {
        var (interval, nextSpawnTime) = myEntity switch
        {
            WeaponSpawnEntity spawn => (spawn.WeaponSpawnInfo.Interval, spawn.SpawnTime),
            WeaponSpawnCatalogEntity spawn => (spawn.WeaponSpawnInfo.Interval, spawn.SpawnTime),
            _ => default,
        };
        if (myUVAnimation == null || interval <= 0) return;
        myUVAnimation.mySpeed = new(1 / interval);
        var secondsLeft = Math.Max(nextSpawnTime - TimeManager.Instance.GetTime(), 0) / 1000;
        myUVAnimation.myOffset = new((interval - secondsLeft) / interval);
    }

    /// <summary>Called when the wait for the next weapon begins.</summary>
    public void StartWait()
    {
        myEffect?.Destroy();
        myEffect = null;
        myUVAnimation?.Reset();
    }

    /// <summary>Called when a weapon has spawned.</summary>
    public void Spawn() => myEffect ??= myEffectPrefab?.Copy(Obj);
}
