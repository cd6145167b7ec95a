namespace Common;

/// <summary>Why the number of a player's items changed, for analytics.</summary>
public enum DCPlayerItemSouceOperate { GameEnd, ActiveWeapon, ActiveCollection, CollectionTansfer, OpenChest, Debug, RewardChest, SellKit }

/// <summary>Items that the player gains, or loses if the message id is <see cref="MsgType.PLAYER_PUNISH"/>.</summary>
public class PlayerAwardMsg : MessageData
{
    public Dictionary<PlayerItemType, int> AwardDict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref AwardDict, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

/// <summary>Request to give items to a player.</summary>
public class PlayerAwardRequest : PlayerRequestData
{
    public Dictionary<PlayerItemType, int> AwardDict = [];
    public bool NotifyClient;
    public DCPlayerItemSouceOperate SourceOperate;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref AwardDict, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte);
        w.Bool(ref NotifyClient);
        w.Byte(ref SourceOperate);
    }
}

/// <summary>Sent when the player gets chests.</summary>
public class PlayerRewardChestMsg : MessageData
{
    public int Chest;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Chest);
    }
}

public class PlayerOpenChestRequest : PlayerRequestData;

/// <summary>The contents of the opened chest, and the numbers of chests and medals that the player still has, at most 255 each.</summary>
public class PlayerOpenChestResponse : ResponseData
{
    public int Chest, Medal;
    public List<ChestRewardData?> RewardList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Chest);
        w.Byte(ref Medal);
        w.List(ref RewardList, Codecs.Record, CollectionOptions.CountAsByte);
    }
}
