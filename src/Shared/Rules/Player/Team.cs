namespace Common;

/// <summary>Whether a team waits in the lobby or is in a match.</summary>
public enum TeamStatus { Idle, Game }

/// <summary>A group of players who want to play a mode together. Each side has its own seats.</summary>
public sealed class Team : MySerializable
{
    public int Id;
    public int GameClassId;

    /// <summary>The id of the team leader; below 1 if there is none.</summary>
    public int TeamLeaderId;

    public bool IsPrivate;
    public TeamStatus Status;
    public GameStyle Style;
    public List<TeamRow?> RowList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Id);
        w.UInt16(ref GameClassId);
        w.Int32(ref TeamLeaderId);
        w.Bool(ref IsPrivate);
        w.Byte(ref Status);
        w.Byte(ref Style);
        w.List(ref RowList, Codecs.Record, CollectionOptions.CountAsByte);
    }

    public bool IsFull() => Rows.All(row => row.IsFull);

    public IEnumerable<TeamPlayerInfo> HumanMembers => Members.Select(seat => seat.Member).Where(member => !member.IsRobot);

    public TeamRow? GetRow(int faction) => Rows.FirstOrDefault(row => row.Faction == faction);

    public TeamPlayerInfo? FindPlayerInfo(int playerId)
    {
        FindPlayerInfo(playerId, out _, out _, out var member);
        return member;
    }

    /// <param name="index">The seat, or -1 if the player isn't in the team.</param>
    public void FindPlayerInfo(int playerId, out TeamRow? row, out int index, out TeamPlayerInfo? playerInfo) =>
        (row, index, playerInfo) = Members.FirstOrDefault(seat => seat.Member.PlayerId == playerId, (null!, -1, null!));

    /// <summary>Adds a member at a seat, unless it is taken. The first member becomes the leader.</summary>
    public void AddMemberByIndex(TeamPlayerInfo playerInfo, int faction, int index)
    {
        var isSeated = GetRow(faction)?.PlayerDict.TryAdd(index, playerInfo) == true;
        if (isSeated && TeamLeaderId < 1) TeamLeaderId = playerInfo.PlayerId;
    }

    /// <summary>Adds a member at the first free seat.</summary>
    /// <param name="faction">The side; below 0 for any.</param>
    /// <param name="finalFaction">The side of the seat. If no seat is free, this and <paramref name="index"/> are -1.</param>
    public void AddMember(TeamPlayerInfo playerInfo, int faction, out int finalFaction, out int index)
    {
        (finalFaction, index) = (-1, -1);
        var free = Rows.FirstOrDefault(row => (faction < 0 || row.Faction == faction) && !row.IsFull);
        if (free == null) return;
        finalFaction = free.Faction;
        index = Enumerable.Range(0, free.PlayerCount).First(seat => !free.PlayerDict.ContainsKey(seat));
        playerInfo.TeamId = Id;
        AddMemberByIndex(playerInfo, finalFaction, index);
    }

    /// <summary>Removes a member. If it was the leader, the first player who isn't a robot becomes the new leader.</summary>
    public void RemoveMember(int playerId)
    {
        FindPlayerInfo(playerId, out var row, out var index, out var member);
        if (row != null && member != null)
        {
            member.TeamId = 0;
            row.PlayerDict.Remove(index);
        }
        if (TeamLeaderId == playerId) TeamLeaderId = HumanMembers.FirstOrDefault()?.PlayerId ?? 0;
    }

    /// <summary>Moves a member to a free seat.</summary>
    /// <returns>Whether the member has moved.</returns>
    public bool Sit(int playerId, int faction, int index)
    {
        FindPlayerInfo(playerId, out var from, out var seat, out var member);
        if (from == null || GetRow(faction) is not { } row || row.PlayerDict.ContainsKey(index)) return false;
        from.PlayerDict.Remove(seat);
        row.PlayerDict[index] = member;
        return true;
    }

    /// <summary>Exchanges the seats of two members.</summary>
    /// <returns>False if one of them isn't in the team.</returns>
    public bool Switch(int playerId, int targetPlayerId)
    {
        FindPlayerInfo(playerId, out var row, out var index, out var member);
        FindPlayerInfo(targetPlayerId, out var targetRow, out var targetIndex, out var target);
        if (row == null || targetRow == null) return false;
        row.PlayerDict[index] = target;
        targetRow.PlayerDict[targetIndex] = member;
        return true;
    }

    IEnumerable<TeamRow> Rows => RowList.OfType<TeamRow>();

    IEnumerable<(TeamRow Row, int Index, TeamPlayerInfo Member)> Members =>
        from row in Rows
        from seat in row.PlayerDict
        where seat.Value != null
        select (row, seat.Key, seat.Value);
}
