using Common;

namespace Server;

/// <summary>
/// Lets players choose a toy after they have seen who they are playing with, in modes that allow it. Players who don't choose in time get
/// the toy that they have selected in the lobby. Everybody can change their mind until the match begins. The time starts when the first
/// player joins, because players who join one after another would otherwise keep the others waiting forever.
/// </summary>
sealed class CharacterSelection(Match match)
{
    /// <summary>Time for players who have nothing to choose and only see who they are playing with.</summary>
    const int NoChoiceSeconds = 5;

    IEnumerable<MatchPlayer> UndecidedPlayers => match.Seats.People.Where(player => player is { HasJoined: true, Character: null });

    /// <summary>Whether somebody has joined who has no toy yet.</summary>
    public bool IsOpen => UndecidedPlayers.Any();

    public void Step()
    {
        foreach (var player in UndecidedPlayers.Where(IsTimeUp).ToList()) End(player, isConfirmed: true);
    }

    bool IsTimeUp(MatchPlayer player) => match.Scheduler.SecondsSince(GetStartTime(player)) >= Const.CHANGE_CHARACTER_TIMEOUT;

    /// <summary>
    /// Returns when a player's time to choose began, for the clock on their screen. Players who have no choice only get the last seconds.
    /// </summary>
    public long GetStartTime(MatchPlayer player)
    {
        var start = match.FirstJoinTime > 0 ? match.FirstJoinTime : TimeManager.Instance.GetTime();
        return HasChoice(player) ? start : start - (long)(Const.CHANGE_CHARACTER_TIMEOUT - NoChoiceSeconds) * 1000;
    }

    static bool HasChoice(MatchPlayer player)
    {
        if (player.Session is not { Player: var profile }) return true;
        var skinCount = profile.ActiveCharacterSkinIds.Count(skin => Owns(profile, skin));
        return profile.ActiveCharacterIds.Count + skinCount > 1;
    }

    /// <summary>Ends the selection because the match begins. Players who have a toy and are still looking at others keep it.</summary>
    public void Close()
    {
        foreach (var player in UndecidedPlayers.ToList()) End(player, isConfirmed: true);
        foreach (var player in match.Seats.People.Where(static player => player.Info.SelectingCharacter).ToList())
            End(player, isConfirmed: false);
    }

    /// <returns>0 on success, otherwise an error code.</returns>
    public int Begin(MatchPlayer player)
    {
        if (match.Game.Started) return ErrCode.GAME_CHANGE_CHARACTER_WHEN_STARTED;
        player.Info.SelectingCharacter = true;
        match.Broadcast(MsgType.GAME_CHANGE_CHARACTER_START, new GameIntMsg { Val = player.Info.PlayerId });
        return 0;
    }

    /// <param name="classId">The class of a toy, or of a toy's skin.</param>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Pick(MatchPlayer player, int classId)
    {
        if (match.Game.Started) return ErrCode.GAME_CHANGE_CHARACTER_WHEN_STARTED;
        if (player.Session is not { Player: var profile } || !Owns(profile, classId)) return ErrCode.GAME_CHARACTER_NOT_ACTIVED;
        player.Info.CharacterClassId = classId;
        match.Broadcast(MsgType.GAME_CHANGE_CHARACTER, new GameDulIntMsg { Val1 = player.Info.PlayerId, Val2 = classId });
        return 0;
    }

    /// <param name="isConfirmed">Whether to take the toy that was picked. Otherwise the player keeps the current one.</param>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int End(MatchPlayer player, bool isConfirmed)
    {
        if (match.Game.Started) return ErrCode.GAME_CHANGE_CHARACTER_WHEN_STARTED;
        player.Info.SelectingCharacter = false;
        match.Broadcast(MsgType.GAME_CHANGE_CHARACTER_END, new GameIntMsg { Val = player.Info.PlayerId });
        var character = player.Character;
        if (!isConfirmed && character != null) player.Info.CharacterClassId = character.Info.ClassId;
        if (!isConfirmed || character?.Info.ClassId == player.Info.CharacterClassId) return 0;
        if (character != null) match.Seats.RemoveCharacter(character);
        match.Seats.SpawnCharacter(player);
        return 0;
    }

    /// <summary>
    /// Whether a player owns a toy, or a skin and its toy. Chests can contain skins of toys that the player doesn't own yet.
    /// </summary>
    static bool Owns(Player player, int classId) =>
        player.ExistCollection(classId) && player.ActiveCharacterIds.Contains(RewardInfo.Find(classId)!.CharacterId);
}
