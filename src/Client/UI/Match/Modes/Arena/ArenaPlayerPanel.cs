/*
 * Keeps rows for characters in two grids, one for the local team and one for the opponents. Init
 * first adds the characters already in the game, then subscribes to entities that come and go.
 * GetGrid compares factions for adding and removing alike, so a row is found only while that
 * comparison gives the same result as when the row was added.
 */
using Common;
using Engine;

namespace Client;

/// <summary>All players, with the local player's team on the left.</summary>
public class ArenaPlayerPanel : GameUIBase
{
    public SceneObject mySelfGrid, myEnermyGrid, mySelfItemPrefab, myEnermyItemPrefab;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        foreach (var entity in game.EntityDict.Values)
            if (entity is CharacterEntity { PlayerID: > 0 } character) AddCharacter(character);
        this.Listen(game, nameof(game.OnAddEntity), AddEntityHandler);
        this.Listen(game, nameof(game.OnRemoveEntity), RemoveEntityHandler);
    }

    void AddEntityHandler(GameEntity entity)
    {
        if (entity is CharacterEntity character) AddCharacter(character);
    }

    void RemoveEntityHandler(int id)
    {
        // The event carries only an id, so the row can be removed only while the game still finds
        // the entity.
        if (MeManager.MainGame?.Find<CharacterEntity>(id) is { } character) RemoveCharacter(character);
    }

    /// <summary>Adds a player at the top of the list.</summary>
    public void AddCharacter(CharacterEntity entity)
    {
        // An entity without a MyCharacter gets no row, since the row's Init needs one to listen
        // to.
        if (entity.MyCharacter is not { } character) return;
        var isFriend = entity.Faction == MeManager.Faction;
        var row = UIUtils.Instantiate(isFriend ? mySelfItemPrefab : myEnermyItemPrefab, GetGrid(entity));
        // Existing rows move down: after A and then B are added, the order is B, A.
        row.SiblingIndex = 0;
        row.Get<ArenaPlayerItemUI>()!.Init(character);
    }

    public void RemoveCharacter(CharacterEntity entity) =>
        GetGrid(entity).Children.FirstOrDefault(row => GetCharacter(row)?.myEntity?.Id == entity.Id)?.Destroy();

    SceneObject GetGrid(CharacterEntity entity) => entity.Faction == MeManager.Faction ? mySelfGrid : myEnermyGrid;
    static MyCharacter? GetCharacter(SceneObject row) => row.Get<ArenaPlayerItemUI>()?.Character;
}
