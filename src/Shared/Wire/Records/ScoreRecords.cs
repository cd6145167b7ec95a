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

/// <summary>A character gets a score of its own.</summary>
public class GameDataAddMsg : GameMessageData
{
    public CharacterGameData? CharacterGameData;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref CharacterGameData);
    }
}

/// <summary>A character's score is no longer kept.</summary>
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
/// How often each character has knocked somebody out, helped and fallen before the receiver came. What follows he counts himself.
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

/// <summary>A character's stars are counted from now on.</summary>
public class CharacterStarDataAddMsg : GameMessageData
{
    public CharacterStarData? CharacterStarData;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref CharacterStarData);
    }
}

/// <summary>A character's stars are no longer counted.</summary>
public class CharacterStarDataRemoveMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>The stars of characters.</summary>
public class CharacterStarDataUpdateMsg : GameMessageData
{
    public List<CharacterStarData?> CharacterStarDataList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CharacterStarDataList, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

/// <summary>The character that has all the stars it needs.</summary>
public class CharacterStarCompleteUpdateMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>A character's mines are counted from now on.</summary>
public class CharacterMineDataAddMsg : GameMessageData
{
    public CharacterMineData? CharacterMineData;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref CharacterMineData);
    }
}

/// <summary>A character's mines are no longer counted.</summary>
public class CharacterMineDataRemoveMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>The mines of characters.</summary>
public class CharacterMineDataUpdateMsg : GameMessageData
{
    public List<CharacterMineData?> CharacterMineDataList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CharacterMineDataList, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

/// <summary>The faction that has all the mines it needs.</summary>
public class TeamMineCompleteUpdateMsg : GameMessageData
{
    public int FactionID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref FactionID);
    }
}

/// <summary>A character's monsters are counted from now on.</summary>
public class MonsterKillDataAddMsg : GameMessageData
{
    public MonsterKillData? Data;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Data);
    }
}

/// <summary>A character's monsters are no longer counted.</summary>
public class MonsterKillDataRemoveMsg : GameMessageData
{
    public int Id;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Id);
    }
}

/// <summary>The monsters that a character killed.</summary>
public class MonsterKillDataUpdateMsg : GameMessageData
{
    public MonsterKillData? Data;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Data);
    }
}
