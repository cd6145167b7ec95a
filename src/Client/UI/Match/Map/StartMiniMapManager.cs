using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Shows the circles on which the two sides start, in the same colours as on the ground.</summary>
public sealed class StartMiniMapManager : GameUIBase
{
    /// <summary>Templates with a <see cref="MiniMapStartPoint"/>, for the player's own side and for the other one.</summary>
    public SceneObject myFriendPrefab, myEnemyPrefab;

    public override void Init()
    {
        base.Init();
        ShowCircles();
        if (MeManager.MainGame is GameTeamC4 game) this.Listen(game, nameof(game.OnExchangeRole), ShowCircles);
    }

    void ShowCircles()
    {
        if (MeManager.MainGame!.Info.Map is not { } map) return;
        var miniMap = MiniMapUI.Instance!;
        foreach (var old in miniMap.PtList.OfType<MiniMapStartPoint>().ToList()) miniMap.RemovePoint(old);
        foreach (var start in map.Starts)
        {
            if (map.TileAt(start.Pos) is not { } tile || !StartCircle.IsOn(tile)) continue;
            var point = (StartCircle.IsBlue(tile) ? myFriendPrefab : myEnemyPrefab).Copy<MiniMapStartPoint>();
            point.Init(start.Pos);
            miniMap.AddPoint(point);
        }
    }
}

/// <summary>The point of a circle on which a player starts.</summary>
public sealed class MiniMapStartPoint : MiniMapPoint
{
    Vector3 position;

    public void Init(Vector3 worldPosition) => position = worldPosition;
    public override Vector3 GetRealWorldPos() => position;
}
