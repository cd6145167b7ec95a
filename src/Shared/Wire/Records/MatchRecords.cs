using System.Numerics;

namespace Common;

/// <summary>The state of a match that a player joins, rejoins or watches.</summary>
public class GameStartMsg : GameMessageData
{
    /// <summary>Address of the match for the player's requests.</summary>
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

/// <summary>Sent when the player is removed from a match, with the items that they lose as a penalty.</summary>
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

/// <summary>Sent when the match is over for the player, with their result and awards.</summary>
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

/// <summary>Sent when a round of the match is over.</summary>
public class GameMatchEndMsg : GameMessageData
{
    public int Winner;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Winner);
    }
}

/// <summary>Sent before the next round, with all characters, their start positions and their rotations in the same order.</summary>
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

/// <summary>Sent when a player has practised enough, to show them how to leave the training match.</summary>
public class GameNoviceShowExitTipMsg : GameMessageData
{
    public int KillCount;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref KillCount);
    }
}
