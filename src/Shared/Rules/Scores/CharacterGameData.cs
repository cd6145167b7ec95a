namespace Common;

/// <summary>The knock-outs and the score of a character. Only some of the fields are sent.</summary>
public sealed class CharacterGameData : CharacterRecord
{
    public int Faction;

    // Not serialised: server and clients each count what they see happen. GameDataCountsMsg corrects the clients' counts.
    public int KillCount, KillFriendCount, KillSelfCount, HelpCount, DieCount;

    /// <summary>The hits by enemies since the character was last knocked out.</summary>
    public List<HitRecord> HitRecordList = [];

    /// <summary>The number of characters it has knocked out since it was last knocked out itself.</summary>
    public int OnceKillCount;

    /// <summary>The id of the character that last knocked it out.</summary>
    public int LastKillerId;

    public int Score;

    /// <summary>The numbers shown on scoreboards.</summary>
    public (int Kills, int Helps, int Falls) Counts
    {
        get => (KillCount, HelpCount, DieCount);
        set => (KillCount, HelpCount, DieCount) = value;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref CharacterId);
        w.SByte(ref Faction);
        w.UInt16(ref OnceKillCount);
        w.UInt16(ref LastKillerId);
        w.UInt16(ref Score);
    }
}
