namespace Common;

/// <summary>What is counted for a character during a match.</summary>
public abstract class CharacterRecord : MySerializable
{
    /// <summary>The id of the character's entity.</summary>
    public int CharacterId;

    /// <summary>Returns the character's entity, or null if it isn't in the match.</summary>
    public CharacterEntity? GetCharacter(Game game) => game.Find<CharacterEntity>(CharacterId);
}

/// <summary>A hit that a character took.</summary>
/// <param name="Id">The id of the attacker.</param>
/// <param name="Hp">The fraction of the character's health that the hit cost.</param>
public sealed record HitRecord(int Id, long HitTime, float Hp);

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

/// <summary>How many monsters a character has knocked out.</summary>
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
