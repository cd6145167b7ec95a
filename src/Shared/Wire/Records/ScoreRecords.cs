namespace Common;

/// <summary>The score of a faction.</summary>
public class FactionScoreUpdateMsg : GameMessageData
{
    public int Faction, Score;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Faction);
        w.Int32(ref Score);
    }
}

/// <summary>Sent when a character gets an entry on the scoreboard.</summary>
public class GameDataAddMsg : GameMessageData
{
    public CharacterGameData? CharacterGameData;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref CharacterGameData);
    }
}

/// <summary>Sent when a character is removed from the scoreboard.</summary>
public class GameDataRemoveMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>The scores of characters.</summary>
public class GameDataUpdateMsg : GameMessageData
{
    public List<CharacterGameData?> CharacterGameDataList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CharacterGameDataList, Codecs.Record);
    }
}

/// <summary>
/// The number of knock-outs, assists and falls of each character so far, by entity id. Clients count them too, but those that joined late
/// have missed some.
/// </summary>
public class GameDataCountsMsg : GameMessageData
{
    public Dictionary<int, int> Kills = [], Helps = [], Falls = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref Kills, Codecs.Int32, Codecs.Int32);
        w.Dict(ref Helps, Codecs.Int32, Codecs.Int32);
        w.Dict(ref Falls, Codecs.Int32, Codecs.Int32);
    }
}

/// <summary>Sent when the game starts to count a character's stars.</summary>
public class CharacterStarDataAddMsg : GameMessageData
{
    public CharacterStarData? CharacterStarData;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref CharacterStarData);
    }
}

/// <summary>Sent when the game stops counting a character's stars.</summary>
public class CharacterStarDataRemoveMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>The number of stars that each character has.</summary>
public class CharacterStarDataUpdateMsg : GameMessageData
{
    public List<CharacterStarData?> CharacterStarDataList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CharacterStarDataList, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

/// <summary>
/// Sent when a side has enough stars to win, with the id of its character that carries the most stars. Sent again with 0 if the side no
/// longer has enough.
/// </summary>
public class CharacterStarCompleteUpdateMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>Sent when the game starts to count a character's cookies, which the protocol calls mines.</summary>
public class CharacterMineDataAddMsg : GameMessageData
{
    public CharacterMineData? CharacterMineData;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref CharacterMineData);
    }
}

/// <summary>Sent when the game stops counting a character's cookies.</summary>
public class CharacterMineDataRemoveMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>The number of cookies that each character has.</summary>
public class CharacterMineDataUpdateMsg : GameMessageData
{
    public List<CharacterMineData?> CharacterMineDataList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CharacterMineDataList, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

/// <summary>Sent when a side has enough cookies to win. Sent again with -1 if it no longer has enough.</summary>
public class TeamMineCompleteUpdateMsg : GameMessageData
{
    public int FactionID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref FactionID);
    }
}

/// <summary>Sent when the game starts to count the monsters that a character knocks out.</summary>
public class MonsterKillDataAddMsg : GameMessageData
{
    public MonsterKillData? Data;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Data);
    }
}

/// <summary>Sent when the game stops counting the monsters that a character knocks out.</summary>
public class MonsterKillDataRemoveMsg : GameMessageData
{
    public int Id;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Id);
    }
}

/// <summary>The number of monsters that a character has knocked out.</summary>
public class MonsterKillDataUpdateMsg : GameMessageData
{
    public MonsterKillData? Data;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Data);
    }
}
