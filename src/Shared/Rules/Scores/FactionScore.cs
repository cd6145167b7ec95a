namespace Common;

/// <summary>The score of each side of a match.</summary>
public sealed class FactionScore : MySerializable
{
    public Dictionary<int, int> FactionScoreDict = [];

    /// <summary>What the scores mean in the mode of the match, which sets it.</summary>
    public FactionScoreInfo? Info;

    /// <summary>Raised with the side and its score, also when it is the same as before.</summary>
    public event Action<int, int>? OnFactionScoreUpdated;

    public int GetFactionScore(int faction) => FactionScoreDict.GetValueOrDefault(faction);

    public void UpdateFactionScore(int faction, int score)
    {
        FactionScoreDict[faction] = score;
        OnFactionScoreUpdated?.Invoke(faction, score);
    }

    public void ClearListener() => OnFactionScoreUpdated = null;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref FactionScoreDict, Codecs.SByte, Codecs.Byte, CollectionOptions.CountAsByte);
    }
}
