using Common;
using Engine;

namespace Client;

/// <summary>Also shows the supply crates that are still full.</summary>
public sealed class TeamNormalMiniMapManager : GlobalMiniMapManager
{
    public SceneObject SupplyBoxMiniMapPointPrefab;

    /// <summary>
    /// The point of a crate that was dropped by a plane before the player joined. It stays until somebody takes the crate. Crates that are
    /// dropped later get their point from the effect of the drop.
    /// </summary>
    public SceneObject? myPresentPointPrefab;

    public override void Init()
    {
        base.Init();
        foreach (var box in MeManager.MainGame!.GetEntities<WeaponEntity>())
        {
            if (box.WeaponInfo.ClassId != ClassIds.Crate || box.IsRunning(MyActionType.Disable)) continue;
            var wasDropped = box.ActionHandler?.Find<WeaponDropActionEntity>() != null;
            AddPoint((wasDropped ? myPresentPointPrefab : null) ?? SupplyBoxMiniMapPointPrefab, box);
        }
    }
}
