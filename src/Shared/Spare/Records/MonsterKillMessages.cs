namespace Common;

/// <summary>A character's monsters are counted from now on.</summary>
public class MonsterKillDataAddMsg : GameMessageData
{
    public MonsterKillData? Data;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Record(ref Data);
    }
}

/// <summary>A character's monsters are no longer counted.</summary>
public class MonsterKillDataRemoveMsg : GameMessageData
{
    public int Id;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref Id);
    }
}

/// <summary>The monsters that a character killed.</summary>
public class MonsterKillDataUpdateMsg : GameMessageData
{
    public MonsterKillData? Data;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Record(ref Data);
    }
}
