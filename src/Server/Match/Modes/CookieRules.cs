/*
 * Keeps a record of the cookies each toy carries, and broadcasts every change to it. Records are
 * created and removed together with their toys. In between, Step counts the cookies among a toy's
 * accessories, compares the count with the record, and turns any gain into score before the base
 * rules take their step.
 */
using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Cookies drift down a river, and toys carry them on their heads. A toy that is knocked out drops all its cookies into the river again.
/// </summary>
sealed class CookieRules(Match match) : HoardRules(match, Info(match).CompleteMine, Info(match).CheckCompleteDelay)
{
    const int MaxCarried = 8;

    PlayerMineRecorder Cookies => ((GameTeamMine)Game).MineRecorder;

    static GameInfoTeamMine Info(Match match) => (GameInfoTeamMine)match.Game.Info;

    public override void OnToyAdded(CharacterEntity toy)
    {
        var data = new CharacterMineData { CharacterId = toy.Id, Faction = toy.Faction };
        Cookies.AddData(data);
        Match.Broadcast(MsgType.GAME_MINE_DATA_ADD, new CharacterMineDataAddMsg { CharacterMineData = data });
    }

    public override void OnToyRemoved(CharacterEntity toy)
    {
        Cookies.RemoveData(toy.Id);
        Match.Broadcast(MsgType.GAME_MINE_DATA_REMOVE, new CharacterMineDataRemoveMsg { CharacterId = toy.Id });
    }

    /// <summary>
    /// The limit applies to cookies alone: a toy with 7 may take one more, a toy with 8 none.
    /// </summary>
    public override bool CanPickUp(CharacterEntity toy, GameEntity entity) => !IsCollectible(entity) || GetCarriedCount(toy) < MaxCarried;

    public override Vector3 GetDropPosition(GameEntity entity, Vector3 pos) =>
        IsCollectible(entity) ? Match.Mechanics.Currents.FindNearestPosInRiver(pos) : pos;

    public override void Step()
    {
        foreach (var toy in Toys.ToList())
        {
            var count = GetCarriedCount(toy);
            // Toys without a record or with an unchanged count are skipped, so nothing is
            // broadcast for them.
            if (Cookies.GetGameData(toy) is not { } data || count == data.MineCount) continue;
            // Going from 3 to 5 cookies gains 2, while dropping from 5 to 0 gains 0, so losses
            // never lower the total or the score. A cookie picked up again counts again.
            var gained = Math.Max(0, count - data.MineCount);
            data.TotalMineCount += gained;
            data.MineCount = count;
            Cookies.UpdateData(data);
            Match.Broadcast(MsgType.GAME_MINE_DATA_UPDATE, new CharacterMineDataUpdateMsg { CharacterMineDataList = [data] });
            if (gained > 0) AddScore(toy, gained);
        }
        base.Step();
    }

    public override float GetContribution(CharacterEntity toy) =>
        base.GetContribution(toy) + (Cookies.GetGameData(toy)?.TotalMineCount ?? 0);

    protected override int GetCarriedCount(CharacterEntity toy) => toy.AccessoryList.Count(id => Game.GetEntity(id) is AccessoryMineEntity);

    protected override bool IsCollectible(GameEntity entity) => entity is AccessoryMineEntity;

    /// <summary>Short, because all robots would otherwise crowd where the river begins and no cookie would ever drift down.</summary>
    protected override float CollectibleRange => 8;

    protected override void Announce(int? side)
    {
        // Without a side, both the game state and the message get -1.
        var winner = side ?? -1;
        ((GameTeamMine)Game).UpdateMineComplete(winner);
        Match.Broadcast(MsgType.GAME_MINE_COMPLETE_UPDATE, new TeamMineCompleteUpdateMsg { FactionID = winner });
    }
}
