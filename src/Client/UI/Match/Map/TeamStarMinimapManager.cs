/*
 * Keeps at most one star point on the minimap, for the character whose id the game reports through
 * OnStarCompleteUpdate. Init subscribes and then calls the handler once with the current id,
 * because the event reports only later changes. In a game of another type Init returns early.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Shows the top star carrier of the team that has enough stars to win.</summary>
public sealed class TeamStarMinimapManager : GameUIBase
{
    public SceneObject myPointPrefabMe, myPointPrefabEnemy;

    MinimapStarPoint? myPoint;

    public override void Init()
    {
        base.Init();
        if (MeManager.MainGame is not GameTeamStar game) return;
        this.Listen(game, nameof(game.OnStarCompleteUpdate), Game_OnStarCompleteUpdate);
        Game_OnStarCompleteUpdate(game.CompleteCharacterId);
    }

    void Game_OnStarCompleteUpdate(int characterId)
    {
        // The old point goes first, so an id without a character leaves the map with no star
        // point.
        if (myPoint.IsAlive()) MiniMapUI.Instance!.RemovePoint(myPoint);
        myPoint = null;
        if (MeManager.MainGame!.Find<CharacterEntity>(characterId) is not { } character) return;
        var template = character.Faction == MeManager.Faction ? myPointPrefabMe : myPointPrefabEnemy;
        myPoint = template.Copy<MinimapStarPoint>();
        MiniMapUI.Instance!.AddPoint(myPoint);
    }
}
