/*
 * Defines the requests that concern reward chests and the response for the daily one, each adding
 * its values after those of its base class.
 */
namespace Common;

/// <summary>Request to give chests to a player.</summary>
public class PlayerRewardChestRequest : PlayerRequestData
{
    public int RewardChestId, Chest;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref RewardChestId);
        // Chest is an int in memory but goes through the byte form, which holds only 0 to 255;
        // DailyRewardChestResponse uses Int32.
        w.Byte(ref Chest);
    }
}

public class DailyRewardChestRequest : RequestData
{
    public int RewardChestId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref RewardChestId);
    }
}

public class DailyRewardChestResponse : ResponseData
{
    public int RewardChestId, Chest;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref RewardChestId);
        w.Int32(ref Chest);
    }
}
