using System.Numerics;

namespace Common;

/// <summary>A match begins, or goes on for who comes back.</summary>
public class GameStartMsg : GameMessageData
{
    /// <summary>What requests to this match are addressed to.</summary>
    public int Handle;

    public Game? TargetGame;
    public bool IsObserve;
    public int Faction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Handle);
        w.Record(ref TargetGame);
        w.Bool(ref IsObserve);
        w.Int16(ref Faction);
    }
}

/// <summary>The player is thrown out of a match and pays for it.</summary>
public class GameKickOutMsg : GameMessageData
{
    public int GameId;
    public Dictionary<PlayerItemType, int> PunishDict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
        w.Dict(ref PunishDict, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte | CollectionOptions.NullAsEmpty);
    }
}

/// <summary>The match is over.</summary>
public class GameCompleteMsg : GameMessageData
{
    public int WinFaction;
    public bool Win;
    public Dictionary<PlayerItemType, int> AwardDict = [];
    public Dictionary<MoneyReason, int> MoneyReason = [];
    public List<int> Mvp = [];
    public int Rank, KillCount;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref WinFaction);
        w.Bool(ref Win);
        w.Dict(ref AwardDict, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte | CollectionOptions.NullAsEmpty);
        w.Dict(ref MoneyReason, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte);
        w.List(ref Mvp, Codecs.Int32, CollectionOptions.CountAsByte);
        w.Byte(ref Rank);
        w.Byte(ref KillCount);
    }
}

/// <summary>One match of a series is over.</summary>
public class GameMatchEndMsg : GameMessageData
{
    public int Winner;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Winner);
    }
}

/// <summary>The next match of a series begins: where the characters stand.</summary>
public class ResetMatchMsg : GameMessageData
{
    public List<int> CharacterList;
    public List<Vector3> PosList;
    public List<Quaternion> RotList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CharacterList, Codecs.Int32);
        w.List(ref PosList, Codecs.Vec3);
        w.List(ref RotList, Codecs.Quat);
    }
}

/// <summary>The training match may be left now.</summary>
public class GameNoviceShowExitTipMsg : GameMessageData
{
    public int KillCount;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref KillCount);
    }
}
