namespace Common;

/// <summary>Why a player's items changed, for the analytics service.</summary>
public enum DCPlayerItemSouceOperate { GameEnd, ActiveWeapon, ActiveCollection, CollectionTansfer, OpenChest, Debug, RewardChest, SellKit }

/// <summary>The player gets items or, under another number, loses them.</summary>
public class PlayerAwardMsg : MessageData
{
    public Dictionary<PlayerItemType, int> AwardDict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref AwardDict, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

/// <summary>Gives items to a player.</summary>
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

/// <summary>The player gets chests.</summary>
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

/// <summary>What was in the chest, and how many chests and medals the player has now, 255 at most.</summary>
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
