/*
 * Keeps a star record for each toy in the game's StarRecorder and broadcasts each change, so that
 * clients can follow it. A record exists from OnToyAdded to OnToyRemoved; without one, a toy
 * counts as having no stars and AddStars does nothing. Pickups and knockouts both change the
 * counts through AddStars, which keeps the recorder, the clients and the score in step.
 */
using Common;

namespace Server;

/// <summary>Toys collect stars that come out of fountains. A toy that is knocked out drops half of its stars.</summary>
sealed class StarRules(Match match) : HoardRules(match, Info(match).CompleteStar, Info(match).CheckCompleteDelay)
{
    const int BigStarValue = 3;

    /// <summary>Range over which dropped stars scatter.</summary>
    const float DropRange = 2;

    PlayerStarRecorder Stars => ((GameTeamStar)Game).StarRecorder;

    static GameInfoTeamStar Info(Match match) => (GameInfoTeamStar)match.Game.Info;

    public override void OnToyAdded(CharacterEntity toy)
    {
        var data = new CharacterStarData { CharacterId = toy.Id };
        Stars.AddData(data);
        Match.Broadcast(MsgType.GAME_STAR_DATA_ADD, new CharacterStarDataAddMsg { CharacterStarData = data });
    }

    public override void OnToyRemoved(CharacterEntity toy)
    {
        Stars.RemoveData(toy.Id);
        Match.Broadcast(MsgType.GAME_STAR_DATA_REMOVE, new CharacterStarDataRemoveMsg { CharacterId = toy.Id });
    }

    public override void OnItemUsed(CharacterEntity toy, ItemEntity item)
    {
        if (IsCollectible(item)) AddStars(toy, item.Info.ClassId == ClassIds.BigStar ? BigStarValue : 1);
    }

    public override void OnKnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        // Rounds up, so a single star is dropped too: 5 stars drop 3, 1 drops 1, and 0 gives 1 / 2
        // = 0, which ends the method below.
        var dropped = (GetCarriedCount(victim) + 1) / 2;
        if (dropped == 0) return;
        AddStars(victim, -dropped);
        Match.Items.Drop(victim, [.. Enumerable.Repeat(ClassIds.Star, dropped)], DropRange);
    }

    public override float GetContribution(CharacterEntity toy) => base.GetContribution(toy) + (Stars.GetGameData(toy)?.TotalStarCount ?? 0);

    protected override int GetCarriedCount(CharacterEntity toy) => Stars.GetGameData(toy)?.StarCount ?? 0;

    protected override bool IsCollectible(GameEntity entity) => entity.Info.ClassId is ClassIds.Star or ClassIds.BigStar;

    protected override void Announce(int? side)
    {
        // Without a leading side the id is 0; otherwise it is that of the side's toy with the most
        // stars.
        var leaderId = side is { } winner ? GetToys(winner).MaxBy(GetCarriedCount)!.Id : 0;
        ((GameTeamStar)Game).UpdateStarComplete(leaderId);
        Match.Broadcast(MsgType.GAME_STAR_COMPLETE_UPDATE, new CharacterStarCompleteUpdateMsg { CharacterId = leaderId });
    }

    void AddStars(CharacterEntity toy, int stars)
    {
        if (Stars.GetGameData(toy) is not { } data) return;
        data.StarCount += stars;
        // Losses lower only StarCount. The total keeps all stars ever gained, so a knockout
        // doesn't reduce the toy's contribution.
        data.TotalStarCount += Math.Max(0, stars);
        Stars.UpdateData(data);
        Match.Broadcast(MsgType.GAME_STAR_DATA_UPDATE, new CharacterStarDataUpdateMsg { CharacterStarDataList = [data] });
        if (stars > 0) AddScore(toy, stars);
    }
}
