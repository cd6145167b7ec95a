namespace Common;

/// <summary>What is counted for a character during a match.</summary>
public abstract class CharacterRecord : MySerializable
{
    /// <summary>The character's entity.</summary>
    public int CharacterId;

    /// <summary>The character in a match; none when it isn't there.</summary>
    public CharacterEntity? GetCharacter(Game game) => game.Find<CharacterEntity>(CharacterId);
}

/// <summary>A hit that a character took.</summary>
/// <param name="Id">Who hit it.</param>
/// <param name="Hp">The health that it cost.</param>
public sealed record HitRecord(int Id, long HitTime, float Hp);

/// <summary>Knock-outs and score of a character. Only a part of it travels.</summary>
public sealed class CharacterGameData : CharacterRecord
{
    public int Faction;

    // These don't travel: each side counts what it sees happen.
    public int KillCount, KillFriendCount, KillSelfCount, HelpCount, DieCount;

    /// <summary>The enemies who have hit it since it was knocked out last.</summary>
    public List<HitRecord> HitRecordList = [];

    /// <summary>Knock-outs since it was knocked out itself.</summary>
    public int OnceKillCount;

    /// <summary>Who knocked it out last.</summary>
    public int LastKillerId;

    public int Score;

    /// <summary>What boards show of it.</summary>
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

/// <summary>What a character carries in the mine mode.</summary>
public sealed class CharacterMineData : CharacterRecord
{
    public int MineCount, TotalMineCount, Faction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Byte(ref MineCount);
        w.Int16(ref TotalMineCount);
        w.Byte(ref Faction);
    }
}

/// <summary>The stars of a character in the star mode.</summary>
public sealed class CharacterStarData : CharacterRecord
{
    public int StarCount, TotalStarCount;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Byte(ref StarCount);
        w.Byte(ref TotalStarCount);
    }
}

/// <summary>The monsters that a character knocked out.</summary>
public sealed class MonsterKillData : CharacterRecord
{
    public int KillCount, BossKillCount;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref KillCount);
        w.Int32(ref BossKillCount);
    }
}
