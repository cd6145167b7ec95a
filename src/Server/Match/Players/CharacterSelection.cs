using Common;

namespace Server;

/// <summary>
/// In some modes people see first with whom they play, and then choose their toys. Whoever hasn't chosen in time gets the one that he has
/// in the lobby. Until the match begins he may change his mind. The time counts from the first who has come, or people who take turns in
/// coming would keep the others waiting for ever.
/// </summary>
sealed class CharacterSelection(Match match)
{
    /// <summary>Seconds for who has nothing to choose: he only sees with whom he plays.</summary>
    const int NoChoiceSeconds = 5;

    IEnumerable<MatchPlayer> Undecided => match.Seats.People.Where(player => player is { HasJoined: true, Character: null });

    /// <summary>Somebody is here who has no toy yet.</summary>
    public bool IsOpen => Undecided.Any();

    public void Step()
    {
        foreach (var player in Undecided.Where(IsTimeUp).ToList()) End(player, isSure: true);
    }

    bool IsTimeUp(MatchPlayer player) => match.Scheduler.SecondsSince(BegunFor(player)) >= Const.CHANGE_CHARACTER_TIMEOUT;

    /// <summary>
    /// When somebody's time began, as the clock on his screen counts it. Who has nothing to choose gets the last seconds of it.
    /// </summary>
    public long BegunFor(MatchPlayer player)
    {
        var first = match.FirstEntry > 0 ? match.FirstEntry : TimeManager.Instance.GetTime();
        return HasChoice(player) ? first : first - (long)(Const.CHANGE_CHARACTER_TIMEOUT - NoChoiceSeconds) * 1000;
    }

    static bool HasChoice(MatchPlayer player)
    {
        if (player.Session is not { Player: var owner }) return true;
        var looks = owner.ActiveCharacterSkinIds.Count(look => Owns(owner, look));
        return owner.ActiveCharacterIds.Count + looks > 1;
    }

    /// <summary>It can't wait any longer. Who has a toy and still looks at others keeps it.</summary>
    public void Close()
    {
        foreach (var player in Undecided.ToList()) End(player, isSure: true);
        foreach (var player in match.Seats.People.Where(static player => player.Info.SelectingCharacter).ToList())
            End(player, isSure: false);
    }

    /// <returns>0, or the code that refuses it.</returns>
    public int Begin(MatchPlayer player)
    {
        if (match.Game.Started) return ErrCode.GAME_CHANGE_CHARACTER_WHEN_STARTED;
        player.Info.SelectingCharacter = true;
        match.Broadcast(MsgType.GAME_CHANGE_CHARACTER_START, new GameIntMsg { Val = player.Info.PlayerId });
        return 0;
    }

    /// <param name="classId">A toy, or a dress of one.</param>
    /// <returns>0, or the code that refuses it.</returns>
    public int Pick(MatchPlayer player, int classId)
    {
        if (match.Game.Started) return ErrCode.GAME_CHANGE_CHARACTER_WHEN_STARTED;
        if (player.Session is not { Player: var owner } || !Owns(owner, classId)) return ErrCode.GAME_CHARACTER_NOT_ACTIVED;
        player.Info.CharacterClassId = classId;
        match.Broadcast(MsgType.GAME_CHANGE_CHARACTER, new GameDulIntMsg { Val1 = player.Info.PlayerId, Val2 = classId });
        return 0;
    }

    /// <param name="isSure">Otherwise he keeps the toy that he has.</param>
    /// <returns>0, or the code that refuses it.</returns>
    public int End(MatchPlayer player, bool isSure)
    {
        if (match.Game.Started) return ErrCode.GAME_CHANGE_CHARACTER_WHEN_STARTED;
        player.Info.SelectingCharacter = false;
        match.Broadcast(MsgType.GAME_CHANGE_CHARACTER_END, new GameIntMsg { Val = player.Info.PlayerId });
        var own = player.Character;
        if (!isSure && own != null) player.Info.CharacterClassId = own.Info.ClassId;
        if (!isSure || own?.Info.ClassId == player.Info.CharacterClassId) return 0;
        if (own != null) match.Seats.RemoveCharacter(own);
        match.Seats.SpawnCharacter(player);
        return 0;
    }

    /// <summary>Chests hold looks of toys, too, that somebody hasn't got yet.</summary>
    static bool Owns(Player player, int classId) =>
        player.ExistCollection(classId) && player.ActiveCharacterIds.Contains(RewardInfo.Find(classId)!.CharacterId);
}
